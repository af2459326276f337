/*
 * Turns the triggers of a local notification into dates. Each Resolve gets the source and a clock
 * and returns DateTime::min() when it has no answer. The start and end triggers read the source's
 * dates, shift one of them through the shared ApplyOffset and drop a result that passes the
 * opposite end of the event. The other two ignore the source and count from the clock's present
 * time.
 */
#include "content/data/liveops/LiveOpNotifications.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/currency/DailyScheduleDatabase.h"
#include "content/data/liveops/INotificationSource.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Conditions and triggers name a union since their elements are of several classes.
MIRROWEN_FIELDS(AbstractNotificationDefinition,
                FIELD(1, m_conditions).of(DataConditionInheritance),
                FIELD(3, m_triggers).of(AbstractNotificationTriggerInheritance))

MIRROWEN_FIELDS(NotificationDefinition, FIELD(1, m_NotificationTitle), FIELD(2, m_NotificationBody))

MIRROWEN_FIELDS(RandomizedNotificationDefinition, FIELD(2, m_evaluateItemConditions), FIELD(1, m_Items))

MIRROWEN_UNION(NotificationDefinitionInheritance,
               {&AbstractNotificationDefinition::Record, 0},
               {&NotificationDefinition::Record, 1},
               {&RandomizedNotificationDefinition::Record, 2})

MIRROWEN_FIELDS(AbstractNotificationTrigger, FIELD(0, m_conditions).of(DataConditionInheritance))

MIRROWEN_FIELDS(EventOffsetNotificationTrigger,
                FIELD(1, m_type),
                FIELD(2, m_EventTimeOffset),
                FIELD(3, m_EventDurationPercentageOffset))

MIRROWEN_FIELDS(EventStartNotificationTrigger)
MIRROWEN_FIELDS(EventEndNotificationTrigger)

MIRROWEN_FIELDS(TimeOffsetNotificationTrigger, FIELD(1, m_TimeOffset))

MIRROWEN_FIELDS(ScheduleTimeNotificationTrigger, FIELD(1, m_refreshSchedule), FIELD(2, m_offset))

MIRROWEN_UNION(AbstractNotificationTriggerInheritance,
               {&AbstractNotificationTrigger::Record, 0},
               {&EventOffsetNotificationTrigger::Record, 1},
               {&EventStartNotificationTrigger::Record, 2},
               {&EventEndNotificationTrigger::Record, 3},
               {&TimeOffsetNotificationTrigger::Record, 4},
               {&ScheduleTimeNotificationTrigger::Record, 5})

DateTime EventOffsetNotificationTrigger::ApplyOffset(const IScheduledObject& scheduled, DateTime time) const {
  switch (m_type) {
    case NotificationTriggerOffsetType::TimeOffset:
      return time + m_EventTimeOffset;
    case NotificationTriggerOffsetType::DurationPercentage: {
      // The share is taken of the whole event: with a duration of 10 days, 0.25 adds two and a
      // half days and -0.1 takes one day off.
      const TimeSpan duration = scheduled.EndTime() - scheduled.StartTime();
      return time + TimeSpan::fromSeconds(duration.totalSeconds() * double(m_EventDurationPercentageOffset));
    }
  }
  // Reached when m_type holds a value outside the enum; the time then stays unshifted.
  return time;
}

DateTime EventStartNotificationTrigger::Resolve(const INotificationSource& source,
                                                const INotificationClock&) const {
  // Not every source has a start and an end, so the cast may give null, which means no time.
  const auto* scheduled = dynamic_cast<const IScheduledObject*>(&source);
  if (!scheduled) return DateTime::min();
  const DateTime time = ApplyOffset(*scheduled, scheduled->StartTime());
  // Only the far side is checked. A start shifted to an earlier time is kept, as is one exactly at
  // the end, but three days after the start of a two-day event gives no time. The present time is
  // not compared.
  return time > scheduled->EndTime() ? DateTime::min() : time;
}

DateTime EventEndNotificationTrigger::Resolve(const INotificationSource& source,
                                              const INotificationClock&) const {
  const auto* scheduled = dynamic_cast<const IScheduledObject*>(&source);
  if (!scheduled) return DateTime::min();
  const DateTime time = ApplyOffset(*scheduled, scheduled->EndTime());
  // The mirror of the start trigger: a time after the end is kept, one before the start is
  // dropped.
  return time < scheduled->StartTime() ? DateTime::min() : time;
}

DateTime TimeOffsetNotificationTrigger::Resolve(const INotificationSource&,
                                                const INotificationClock& clock) const {
  return clock.Now() + m_TimeOffset;
}

DateTime ScheduleTimeNotificationTrigger::Resolve(const INotificationSource&,
                                                  const INotificationClock& clock) const {
  const DailyScheduleDefinition* schedule = m_refreshSchedule.value();
  // Only a schedule that refreshes by time is asked for its next cycle.
  if (!schedule || schedule->m_refreshType != RefreshType::Time) return DateTime::min();
  // A positive offset means earlier here, unlike in the other triggers. With the next cycle in 5
  // hours and an offset of 1 hour, the result is 4 hours from now; an offset longer than the wait
  // gives a time before now.
  return clock.Now() + (clock.GetTimeUntilNextCycle(*schedule) - m_offset);
}

}  // namespace mirrowen
