/*
 * Counts down to an end date and writes the time left into a label on each tick of TimersManager.
 * Both Initialise methods drop the former listeners before start adds the tick again, so a timer
 * can be used anew without ticking twice.
 */
#include "meta/hud/LiveOpsTimer.h"

#include "economy/TimersManager.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"

namespace mirrowen {

COMPONENT_TYPE(LiveOpsTimer, Component, (m_timerText, m_timeFormatMinimumValue))

void LiveOpsTimer::Initialise(ILiveOpTimeProvider& timeProvider) {
  stopListening();
  // The provider may move its date while the timer runs.
  timeProvider.onTimeChange.add(
      *this, [this](ILiveOpTimeProvider& provider) { UpdateEndTime(provider.GetTimerDate()); });
  m_endDate = timeProvider.GetTimerDate();
  start();
}

void LiveOpsTimer::Initialise(DateTime endDate) {
  stopListening();
  m_endDate = endDate;
  start();
}

void LiveOpsTimer::UpdateEndTime(DateTime time) {
  m_endDate = time;
  refresh();
}

void LiveOpsTimer::UpdateEndTime(TimeSpan fromNow) {
  UpdateEndTime(Injection::Need<TimersManager>().GetServerPreferredNow() + fromNow);
}

TimeSpan LiveOpsTimer::GetTimeLeft() const {
  const auto* timers = m_hasStarted ? Injection::Get<TimersManager>() : nullptr;
  return timers ? m_endDate - timers->GetServerPreferredNow() : TimeSpan::max();
}

void LiveOpsTimer::start() {
  m_hasStarted = true;
  Injection::Need<TimersManager>().onTick.add(*this, [this] { refresh(); });
  refresh();
}

void LiveOpsTimer::refresh() {
  const TimeSpan left = GetTimeLeft();
  // The time left goes below zero: 5 seconds past the end it is -5, which raises the event again
  // while the label stays at zero.
  if (left <= TimeSpan()) onTimerExpired.raise();
  if (m_timerText) {
    m_timerText->m_text =
        Loc::FormatTimeSpan_DHMS_maxTwo(std::max(left, TimeSpan()), true, m_timeFormatMinimumValue);
  }
}

}  // namespace mirrowen
