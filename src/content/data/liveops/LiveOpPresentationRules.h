#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class DataCondition;
class LiveOpEventDefinition;

class AbstractLiveOpActivationControlDefinition;
class LiveOpPresentationRuleId;

// DRAFT
class AbstractLiveOpActivationControlDefinition : public VeskItem {
  MIRROWEN_RECORD(AbstractLiveOpActivationControlDefinition, VeskItem)
};

// DRAFT
class LiveOpPresentationRuleId : public VeskTableItem {
  MIRROWEN_RECORD(LiveOpPresentationRuleId, VeskTableItem)
};

// DRAFT
class AbstractLiveOpPresentationRuleDefinition : public VeskItem {
  MIRROWEN_RECORD(AbstractLiveOpPresentationRuleDefinition, VeskItem)
};

class LiveOpPresentationRuleDefinition : public AbstractLiveOpPresentationRuleDefinition {
 public:
  VeskItemReference<LiveOpPresentationRuleId> m_ruleId;
  Ref<AbstractLiveOpActivationControlDefinition> m_activation;
  VeskItemReference<LiveOpEventDefinition> m_liveOpDefinition;
  MIRROWEN_RECORD(LiveOpPresentationRuleDefinition, AbstractLiveOpPresentationRuleDefinition)
};

class ConditionalLiveOpActivationControlDefinition : public AbstractLiveOpActivationControlDefinition {
 public:
  std::vector<Ref<DataCondition>> m_conditions;
  MIRROWEN_RECORD(ConditionalLiveOpActivationControlDefinition, AbstractLiveOpActivationControlDefinition)
};

extern const IVeskUnion AbstractLiveOpActivationControlDefinitionInheritance;

extern const IVeskUnion AbstractLiveOpPresentationRuleDefinitionInheritance;

}  // namespace mirrowen
