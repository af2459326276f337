/*
 * Numbers the fields of the player segments and lists the segment kinds in one union, abstract
 * ones included.
 */
#include "content/data/settings/PlayerSegmentDefinitions.h"

#include "content/data/conditions/DataCondition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The numbers start again in each class: 1 is the id here, the conditions in the conditional
// segment and the assignment method in the Skerrin segment.
MIRROWEN_FIELDS(AbstractPlayerSegmentDefinition, FIELD(1, m_segmentId))

MIRROWEN_FIELDS(BackendSegmentDefinition)

MIRROWEN_FIELDS(AbstractConditionalSegmentDefinition, FIELD(1, m_conditions).of(DataConditionInheritance))

MIRROWEN_FIELDS(SkerrinSegmentDefinition, FIELD(1, m_assignmentMethod), FIELD(2, m_assignmentPropertyId))

MIRROWEN_FIELDS(ClientSegmentDefinition)

MIRROWEN_UNION(AbstractPlayerSegmentDefinitionInheritance,
               {&AbstractPlayerSegmentDefinition::Record, 0},
               {&BackendSegmentDefinition::Record, 1},
               {&SkerrinSegmentDefinition::Record, 2},
               {&AbstractConditionalSegmentDefinition::Record, 3},
               {&ClientSegmentDefinition::Record, 4})

}  // namespace mirrowen
