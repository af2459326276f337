#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {

class IVeskUnion;

// What a quest or a goal counts, and how much one of it is worth. GameplayTrackerDefinitions.h has all kinds.
class AbstractTrackerDefinition : public VeskItem {
 public:
  int32_t m_scoreAwarded = 1;
  MIRROWEN_RECORD(AbstractTrackerDefinition, VeskItem)

 protected:
  AbstractTrackerDefinition() = default;
};

extern const IVeskUnion AbstractTrackerDefinitionInheritance;

}  // namespace mirrowen
