/*
 * Numbers the fields of the schedule records; the settings start at 0, the definition and the
 * database at 1.
 */
#include "content/data/currency/DailyScheduleDatabase.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(DailyScheduleRefreshSettings, FIELD(0, m_cycleTime), FIELD(1, m_offsetTime))

MIRROWEN_FIELDS(DailyScheduleDefinition, FIELD(1, m_refreshType), FIELD(2, m_dailyScheduleRefreshSetting))

MIRROWEN_FIELDS(DailyScheduleDatabase, FIELD(1, m_dailySchedules))

}  // namespace mirrowen
