#pragma once

#include <vector>

#include "content/data/rewards/RewardItem.h"
#include "engine/Math.h"
#include "engine/assets/Template.h"
#include "meta/IRewardPresenter.h"

namespace mirrowen {

class GameEntity;

// What a grant came from, for those who want to show it.
struct RewardFlyContext {
  Weak<GameEntity> item;  // on the board
  bool fromStorage = false;
};

// Where rewards fly from: one object for all, one for each, or none, which is the middle of the screen. An
// object that is gone counts as that, too.
class RewardFlyItemSourceData final : public Object {
 public:
  RewardFlyItemSourceData(const Rewards& rewards,
                          const std::vector<SceneObject*>& sources,
                          FlySourceType type,
                          RewardFlyContext context = {});

  // In pixels.
  Vector2 GetSourceTransformScreenPositionForRewardItem(size_t reward) const;
  static Vector2 screenPosition(const SceneObject* source);

  FlySourceType flySourceType() const { return m_flySourceType; }
  const RewardFlyContext& context() const { return m_context; }

 private:
  std::vector<Weak<SceneObject>> m_sources;
  FlySourceType m_flySourceType;
  const RewardFlyContext m_context;
};

}  // namespace mirrowen
