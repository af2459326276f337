/*
 * Lists the fields of the schedules as they are delivered: a template paired with its occurrences.
 * The template carries conditions and segments, and each live event segment refers to an event
 * definition under conditions of its own. Occurrences carry the start and end times, along with
 * overwrites of their state, one kind of which has an end time itself. Templates, segments,
 * occurrences and state overwrites each have a union, so that a list typed as the base can hold
 * derived records.
 */
#include "content/data/liveops/ScheduleDeliveryData.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Numbers are counted per class and not along the hierarchy: 1 is the conditions here and the
// event definition in the derived segment. Likewise the delivery data and the template overwrite
// at the end hold the same pair, under 0 and 2 in one and 1 and 3 in the other.
MIRROWEN_FIELDS(AbstractScheduleSegmentationData,
                FIELD(0, m_id),
                FIELD(1, m_conditions).of(DataConditionInheritance))

MIRROWEN_FIELDS(LiveOpScheduleSegmentationData, FIELD(1, m_eventDefinition))

MIRROWEN_UNION(AbstractScheduleSegmentationDataInheritance,
               {&AbstractScheduleSegmentationData::Record, 0},
               {&LiveOpScheduleSegmentationData::Record, 1})

MIRROWEN_FIELDS(AbstractScheduleTemplateDefinition,
                FIELD(0, m_id),
                FIELD(1, m_conditions).of(DataConditionInheritance))

MIRROWEN_FIELDS(LiveOpScheduleTemplateDefinition,
                FIELD(1, m_foreshadowingTime),
                FIELD(2, m_eventSegmentation).of(AbstractScheduleSegmentationDataInheritance))

MIRROWEN_UNION(AbstractScheduleTemplateDefinitionInheritance,
               {&AbstractScheduleTemplateDefinition::Record, 0},
               {&LiveOpScheduleTemplateDefinition::Record, 1})

MIRROWEN_FIELDS(AbstractScheduleOccurrenceStateOverwrite)

MIRROWEN_FIELDS(RuntimeScheduleOccurrenceStateOverride, FIELD(1, m_EndTime))

MIRROWEN_UNION(AbstractScheduleOccurrenceStateOverwriteInheritance,
               {&AbstractScheduleOccurrenceStateOverwrite::Record, 0},
               {&RuntimeScheduleOccurrenceStateOverride::Record, 1})

MIRROWEN_FIELDS(AbstractScheduleOccurrenceDefinition,
                FIELD(0, m_id),
                FIELD(1, m_startTime),
                FIELD(2, m_endTime),
                FIELD(3, m_stateOverwrites).of(AbstractScheduleOccurrenceStateOverwriteInheritance))

MIRROWEN_FIELDS(LiveOpScheduleOccurrenceDefinition)

MIRROWEN_FIELDS(EndOfContentScheduleOccurrenceDefinition, FIELD(1, m_contentGate))

MIRROWEN_UNION(AbstractScheduleOccurrenceDefinitionInheritance,
               {&AbstractScheduleOccurrenceDefinition::Record, 0},
               {&LiveOpScheduleOccurrenceDefinition::Record, 1},
               {&EndOfContentScheduleOccurrenceDefinition::Record, 2})

MIRROWEN_FIELDS(ScheduleDeliveryData,
                FIELD(0, m_template).of(AbstractScheduleTemplateDefinitionInheritance),
                FIELD(2, m_occurrences).of(AbstractScheduleOccurrenceDefinitionInheritance))

MIRROWEN_FIELDS(ScheduleTemplateOverwrite,
                FIELD(1, m_template).of(AbstractScheduleTemplateDefinitionInheritance),
                FIELD(3, m_occurrences).of(AbstractScheduleOccurrenceDefinitionInheritance))

std::vector<AbstractScheduleSegmentationData*> LiveOpScheduleTemplateDefinition::GetAllSegmentationData()
    const {
  // Gives one pointer per entry in the same order, so positions match m_eventSegmentation. An
  // empty entry comes through as null, and callers have to check for it. The template goes on
  // owning the segments.
  std::vector<AbstractScheduleSegmentationData*> segments;
  for (const auto& segment : m_eventSegmentation) segments.push_back(segment.get());
  return segments;
}

}  // namespace mirrowen
