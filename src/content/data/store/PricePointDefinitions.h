#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


// DRAFT
class AbstractStorePricePointDefinition : public VeskTableItem {
  MIRROWEN_RECORD(AbstractStorePricePointDefinition, VeskTableItem)
};

// DRAFT
class StorePricePointDefinition : public AbstractStorePricePointDefinition {
  MIRROWEN_RECORD(StorePricePointDefinition, AbstractStorePricePointDefinition)
};

extern const IVeskUnion AbstractStorePricePointDefinitionInheritance;

}  // namespace mirrowen
