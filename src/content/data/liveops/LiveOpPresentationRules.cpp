/*
 * Lists the fields of the presentation rule classes and the two unions that pair their records
 * with numbers. A rule reaches its activation through the activation control union, and the
 * conditional control reaches its conditions through the condition union.
 */
#include "content/data/liveops/LiveOpPresentationRules.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Classes without fields of their own still get a list. Numbers within a list may have gaps: the
// rule below goes from 2 to 4.
MIRROWEN_FIELDS(LiveOpPresentationRuleId)

MIRROWEN_FIELDS(AbstractLiveOpPresentationRuleDefinition)

MIRROWEN_FIELDS(LiveOpPresentationRuleDefinition,
                FIELD(1, m_ruleId),
                FIELD(2, m_activation).of(AbstractLiveOpActivationControlDefinitionInheritance),
                FIELD(4, m_liveOpDefinition))

MIRROWEN_UNION(AbstractLiveOpPresentationRuleDefinitionInheritance,
               {&AbstractLiveOpPresentationRuleDefinition::Record, 0},
               {&LiveOpPresentationRuleDefinition::Record, 1})

MIRROWEN_FIELDS(AbstractLiveOpActivationControlDefinition)

MIRROWEN_FIELDS(ConditionalLiveOpActivationControlDefinition,
                FIELD(1, m_conditions).of(DataConditionInheritance))

MIRROWEN_UNION(AbstractLiveOpActivationControlDefinitionInheritance,
               {&AbstractLiveOpActivationControlDefinition::Record, 0},
               {&ConditionalLiveOpActivationControlDefinition::Record, 1})

}  // namespace mirrowen
