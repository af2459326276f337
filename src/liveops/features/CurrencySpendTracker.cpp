#include "liveops/features/CurrencySpendTracker.h"

#include <algorithm>
#include <cmath>

#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "foundation/MetaBus.h"
#include "liveops/features/GoalListFeatures.h"

namespace mirrowen {

CurrencySpendTracker::CurrencySpendTracker(AbstractGoalListLiveOpFeature& goals) : m_goals(&goals) {}

void CurrencySpendTracker::StartTracking() {
  StopTracking();
  hearMeta<GameCurrencySpentEvent>(
      *this, [this](const GameCurrencySpentEvent& spent) { Support_OnCurrencySpent(spent); });
}

void CurrencySpendTracker::Support_OnCurrencySpent(const GameCurrencySpentEvent& spent) {
  const ILiveOpGoal* goal = m_goals ? m_goals->CurrentGoal() : nullptr;
  const auto amount = std::llrint(spent.amount);  // 2.5 counts as 2, and 3.5 as 4
  const auto counts = [&spent](const Ref<AbstractLiveOpTargetDefinition>& target) {
    const auto* currency = dynamic_cast<const CurrencyTargetDefinition*>(target.get());
    return currency && currency->m_currencyId == spent.currencyId;
  };
  if (goal && amount > 0 && std::ranges::any_of(goal->GetTargetDefinitions(), counts))
    m_goals->AddProgress(amount);
}

}  // namespace mirrowen
