/*
 * Numbers the members of the date and time span rules.
 */
#include "content/data/conditions/DateConditions.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// RepeatingTimeSpanCondition gets its fields here like the others, though DataConditionInheritance
// has no id for it.
MIRROWEN_FIELDS(CurrentDateCondition, FIELD(1, m_compare), FIELD(2, m_date))

MIRROWEN_FIELDS(CurrentDateRangeCondition, FIELD(1, m_startDate), FIELD(2, m_endDate))

MIRROWEN_FIELDS(DurationCondition, FIELD(1, m_compare), FIELD(2, m_timeSpan))

MIRROWEN_FIELDS(RepeatingTimeSpanCondition, FIELD(1, m_timeSpan), FIELD(2, m_maxOccurrences))

}  // namespace mirrowen
