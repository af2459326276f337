/*
 * Numbers and tags two families of records that are built alike, occurrences and executions of a
 * live event. In both, 0 is the plain type, 1 the repeated and 2 the calendar one, but each family
 * has its own union, so a tag means something only together with the member it was read for.
 */
#include "save/records/economy/LiveOpOccurrenceAndExecutionRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// Only occurrences store a start session.
MIRROWEN_FIELDS(LiveOpOccurenceDto,
                FIELD(0, m_scheduleId),
                FIELD(1, m_startDate),
                FIELD(2, m_startSession).nameless())

MIRROWEN_FIELDS(LiveOpRepeatedOccurenceDto, FIELD(1, m_iteration))

MIRROWEN_FIELDS(LiveOpCalendarOccurenceDto, FIELD(1, m_iterationId))

MIRROWEN_FIELDS(LiveOpExecutionRecord, FIELD(0, m_scheduleId), FIELD(1, m_startDate))

MIRROWEN_FIELDS(LiveOpRepeatedExecutionRecord, FIELD(1, m_iteration))

MIRROWEN_FIELDS(LiveOpCalendarExecutionRecord, FIELD(1, m_iterationId))

MIRROWEN_UNION(LiveOpOccurenceDtoInheritance,
               {&LiveOpOccurenceDto::Record, 0},
               {&LiveOpRepeatedOccurenceDto::Record, 1},
               {&LiveOpCalendarOccurenceDto::Record, 2})

MIRROWEN_UNION(LiveOpExecutionRecordInheritance,
               {&LiveOpExecutionRecord::Record, 0},
               {&LiveOpRepeatedExecutionRecord::Record, 1},
               {&LiveOpCalendarExecutionRecord::Record, 2})

}  // namespace mirrowen
