#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


// DRAFT
class StorePresentationRuleTrigger : public VeskItem {
  MIRROWEN_RECORD(StorePresentationRuleTrigger, VeskItem)
};

// DRAFT
class AbstractStorePresentationRuleDefinition : public VeskTableItem {
  MIRROWEN_RECORD(AbstractStorePresentationRuleDefinition, VeskTableItem)
};

extern const IVeskUnion AbstractStorePresentationRuleDefinitionInheritance;

extern const IVeskUnion StorePresentationRuleTriggerInheritance;

}  // namespace mirrowen
