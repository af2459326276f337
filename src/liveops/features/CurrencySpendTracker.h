#pragma once

#include "economy/CurrencyEvents.h"
#include "foundation/Engine.h"

namespace mirrowen {

class AbstractGoalListLiveOpFeature;

// Lets what the player spends count for the goals of an event, as far as they ask for that currency.
class CurrencySpendTracker final : public Object {
 public:
  explicit CurrencySpendTracker(AbstractGoalListLiveOpFeature& goals);

  void StartTracking();
  void StopTracking();
  // Until all goals are reached.
  bool IsTrackingProgress() const;
  // As if it had been spent while this tracks.
  void Support_OnCurrencySpent(const GameCurrencySpentEvent& spent);

 private:
  const Weak<AbstractGoalListLiveOpFeature> m_goals;
  bool m_isTracking = false;
};

}  // namespace mirrowen
