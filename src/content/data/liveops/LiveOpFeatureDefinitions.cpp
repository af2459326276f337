#include "content/data/liveops/LiveOpFeatureDefinitions.h"

#include "content/framework/Fields.h"
#include "content/data/conditions/DataCondition.h"
#include "content/data/liveops/LiveOpGoalDefinitions.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractLiveOpFeatureDefinition)

MIRROWEN_FIELDS(AbstractIdentifiedLiveOpFeatureDefinition,
                FIELD(1, m_featureId))

MIRROWEN_FIELDS(AbstractConditionalIdentifiedLiveOpFeatureDefinition,
                FIELD(1, m_conditions).of(DataConditionInheritance))

MIRROWEN_UNION(AbstractLiveOpFeatureDefinitionInheritance)  // DRAFT

}  // namespace mirrowen
