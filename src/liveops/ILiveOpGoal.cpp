#include "liveops/ILiveOpGoal.h"

#include <algorithm>

namespace mirrowen {

float ILiveOpGoal::GetProgress() const {
  const int64_t required = GetRequiredAmount();
  return required > 0 ? float(GetCompletedAmount()) / float(required) : 1;
}

float ILiveOpGoal::shownProgress() const { return IsCompleted() ? 1 : std::clamp(GetProgress(), 0.f, 1.f); }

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
