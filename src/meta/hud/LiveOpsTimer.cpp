#include "meta/hud/LiveOpsTimer.h"

#include "economy/TimersManager.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"

namespace mirrowen {

COMPONENT_TYPE(LiveOpsTimer, Component, (m_timerText, m_timeFormatMinimumValue))

void LiveOpsTimer::Initialise(ILiveOpTimeProvider& timeProvider) {
  if (m_liveOpTimeProvider) m_liveOpTimeProvider->onTimeChange.remove(*this);
  m_liveOpTimeProvider = &timeProvider;
  timeProvider.onTimeChange.add(
      *this, [this](ILiveOpTimeProvider& provider) { UpdateEndTime(provider.GetTimerDate()); });
  m_endDate = timeProvider.GetTimerDate();
  start();
}

void LiveOpsTimer::Initialise(DateTime endDate) {
  if (m_liveOpTimeProvider) m_liveOpTimeProvider->onTimeChange.remove(*this);
  m_liveOpTimeProvider = nullptr;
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

// Also when the town is gone, and pools let go of what they have.
void LiveOpsTimer::Cleanup() {
  if (auto* timers = Injection::Get<TimersManager>()) timers->onTick.remove(*this);
  if (m_liveOpTimeProvider) m_liveOpTimeProvider->onTimeChange.remove(*this);
  m_liveOpTimeProvider = nullptr;
}

void LiveOpsTimer::start() {
  auto& timers = Injection::Need<TimersManager>();
  m_hasStarted = true;
  timers.onTick.remove(*this);
  timers.onTick.add(*this, [this] { refresh(); });
  refresh();
}

void LiveOpsTimer::refresh() {
  const TimeSpan left = GetTimeLeft();
  if (left <= TimeSpan()) onTimerExpired.raise();
  if (m_timerText) {
    m_timerText->m_text =
        Loc::FormatTimeSpan_DHMS_maxTwo(std::max(left, TimeSpan()), true, m_timeFormatMinimumValue);
  }
}

}  // namespace mirrowen
