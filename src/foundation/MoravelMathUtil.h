#pragma once

#include <cstdint>
#include <vector>

#include "foundation/Engine.h"

namespace mirrowen {

class MoravelMathUtil {
 public:
  // Random shares that add up to `sum`; none for a number below 1.
  static std::vector<float> GetRandomNumbersForSum(Random& random, float sum, int32_t number);
};

}  // namespace mirrowen
