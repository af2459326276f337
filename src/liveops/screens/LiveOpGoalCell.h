#pragma once

#include <vector>

#include "engine/ComponentType.h"
#include "foundation/Engine.h"

namespace mirrowen {

class ILiveOpGoal;
class RewardImageDisplay;

// A goal in an event's popup: what it brings, with a tick once the player has it.
class LiveOpGoalCell final : public Component {
 public:
  static const ComponentType Type;

  // The active one stands out.
  void SetGoal(const ILiveOpGoal& goal, bool isActive);

  // For so many rewards there is a place.
  std::vector<Weak<RewardImageDisplay>> m_rewards;
  Weak<Label> m_number;
  Weak<SceneObject> m_tick;
};

}  // namespace mirrowen
