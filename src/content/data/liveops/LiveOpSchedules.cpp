#include "content/data/liveops/LiveOpSchedules.h"

#include "content/framework/Fields.h"
#include "content/data/conditions/DataCondition.h"
#include "content/data/liveops/AbstractLiveOpEventDefinition.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractLiveOpScheduleDefinition,
                FIELD(1, m_enabled),
                FIELD(2, m_eventDefinition),
                FIELD(3, m_startConditions).of(DataConditionInheritance),
                FIELD(5, m_requireServerSchedule),
                FIELD(6, m_ignoreServerEnable))

MIRROWEN_FIELDS(AbstractLiveOpTimeSchedule)

MIRROWEN_FIELDS(AbstractLiveOpCalendarSchedule)

MIRROWEN_FIELDS(LiveOpRepeatingSchedule,
                FIELD(1, m_startDate),
                FIELD(2, m_repeatInterval),
                FIELD(3, m_endDate))

MIRROWEN_FIELDS(LiveOpCalendarSchedule,
                FIELD(1, m_events).of(LiveOpCalendarEventInheritance))

MIRROWEN_FIELDS(LiveOpEndOfContentSchedule,
                FIELD(1, m_events))

MIRROWEN_FIELDS(LiveOpCalendarEvent,
                FIELD(0, m_iterationId),
                FIELD(1, m_startDate),
                FIELD(2, m_endDate))

MIRROWEN_FIELDS(EndOfContentLiveOpCalendarEvent,
                FIELD(1, m_storyGate))

MIRROWEN_UNION(LiveOpCalendarEventInheritance)  // DRAFT

MIRROWEN_UNION(AbstractLiveOpScheduleDefinitionInheritance)  // DRAFT

}  // namespace mirrowen
