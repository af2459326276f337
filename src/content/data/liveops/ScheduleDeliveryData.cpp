#include "content/data/liveops/ScheduleDeliveryData.h"

#include "content/framework/Fields.h"
#include "content/data/conditions/DataCondition.h"
#include "content/data/liveops/AbstractLiveOpEventDefinition.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractScheduleOccurrenceStateOverwrite)

MIRROWEN_FIELDS(ScheduleDeliveryData,
                FIELD(0, m_template).of(AbstractScheduleTemplateDefinitionInheritance),
                FIELD(2, m_occurrences).of(AbstractScheduleOccurrenceDefinitionInheritance))

MIRROWEN_FIELDS(AbstractScheduleTemplateDefinition,
                FIELD(0, m_id),
                FIELD(1, m_conditions).of(DataConditionInheritance))

MIRROWEN_FIELDS(LiveOpScheduleTemplateDefinition,
                FIELD(1, m_foreshadowingTime),
                FIELD(2, m_eventSegmentation).of(AbstractScheduleSegmentationDataInheritance))

MIRROWEN_FIELDS(AbstractScheduleSegmentationData,
                FIELD(0, m_id),
                FIELD(1, m_conditions).of(DataConditionInheritance))

MIRROWEN_FIELDS(LiveOpScheduleSegmentationData,
                FIELD(1, m_eventDefinition))

MIRROWEN_FIELDS(AbstractScheduleOccurrenceDefinition,
                FIELD(0, m_id),
                FIELD(1, m_startTime),
                FIELD(2, m_endTime),
                FIELD(3, m_stateOverwrites).of(AbstractScheduleOccurrenceStateOverwriteInheritance))

MIRROWEN_FIELDS(LiveOpScheduleOccurrenceDefinition)

MIRROWEN_FIELDS(EndOfContentScheduleOccurrenceDefinition,
                FIELD(1, m_contentGate))

MIRROWEN_FIELDS(RuntimeScheduleOccurrenceStateOverride,
                FIELD(1, m_EndTime))

MIRROWEN_FIELDS(ScheduleTemplateOverwrite,
                FIELD(1, m_template).of(AbstractScheduleTemplateDefinitionInheritance),
                FIELD(3, m_occurrences).of(AbstractScheduleOccurrenceDefinitionInheritance))

MIRROWEN_UNION(AbstractScheduleSegmentationDataInheritance)  // DRAFT

MIRROWEN_UNION(AbstractScheduleOccurrenceDefinitionInheritance)  // DRAFT

MIRROWEN_UNION(AbstractScheduleOccurrenceStateOverwriteInheritance)  // DRAFT

MIRROWEN_UNION(AbstractScheduleTemplateDefinitionInheritance)  // DRAFT

}  // namespace mirrowen
