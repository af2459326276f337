#pragma once

#include <cstdint>

namespace mirrowen {

// How a condition compares the current value with the one in content.
enum class ConditionComparison : int32_t {
  Equals = 0,
  NotEquals = 1,
  Higher = 2,
  HigherOrEqual = 3,
  Lower = 4,
  LowerOrEqual = 5,
};

}  // namespace mirrowen
