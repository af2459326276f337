#pragma once

#include "engine/ComponentType.h"
#include "liveops/ILiveOpTimeProvider.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

// Counts down to a date, by the server's time where that is known.
class LiveOpsTimer final : public Component {
 public:
  static const ComponentType Type;

  Weak<Label> m_timerText;
  Loc::TimeFormatMinimumValue m_timeFormatMinimumValue = Loc::TimeFormatMinimumValue::Minute;

  // Every second once no time is left.
  Event<> onTimerExpired;

  void Initialise(ILiveOpTimeProvider& timeProvider);
  void Initialise(DateTime endDate);
  void UpdateEndTime(DateTime time);
  void UpdateEndTime(TimeSpan fromNow);
  // Endless before the first start.
  TimeSpan GetTimeLeft() const;
  // Counts no more.
  void Cleanup() { stopListening(); }

 private:
  void start();
  void refresh();

  DateTime m_endDate;
  bool m_hasStarted = false;
};

}  // namespace mirrowen
