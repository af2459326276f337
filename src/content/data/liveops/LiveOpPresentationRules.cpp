#include "content/data/liveops/LiveOpPresentationRules.h"

#include "content/framework/Fields.h"
#include "content/data/conditions/DataCondition.h"
#include "content/data/liveops/AbstractLiveOpEventDefinition.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractLiveOpActivationControlDefinition)

MIRROWEN_FIELDS(LiveOpPresentationRuleId)

MIRROWEN_FIELDS(AbstractLiveOpPresentationRuleDefinition)

MIRROWEN_FIELDS(LiveOpPresentationRuleDefinition,
                FIELD(1, m_ruleId),
                FIELD(2, m_activation).of(AbstractLiveOpActivationControlDefinitionInheritance),
                FIELD(4, m_liveOpDefinition))

MIRROWEN_FIELDS(ConditionalLiveOpActivationControlDefinition,
                FIELD(1, m_conditions).of(DataConditionInheritance))

MIRROWEN_UNION(AbstractLiveOpActivationControlDefinitionInheritance)  // DRAFT

MIRROWEN_UNION(AbstractLiveOpPresentationRuleDefinitionInheritance)  // DRAFT

}  // namespace mirrowen
