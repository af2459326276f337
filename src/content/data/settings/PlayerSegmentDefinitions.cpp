#include "content/data/settings/PlayerSegmentDefinitions.h"

#include "content/framework/Fields.h"
#include "content/data/conditions/DataCondition.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractPlayerSegmentDefinition,
                FIELD(1, m_segmentId))

MIRROWEN_FIELDS(AbstractConditionalSegmentDefinition,
                FIELD(1, m_conditions).of(DataConditionInheritance))

MIRROWEN_FIELDS(SkerrinSegmentDefinition,
                FIELD(1, m_assignmentMethod),
                FIELD(2, m_assignmentPropertyId))

MIRROWEN_UNION(AbstractPlayerSegmentDefinitionInheritance)  // DRAFT

}  // namespace mirrowen
