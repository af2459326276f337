/*
 * Declares content records for presentation rules, in two small hierarchies: the rules and the
 * controls that activate them. A concrete rule joins a rule id, one activation control and one
 * event definition, and the conditional control carries a list of conditions.
 */
#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

// Named ahead because the rule holds a Ref to it before its definition further down.
class AbstractLiveOpActivationControlDefinition;
class DataCondition;
class LiveOpEventDefinition;

// Rules that tie an event to the conditions under which it is presented. They are kept for the content tools;
// the game itself reads none of them.
class LiveOpPresentationRuleId : public VeskTableItem {
  MIRROWEN_RECORD(LiveOpPresentationRuleId, VeskTableItem)
};

class AbstractLiveOpPresentationRuleDefinition : public VeskTableItem {
  MIRROWEN_RECORD(AbstractLiveOpPresentationRuleDefinition, VeskTableItem)

 protected:
  // Protected, so ordinary callers construct a derived rule and not this base.
  AbstractLiveOpPresentationRuleDefinition() = default;
};

class LiveOpPresentationRuleDefinition : public AbstractLiveOpPresentationRuleDefinition {
 public:
  VeskItemReference<LiveOpPresentationRuleId> m_ruleId;
  // Typed as the abstract base, so another kind of control can be added without changing the rule.
  Ref<AbstractLiveOpActivationControlDefinition> m_activation;
  VeskItemReference<LiveOpEventDefinition> m_liveOpDefinition;
  MIRROWEN_RECORD(LiveOpPresentationRuleDefinition, AbstractLiveOpPresentationRuleDefinition)
};

class AbstractLiveOpActivationControlDefinition : public VeskItem {
  MIRROWEN_RECORD(AbstractLiveOpActivationControlDefinition, VeskItem)

 protected:
  AbstractLiveOpActivationControlDefinition() = default;
};

class ConditionalLiveOpActivationControlDefinition : public AbstractLiveOpActivationControlDefinition {
 public:
  std::vector<Ref<DataCondition>> m_conditions;
  MIRROWEN_RECORD(ConditionalLiveOpActivationControlDefinition, AbstractLiveOpActivationControlDefinition)
};

extern const IVeskUnion AbstractLiveOpPresentationRuleDefinitionInheritance;
extern const IVeskUnion AbstractLiveOpActivationControlDefinitionInheritance;

}  // namespace mirrowen
