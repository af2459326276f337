#pragma once

#include "content/framework/LocString.h"
#include "engine/Time.h"

namespace mirrowen {

class AbstractNotificationTrigger;
class DailyScheduleDefinition;
class DataCondition;
class INotificationClock;
class INotificationSource;
class IScheduledObject;

// A local notification that a live event, one of its scheduled runs or the daily quests book on the device.
// The earliest time that any of its triggers gives wins.
class AbstractNotificationDefinition : public VeskTableItem {
 public:
  std::vector<Ref<DataCondition>> m_conditions;
  std::vector<Ref<AbstractNotificationTrigger>> m_triggers;
  MIRROWEN_RECORD(AbstractNotificationDefinition, VeskTableItem)

 protected:
  AbstractNotificationDefinition() = default;
};

class NotificationDefinition : public AbstractNotificationDefinition {
 public:
  LocString m_NotificationTitle;
  LocString m_NotificationBody;
  MIRROWEN_RECORD(NotificationDefinition, AbstractNotificationDefinition)
};

// One of its items, by chance. Its own triggers, when it has any, take the place of theirs.
class RandomizedNotificationDefinition : public AbstractNotificationDefinition {
 public:
  bool m_evaluateItemConditions = false;
  std::vector<VeskItemReference<NotificationDefinition>> m_Items;
  MIRROWEN_RECORD(RandomizedNotificationDefinition, AbstractNotificationDefinition)
};

extern const IVeskUnion NotificationDefinitionInheritance;

// A way to find the time of a notification.
class AbstractNotificationTrigger : public VeskItem {
 public:
  std::vector<Ref<DataCondition>> m_conditions;

  // The minimum date when the trigger has no time for that source.
  virtual DateTime Resolve(const INotificationSource& source, const INotificationClock& clock) const = 0;
  MIRROWEN_RECORD(AbstractNotificationTrigger, VeskItem)
};

enum class NotificationTriggerOffsetType : int32_t {
  TimeOffset = 0,
  DurationPercentage = 1,
};

// A while before or after the start or the end of a source that has them; the others get no time from it.
class EventOffsetNotificationTrigger : public AbstractNotificationTrigger {
 public:
  NotificationTriggerOffsetType m_type = NotificationTriggerOffsetType::TimeOffset;
  TimeSpan m_EventTimeOffset;
  float m_EventDurationPercentageOffset = 0;  // 0.5 is half the duration
  MIRROWEN_RECORD(EventOffsetNotificationTrigger, AbstractNotificationTrigger)

 protected:
  DateTime ApplyOffset(const IScheduledObject& scheduled, DateTime time) const;
};

class EventStartNotificationTrigger : public EventOffsetNotificationTrigger {
 public:
  DateTime Resolve(const INotificationSource& source, const INotificationClock& clock) const override;
  MIRROWEN_RECORD(EventStartNotificationTrigger, EventOffsetNotificationTrigger)
};

class EventEndNotificationTrigger : public EventOffsetNotificationTrigger {
 public:
  DateTime Resolve(const INotificationSource& source, const INotificationClock& clock) const override;
  MIRROWEN_RECORD(EventEndNotificationTrigger, EventOffsetNotificationTrigger)
};

// Counted from the moment of booking.
class TimeOffsetNotificationTrigger : public AbstractNotificationTrigger {
 public:
  TimeSpan m_TimeOffset;

  DateTime Resolve(const INotificationSource& source, const INotificationClock& clock) const override;
  MIRROWEN_RECORD(TimeOffsetNotificationTrigger, AbstractNotificationTrigger)
};

// A while before a daily schedule starts its next cycle.
class ScheduleTimeNotificationTrigger : public AbstractNotificationTrigger {
 public:
  VeskItemReference<DailyScheduleDefinition> m_refreshSchedule;
  TimeSpan m_offset;

  DateTime Resolve(const INotificationSource& source, const INotificationClock& clock) const override;
  MIRROWEN_RECORD(ScheduleTimeNotificationTrigger, AbstractNotificationTrigger)
};

extern const IVeskUnion AbstractNotificationTriggerInheritance;

}  // namespace mirrowen
