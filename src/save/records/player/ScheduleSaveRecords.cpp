/*
 * Numbers the fields of the schedule and its occurrences, and registers the one occurrence type
 * under tag 0 in the union that both occurrence lists use.
 */
#include "save/records/player/ScheduleSaveRecords.h"

#include "content/data/liveops/ScheduleDeliveryData.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// A field that goes through a union leaves the next number free: here 0 is followed by 2, and
// below m_localBackup at 3 by m_startSession at 5.
MIRROWEN_FIELDS(ScheduleModelDto,
                FIELD(0, m_usedOccurrences).of(ScheduleOccurrenceDtoInheritance),
                FIELD(2, m_completedOccurrences).of(ScheduleOccurrenceDtoInheritance))

MIRROWEN_FIELDS(ScheduleOccurrenceDto,
                FIELD(0, m_templateId),
                FIELD(1, m_occurenceId),
                FIELD(2, m_segmentId),
                FIELD(3, m_localBackup).of(AbstractScheduleOccurrenceDefinitionInheritance),
                FIELD(5, m_startSession).nameless())

MIRROWEN_UNION(ScheduleOccurrenceDtoInheritance, {&ScheduleOccurrenceDto::Record, 0})

}  // namespace mirrowen
