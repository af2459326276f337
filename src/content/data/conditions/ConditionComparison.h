#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


enum class ConditionComparison : int32_t {
  AfterTimeSpan = 0,
  BeforeTimeSpan = 1,
};

}  // namespace mirrowen
