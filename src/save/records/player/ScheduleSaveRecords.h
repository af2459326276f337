#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractScheduleOccurrenceDefinition;

class ScheduleOccurrenceDto;

class ScheduleModelDto : public VeskItem {
 public:
  std::vector<Ref<ScheduleOccurrenceDto>> m_usedOccurrences;
  std::vector<Ref<ScheduleOccurrenceDto>> m_completedOccurrences;
  MIRROWEN_RECORD(ScheduleModelDto, VeskItem)
};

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
