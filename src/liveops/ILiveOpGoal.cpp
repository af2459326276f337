#include "liveops/ILiveOpGoal.h"

namespace mirrowen {

float ILiveOpGoal::GetProgress() const {
  const int64_t required = GetRequiredAmount();
  return required > 0 ? float(GetCompletedAmount()) / float(required) : 1;
}

ILiveOpGoal* ILiveOpFeatureGoalProvider::GetCompleteUnacknowledgedGoal() const {
  for (ILiveOpGoal* goal : Goals()) {
    if (goal->IsCompleted() && !goal->HasRewardBeenAcknowledged()) return goal;
  }
  return nullptr;
}

std::optional<int32_t> ILiveOpFeatureGoalProvider::activeGoalIndex() const {
  const ILiveOpGoal* goal = ActiveGoal();
  return goal ? std::optional(goal->goalIndex()) : std::nullopt;
}

}  // namespace mirrowen
