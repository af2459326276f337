#pragma once

#include "content/data/rewards/RewardItem.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class AbstractQueueItem;
class LiveOpEventId;
class MergerRewardUISequenceQueue;
class RewardsPanel;

// Shows in a ring of light what the player has got. When it closes, the rewards fly to where they belong.
class GodRayRewardPopup : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<RewardsPanel> m_rewardPanel;

  // Null flights for rewards of which nothing is to be seen afterwards. An event may have cells of its own,
  // which say for which of its goals this is.
  void Setup(const Rewards& rewards,
             Ref<MergerRewardUISequenceQueue> flights,
             const LiveOpEventId* event = nullptr,
             int32_t goalIndex = 0);

  // The same as a step of a queue, for which the flights wait.
  static Ref<AbstractQueueItem> MakeStep(const Rewards& rewards,
                                         const Ref<MergerRewardUISequenceQueue>& flights,
                                         const LiveOpEventId* event,
                                         int32_t goalIndex);

 protected:
  void DoCompleteClose() override;

 private:
  Ref<MergerRewardUISequenceQueue> m_flights;
};

}  // namespace mirrowen
