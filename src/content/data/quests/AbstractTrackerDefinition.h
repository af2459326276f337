#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


class AbstractTrackerDefinition : public VeskItem {
 public:
  int32_t m_scoreAwarded = 1;
  MIRROWEN_RECORD(AbstractTrackerDefinition, VeskItem)
};

extern const IVeskUnion AbstractTrackerDefinitionInheritance;

}  // namespace mirrowen
