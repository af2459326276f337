#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {

class AbstractScheduleOccurrenceDefinition;
class ScheduleOccurrenceDto;

// Occurrences that the scheduler has used and completed.
class ScheduleModelDto : public VeskItem {
 public:
  std::vector<Ref<ScheduleOccurrenceDto>> m_usedOccurrences;
  std::vector<Ref<ScheduleOccurrenceDto>> m_completedOccurrences;
  MIRROWEN_RECORD(ScheduleModelDto, VeskItem)
};

// The backup keeps the delivered occurrence: a running event outlives its delivery.
class ScheduleOccurrenceDto : public VeskItem {
 public:
  std::string m_templateId;
  std::string m_occurenceId;
  std::string m_segmentId;
  Ref<AbstractScheduleOccurrenceDefinition> m_localBackup;
  Guid m_startSession;
  MIRROWEN_RECORD(ScheduleOccurrenceDto, VeskItem)
};

extern const IVeskUnion ScheduleOccurrenceDtoInheritance;

}  // namespace mirrowen
