#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


// DRAFT nested in BlockerComponent
class BlockerComponent {
 public:
  class Definition : public VeskItem {
   public:
    std::vector<int32_t> m_blockedComponents;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

}  // namespace mirrowen
