#pragma once

#include "content/framework/VeskIdentifiedVariable.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractVariableModifier;

// DRAFT
class AbstractVariableModifier : public VeskItem {
  MIRROWEN_RECORD(AbstractVariableModifier, VeskItem)
};

class IdentifiedVariableModifiersList : public VeskItem {
 public:
  VeskIdentifiedVariable<float> m_variableIdentifier;
  Ref<AbstractVariableModifier> m_modifiers;
  MIRROWEN_RECORD(IdentifiedVariableModifiersList, VeskItem)
};

extern const IVeskUnion AbstractVariableModifierInheritance;

}  // namespace mirrowen
