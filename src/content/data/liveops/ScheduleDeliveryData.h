#pragma once

#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class DataCondition;
class LiveOpEventDefinition;

class AbstractScheduleOccurrenceDefinition;
class AbstractScheduleOccurrenceStateOverwrite;
class AbstractScheduleSegmentationData;
class AbstractScheduleTemplateDefinition;

// DRAFT
class AbstractScheduleOccurrenceStateOverwrite : public VeskItem {
  MIRROWEN_RECORD(AbstractScheduleOccurrenceStateOverwrite, VeskItem)
};

class ScheduleDeliveryData : public VeskItem {
 public:
  Ref<AbstractScheduleTemplateDefinition> m_template;
  std::vector<Ref<AbstractScheduleOccurrenceDefinition>> m_occurrences;
  MIRROWEN_RECORD(ScheduleDeliveryData, VeskItem)
};

class AbstractScheduleTemplateDefinition : public VeskItem {
 public:
  std::string m_id;
  std::vector<Ref<DataCondition>> m_conditions;
  MIRROWEN_RECORD(AbstractScheduleTemplateDefinition, VeskItem)
};

class LiveOpScheduleTemplateDefinition : public AbstractScheduleTemplateDefinition {
 public:
  TimeSpan m_foreshadowingTime;
  std::vector<Ref<AbstractScheduleSegmentationData>> m_eventSegmentation;
  MIRROWEN_RECORD(LiveOpScheduleTemplateDefinition, AbstractScheduleTemplateDefinition)
};

class AbstractScheduleSegmentationData : public VeskItem {
 public:
  std::string m_id;
  std::vector<Ref<DataCondition>> m_conditions;
  MIRROWEN_RECORD(AbstractScheduleSegmentationData, VeskItem)
};

class LiveOpScheduleSegmentationData : public AbstractScheduleSegmentationData {
 public:
  VeskItemReference<LiveOpEventDefinition> m_eventDefinition;
  MIRROWEN_RECORD(LiveOpScheduleSegmentationData, AbstractScheduleSegmentationData)
};

class AbstractScheduleOccurrenceDefinition : public VeskItem {
 public:
  std::string m_id;
  DateTime m_startTime;
  DateTime m_endTime;
  std::vector<Ref<AbstractScheduleOccurrenceStateOverwrite>> m_stateOverwrites;
  MIRROWEN_RECORD(AbstractScheduleOccurrenceDefinition, VeskItem)
};

// DRAFT
class LiveOpScheduleOccurrenceDefinition : public AbstractScheduleOccurrenceDefinition {
  MIRROWEN_RECORD(LiveOpScheduleOccurrenceDefinition, AbstractScheduleOccurrenceDefinition)
};

class EndOfContentScheduleOccurrenceDefinition : public LiveOpScheduleOccurrenceDefinition {
 public:
  int32_t m_contentGate = 0;
  MIRROWEN_RECORD(EndOfContentScheduleOccurrenceDefinition, LiveOpScheduleOccurrenceDefinition)
};

class RuntimeScheduleOccurrenceStateOverride : public AbstractScheduleOccurrenceStateOverwrite {
 public:
  DateTime m_EndTime;
  MIRROWEN_RECORD(RuntimeScheduleOccurrenceStateOverride, AbstractScheduleOccurrenceStateOverwrite)
};

class ScheduleTemplateOverwrite : public VeskTableItem {
 public:
  Ref<AbstractScheduleTemplateDefinition> m_template;
  std::vector<Ref<AbstractScheduleOccurrenceDefinition>> m_occurrences;
  MIRROWEN_RECORD(ScheduleTemplateOverwrite, VeskTableItem)
};

extern const IVeskUnion AbstractScheduleSegmentationDataInheritance;

extern const IVeskUnion AbstractScheduleOccurrenceDefinitionInheritance;

extern const IVeskUnion AbstractScheduleOccurrenceStateOverwriteInheritance;

extern const IVeskUnion AbstractScheduleTemplateDefinitionInheritance;

}  // namespace mirrowen
