#pragma once

#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class DataCondition;
class LiveOpEventDefinition;

class EndOfContentLiveOpCalendarEvent;
class LiveOpCalendarEvent;

class AbstractLiveOpScheduleDefinition : public VeskTableItem {
 public:
  bool m_enabled = false;
  VeskItemReference<LiveOpEventDefinition> m_eventDefinition;
  std::vector<Ref<DataCondition>> m_startConditions;
  bool m_requireServerSchedule = false;
  bool m_ignoreServerEnable = false;
  MIRROWEN_RECORD(AbstractLiveOpScheduleDefinition, VeskTableItem)
};

// DRAFT
class AbstractLiveOpTimeSchedule : public AbstractLiveOpScheduleDefinition {
  MIRROWEN_RECORD(AbstractLiveOpTimeSchedule, AbstractLiveOpScheduleDefinition)
};

// DRAFT
class AbstractLiveOpCalendarSchedule : public AbstractLiveOpTimeSchedule {
  MIRROWEN_RECORD(AbstractLiveOpCalendarSchedule, AbstractLiveOpTimeSchedule)
};

class LiveOpRepeatingSchedule : public AbstractLiveOpTimeSchedule {
 public:
  DateTime m_startDate;
  TimeSpan m_repeatInterval;
  DateTime m_endDate;
  MIRROWEN_RECORD(LiveOpRepeatingSchedule, AbstractLiveOpTimeSchedule)
};

class LiveOpCalendarSchedule : public AbstractLiveOpCalendarSchedule {
 public:
  std::vector<Ref<LiveOpCalendarEvent>> m_events;
  MIRROWEN_RECORD(LiveOpCalendarSchedule, AbstractLiveOpCalendarSchedule)
};

class LiveOpEndOfContentSchedule : public VeskTableItem {
 public:
  std::vector<Ref<EndOfContentLiveOpCalendarEvent>> m_events;
  MIRROWEN_RECORD(LiveOpEndOfContentSchedule, VeskTableItem)
};

class LiveOpCalendarEvent : public VeskItem {
 public:
  std::string m_iterationId;
  DateTime m_startDate;
  DateTime m_endDate;
  MIRROWEN_RECORD(LiveOpCalendarEvent, VeskItem)
};

class EndOfContentLiveOpCalendarEvent : public VeskTableItem {
 public:
  int32_t m_storyGate = 0;
  MIRROWEN_RECORD(EndOfContentLiveOpCalendarEvent, VeskTableItem)
};

extern const IVeskUnion LiveOpCalendarEventInheritance;

extern const IVeskUnion AbstractLiveOpScheduleDefinitionInheritance;

}  // namespace mirrowen
