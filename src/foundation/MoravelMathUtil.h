#pragma once

#include <cstdint>
#include <vector>

namespace engine {
class Random;
}

namespace mirrowen {

class MoravelMathUtil {
 public:
  // Random shares that add up to `sum`; none for a number below 1.
  static std::vector<float> GetRandomNumbersForSum(engine::Random& random, float sum, int32_t number);
};

}  // namespace mirrowen
