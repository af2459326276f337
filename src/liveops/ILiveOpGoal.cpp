/*
 * Derives a goal's progress, its target matches and the goal to be told of next from the amounts
 * and flags that implementations supply.
 */
#include "liveops/ILiveOpGoal.h"

#include <algorithm>

#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"

namespace mirrowen {

float ILiveOpGoal::GetProgress() const {
  const int64_t required = GetRequiredAmount();
  // Can pass 1: 60 of 50 gives 1.2. A goal that asks for 0 is full, which also avoids dividing by
  // zero.
  return required > 0 ? float(GetCompletedAmount()) / float(required) : 1;
}

// With 50 reached and the demand raised to 80 the ratio is 0.625, but a completed goal shows 1.
float ILiveOpGoal::shownProgress() const { return IsCompleted() ? 1 : std::clamp(GetProgress(), 0.f, 1.f); }

bool ILiveOpGoal::IsTargetValid(const RewardItem& reward) const {
  const auto* currency = dynamic_cast<const IRewardItemCurrency*>(&reward);
  return currency && std::ranges::any_of(GetTargetDefinitions(), [currency](const auto& target) {
           const auto* wanted = dynamic_cast<const CurrencyTargetDefinition*>(target.get());
           return wanted && wanted->m_currencyId == currency->Currency();
         });
}

bool ILiveOpGoal::IsTargetValid(const Rewards& rewards) const {
  return std::ranges::any_of(rewards,
                             [this](const auto& reward) { return reward && IsTargetValid(*reward); });
}

bool ILiveOpGoal::IsTargetValid(const RewardDefinition* reward) const {
  // No reward becomes an empty list, which matches no target.
  return IsTargetValid(reward ? reward->m_rewardItems : Rewards());
}

ILiveOpGoal* ILiveOpFeatureGoalProvider::GetCompleteUnacknowledgedGoal() const {
  // The order of Goals() decides which one comes first when several are waiting.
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
