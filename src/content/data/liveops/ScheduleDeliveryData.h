#pragma once

#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class DataCondition;
class LiveOpEventDefinition;

// A part of the players; those in it get what the segment names.
class AbstractScheduleSegmentationData : public VeskItem {
 public:
  std::string m_id;
  std::vector<Ref<DataCondition>> m_conditions;
  MIRROWEN_RECORD(AbstractScheduleSegmentationData, VeskItem)

 protected:
  AbstractScheduleSegmentationData() = default;
};

class LiveOpScheduleSegmentationData : public AbstractScheduleSegmentationData {
 public:
  VeskItemReference<LiveOpEventDefinition> m_eventDefinition;
  MIRROWEN_RECORD(LiveOpScheduleSegmentationData, AbstractScheduleSegmentationData)
};

extern const IVeskUnion AbstractScheduleSegmentationDataInheritance;

// Whom a schedule is for, and what each segment of them gets. A player belongs to the first segment that
// applies.
class AbstractScheduleTemplateDefinition : public VeskItem {
 public:
  std::string m_id;
  std::vector<Ref<DataCondition>> m_conditions;

  virtual std::vector<AbstractScheduleSegmentationData*> GetAllSegmentationData() const = 0;
  MIRROWEN_RECORD(AbstractScheduleTemplateDefinition, VeskItem)
};

class LiveOpScheduleTemplateDefinition : public AbstractScheduleTemplateDefinition {
 public:
  TimeSpan m_foreshadowingTime;  // when longer than nothing, in place of the event definition's
  std::vector<Ref<LiveOpScheduleSegmentationData>> m_eventSegmentation;

  std::vector<AbstractScheduleSegmentationData*> GetAllSegmentationData() const override;
  MIRROWEN_RECORD(LiveOpScheduleTemplateDefinition, AbstractScheduleTemplateDefinition)
};

extern const IVeskUnion AbstractScheduleTemplateDefinitionInheritance;

// A later change to one run of a schedule.
class AbstractScheduleOccurrenceStateOverwrite : public VeskItem {
  MIRROWEN_RECORD(AbstractScheduleOccurrenceStateOverwrite, VeskItem)

 protected:
  AbstractScheduleOccurrenceStateOverwrite() = default;
};

// Ends the run at another time; the last one in the list counts.
class RuntimeScheduleOccurrenceStateOverride : public AbstractScheduleOccurrenceStateOverwrite {
 public:
  DateTime m_EndTime;
  MIRROWEN_RECORD(RuntimeScheduleOccurrenceStateOverride, AbstractScheduleOccurrenceStateOverwrite)
};

extern const IVeskUnion AbstractScheduleOccurrenceStateOverwriteInheritance;

// One dated run of a schedule.
class AbstractScheduleOccurrenceDefinition : public VeskItem {
 public:
  std::string m_id;
  DateTime m_startTime;
  DateTime m_endTime;
  std::vector<Ref<AbstractScheduleOccurrenceStateOverwrite>> m_stateOverwrites;
  MIRROWEN_RECORD(AbstractScheduleOccurrenceDefinition, VeskItem)

 protected:
  AbstractScheduleOccurrenceDefinition() = default;
};

class LiveOpScheduleOccurrenceDefinition : public AbstractScheduleOccurrenceDefinition {
  MIRROWEN_RECORD(LiveOpScheduleOccurrenceDefinition, AbstractScheduleOccurrenceDefinition)
};

// Runs only for players who have reached the end of the story at this game day.
class EndOfContentScheduleOccurrenceDefinition : public LiveOpScheduleOccurrenceDefinition {
 public:
  int32_t m_contentGate = 0;
  MIRROWEN_RECORD(EndOfContentScheduleOccurrenceDefinition, LiveOpScheduleOccurrenceDefinition)
};

extern const IVeskUnion AbstractScheduleOccurrenceDefinitionInheritance;

// One schedule as the backend delivers it, in JSON.
class ScheduleDeliveryData : public VeskItem {
 public:
  Ref<AbstractScheduleTemplateDefinition> m_template;
  std::vector<Ref<AbstractScheduleOccurrenceDefinition>> m_occurrences;
  MIRROWEN_RECORD(ScheduleDeliveryData, VeskItem)
};

// The same as a content row; the game reads none of them.
class ScheduleTemplateOverwrite : public VeskTableItem {
 public:
  Ref<AbstractScheduleTemplateDefinition> m_template;
  std::vector<Ref<AbstractScheduleOccurrenceDefinition>> m_occurrences;
  MIRROWEN_RECORD(ScheduleTemplateOverwrite, VeskTableItem)
};

}  // namespace mirrowen
