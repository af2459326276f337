#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class DailyScheduleDefinition;
class DataCondition;

class AbstractNotificationTrigger;
class NotificationDefinition;

enum class NotificationTriggerOffsetType : int32_t {
  TimeOffset = 0,
  DurationPercentage = 1,
};

class AbstractNotificationDefinition : public VeskTableItem {
 public:
  std::vector<Ref<DataCondition>> m_conditions;
  std::vector<Ref<AbstractNotificationTrigger>> m_triggers;
  MIRROWEN_RECORD(AbstractNotificationDefinition, VeskTableItem)
};

class NotificationDefinition : public AbstractNotificationDefinition {
 public:
  LocString m_NotificationTitle;
  LocString m_NotificationBody;
  MIRROWEN_RECORD(NotificationDefinition, AbstractNotificationDefinition)
};

class RandomizedNotificationDefinition : public AbstractNotificationDefinition {
 public:
  std::vector<VeskItemReference<NotificationDefinition>> m_Items;
  bool m_evaluateItemConditions = false;
  MIRROWEN_RECORD(RandomizedNotificationDefinition, AbstractNotificationDefinition)
};

class AbstractNotificationTrigger : public VeskItem {
 public:
  std::vector<Ref<DataCondition>> m_conditions;
  MIRROWEN_RECORD(AbstractNotificationTrigger, VeskItem)
};

class EventOffsetNotificationTrigger : public AbstractNotificationTrigger {
 public:
  NotificationTriggerOffsetType m_type = {};
  TimeSpan m_EventTimeOffset;
  float m_EventDurationPercentageOffset = 0;
  MIRROWEN_RECORD(EventOffsetNotificationTrigger, AbstractNotificationTrigger)
};

class TimeOffsetNotificationTrigger : public AbstractNotificationTrigger {
 public:
  TimeSpan m_TimeOffset;
  MIRROWEN_RECORD(TimeOffsetNotificationTrigger, AbstractNotificationTrigger)
};

class ScheduleTimeNotificationTrigger : public AbstractNotificationTrigger {
 public:
  VeskItemReference<DailyScheduleDefinition> m_refreshSchedule;
  TimeSpan m_offset;
  MIRROWEN_RECORD(ScheduleTimeNotificationTrigger, AbstractNotificationTrigger)
};

extern const IVeskUnion NotificationDefinitionInheritance;

extern const IVeskUnion AbstractNotificationTriggerInheritance;

}  // namespace mirrowen
