#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {

class DataCondition;

// When an element of a screen shows: while all of these hold.
class ConditionalComponentDataStructure : public VeskItem {
 public:
  std::vector<Ref<DataCondition>> m_Conditions;
  MIRROWEN_RECORD(ConditionalComponentDataStructure, VeskItem)
};

}  // namespace mirrowen
