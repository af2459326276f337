#pragma once

#include <algorithm>

#include "services/Analytics.h"

namespace mirrowen {

// The one way by which events leave the game. Each gets what the game is like to go with it; until there is
// something to tell of that, the event waits, and others pass it by.
class AnalyticsDispatcher final : public Object, public IAnalytics {
 public:
  // What can be told from now on: Nothing at the start, Session once there is one, Board while the meta game
  // and its managers stand.
  void SetAvailable(AnalyticsContext context);
  // No more than that from now on. What there is to tell before there is a session still waits for it.
  void LimitTo(AnalyticsContext context) { m_available = std::min(m_available, context); }
  void SubmitEvent(const Ref<AnalyticsEventData>& event) override;

 private:
  bool send(AnalyticsEventData& event);

  AnalyticsContext m_available = AnalyticsContext::Nothing;
  std::vector<Ref<AnalyticsEventData>> m_PendingEvents;  // the oldest first
};

}  // namespace mirrowen
