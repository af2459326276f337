#include "content/data/liveops/LiveOpSchedules.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractLiveOpScheduleDefinition,
                FIELD(2, m_eventDefinition),
                FIELD(1, m_enabled),
                FIELD(5, m_requireServerSchedule),
                FIELD(6, m_ignoreServerEnable),
                FIELD(3, m_startConditions).of(DataConditionInheritance))

MIRROWEN_FIELDS(AbstractLiveOpTimeSchedule)

MIRROWEN_FIELDS(LiveOpRepeatingSchedule,
                FIELD(1, m_startDate),
                FIELD(2, m_repeatInterval),
                FIELD(3, m_endDate))

MIRROWEN_FIELDS(LiveOpCalendarEvent, FIELD(0, m_iterationId), FIELD(1, m_startDate), FIELD(2, m_endDate))

MIRROWEN_FIELDS(EndOfContentLiveOpCalendarEvent, FIELD(1, m_storyGate))

MIRROWEN_UNION(LiveOpCalendarEventInheritance,
               {&LiveOpCalendarEvent::Record, 0},
               {&EndOfContentLiveOpCalendarEvent::Record, 1})

MIRROWEN_FIELDS(AbstractLiveOpCalendarSchedule)

MIRROWEN_FIELDS(LiveOpCalendarSchedule, FIELD(1, m_events))

MIRROWEN_FIELDS(LiveOpEndOfContentSchedule, FIELD(1, m_events))

MIRROWEN_UNION(AbstractLiveOpScheduleDefinitionInheritance,
               {&AbstractLiveOpScheduleDefinition::Record, 0},
               {&AbstractLiveOpTimeSchedule::Record, 1},
               {&LiveOpRepeatingSchedule::Record, 2},
               {&AbstractLiveOpCalendarSchedule::Record, 3},
               {&LiveOpCalendarSchedule::Record, 4},
               {&LiveOpEndOfContentSchedule::Record, 5})

}  // namespace mirrowen
