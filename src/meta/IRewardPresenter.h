#pragma once

#include <vector>

#include "content/data/rewards/RewardItem.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class MergerRewardUISequenceQueue;

// Whether rewards fly from something on the board or map, or from a popup.
enum class FlySourceType : int32_t { Core, UI };

// Shows rewards on their way to the player. In the meta game's context.
class IRewardPresenter {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // Before the rewards are granted. `sources` are none, one for all rewards, or one for each. The queue runs
  // when its owner lets it.
  virtual Ref<MergerRewardUISequenceQueue> QueueRewards(const Rewards& rewards,
                                                        const std::vector<engine::SceneObject*>& sources,
                                                        FlySourceType flySourceType) = 0;
  // Lets the rewards go. One that flies already flies on.
  virtual void Play(const Ref<MergerRewardUISequenceQueue>& queue) = 0;
  // There was nothing to be seen after all.
  virtual void Drop(const Ref<MergerRewardUISequenceQueue>& queue) = 0;

 protected:
  ~IRewardPresenter() = default;
};

}  // namespace mirrowen
