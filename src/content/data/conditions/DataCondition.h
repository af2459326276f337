#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


// DRAFT
class DataCondition : public VeskItem {
  MIRROWEN_RECORD(DataCondition, VeskItem)
};

extern const IVeskUnion DataConditionInheritance;

}  // namespace mirrowen
