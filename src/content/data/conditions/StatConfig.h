#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


// DRAFT
class StatConfig : public VeskItem {
  MIRROWEN_RECORD(StatConfig, VeskItem)
};

}  // namespace mirrowen
