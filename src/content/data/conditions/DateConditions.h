#pragma once

#include "content/data/conditions/DataCondition.h"
#include "content/data/conditions/DurationConditionComparison.h"
#include "engine/Time.h"

namespace mirrowen {

enum class DateConditionComparison : int32_t {
  AfterDate = 0,
  BeforeDate = 1,
};

class CurrentDateCondition : public DataCondition {
 public:
  DateConditionComparison m_compare = DateConditionComparison::AfterDate;
  DateTime m_date;
  MIRROWEN_RECORD(CurrentDateCondition, DataCondition)
};

class CurrentDateRangeCondition : public DataCondition {
 public:
  DateTime m_startDate;
  DateTime m_endDate;  // the first moment after the range
  MIRROWEN_RECORD(CurrentDateRangeCondition, DataCondition)
};

// The time since the date that the asking object counts from, such as the start of an event.
class DurationCondition : public DataCondition {
 public:
  DurationConditionComparison m_compare = DurationConditionComparison::AfterTimeSpan;
  TimeSpan m_timeSpan;
  MIRROWEN_RECORD(DurationCondition, DataCondition)
};

// Whether the asking object, such as a survey, may come up once more. No list in content can hold it.
class RepeatingTimeSpanCondition : public DataCondition {
 public:
  TimeSpan m_timeSpan;  // the shortest pause since the last time
  int32_t m_maxOccurrences = 0;
  MIRROWEN_RECORD(RepeatingTimeSpanCondition, DataCondition)
};

}  // namespace mirrowen
