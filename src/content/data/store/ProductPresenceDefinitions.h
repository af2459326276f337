/*
 * Declares the base type for the presence definitions that a bank product lists.
 */
#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


// DRAFT
class AbstractProductPresenceDefinition : public VeskItem {
  MIRROWEN_RECORD(AbstractProductPresenceDefinition, VeskItem)
};

extern const IVeskUnion AbstractProductPresenceDefinitionInheritance;

}  // namespace mirrowen
