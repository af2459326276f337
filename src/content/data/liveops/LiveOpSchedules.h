#pragma once

#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class DataCondition;
class LiveOpEventDefinition;

// The schedules that content held before the backend delivered them. They start nothing any more: saves from
// that time name them, and find their event definition here.
class AbstractLiveOpScheduleDefinition : public VeskTableItem {
 public:
  VeskItemReference<LiveOpEventDefinition> m_eventDefinition;
  bool m_enabled = false;
  bool m_requireServerSchedule = false;
  bool m_ignoreServerEnable = false;
  std::vector<Ref<DataCondition>> m_startConditions;
  MIRROWEN_RECORD(AbstractLiveOpScheduleDefinition, VeskTableItem)

 protected:
  AbstractLiveOpScheduleDefinition() = default;
};

class AbstractLiveOpTimeSchedule : public AbstractLiveOpScheduleDefinition {
  MIRROWEN_RECORD(AbstractLiveOpTimeSchedule, AbstractLiveOpScheduleDefinition)

 protected:
  AbstractLiveOpTimeSchedule() = default;
};

// Runs at a fixed interval, for the last time at the end date.
class LiveOpRepeatingSchedule : public AbstractLiveOpTimeSchedule {
 public:
  DateTime m_startDate;
  TimeSpan m_repeatInterval;
  DateTime m_endDate;
  MIRROWEN_RECORD(LiveOpRepeatingSchedule, AbstractLiveOpTimeSchedule)
};

class LiveOpCalendarEvent : public VeskItem {
 public:
  std::string m_iterationId;
  DateTime m_startDate;
  DateTime m_endDate;
  MIRROWEN_RECORD(LiveOpCalendarEvent, VeskItem)
};

// Runs only for players who have reached the end of the story at the gate's game day.
class EndOfContentLiveOpCalendarEvent : public LiveOpCalendarEvent {
 public:
  int32_t m_storyGate = 0;
  MIRROWEN_RECORD(EndOfContentLiveOpCalendarEvent, LiveOpCalendarEvent)
};

extern const IVeskUnion LiveOpCalendarEventInheritance;

class AbstractLiveOpCalendarSchedule : public AbstractLiveOpTimeSchedule {
  MIRROWEN_RECORD(AbstractLiveOpCalendarSchedule, AbstractLiveOpTimeSchedule)

 protected:
  AbstractLiveOpCalendarSchedule() = default;
};

class LiveOpCalendarSchedule : public AbstractLiveOpCalendarSchedule {
 public:
  std::vector<Ref<LiveOpCalendarEvent>> m_events;
  MIRROWEN_RECORD(LiveOpCalendarSchedule, AbstractLiveOpCalendarSchedule)
};

class LiveOpEndOfContentSchedule : public AbstractLiveOpCalendarSchedule {
 public:
  std::vector<Ref<EndOfContentLiveOpCalendarEvent>> m_events;
  MIRROWEN_RECORD(LiveOpEndOfContentSchedule, AbstractLiveOpCalendarSchedule)
};

extern const IVeskUnion AbstractLiveOpScheduleDefinitionInheritance;

}  // namespace mirrowen
