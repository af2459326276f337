/*
 * Turns spent currency into progress on the current goal of a goal list. Between start and stop it
 * hears the spending events of the meta bus, rounds the amount and wraps it as a reward, so that
 * the goal can judge it like one.
 */
#include "liveops/features/CurrencySpendTracker.h"

#include <cmath>

#include "content/data/rewards/CurrencyRewards.h"
#include "foundation/MetaBus.h"
#include "liveops/features/GoalListFeatures.h"

namespace mirrowen {

CurrencySpendTracker::CurrencySpendTracker(AbstractGoalListLiveOpFeature& goals) : m_goals(&goals) {}

void CurrencySpendTracker::StartTracking() {
  // Dropping the earlier subscription first keeps a second start from counting the same spending
  // twice.
  StopTracking();
  m_isTracking = true;
  hearMeta<GameCurrencySpentEvent>(
      *this, [this](const GameCurrencySpentEvent& spent) { Support_OnCurrencySpent(spent); });
}

void CurrencySpendTracker::StopTracking() {
  m_isTracking = false;
  stopListening();
}

bool CurrencySpendTracker::IsTrackingProgress() const {
  return m_isTracking && m_goals && !m_goals->HasCompletedAllGoals();
}

void CurrencySpendTracker::Support_OnCurrencySpent(const GameCurrencySpentEvent& spent) {
  const ILiveOpGoal* goal = m_goals ? m_goals->CurrentGoal() : nullptr;
  const auto amount = std::llrint(spent.amount);  // 2.5 counts as 2, and 3.5 as 4
  const Ref<RewardItem> asReward = CreateCurrencyReward(spent.currencyId, int32_t(amount));
  if (goal && amount > 0 && asReward && goal->IsTargetValid(*asReward)) m_goals->AddProgress(amount);
}

}  // namespace mirrowen
