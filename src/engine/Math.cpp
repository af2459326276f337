#include "engine/Math.h"

#include <cmath>

namespace engine {

int32_t roundToInt(double value) {
  if (std::isnan(value)) return 0;
  return int32_t(std::nearbyint(std::fmin(std::fmax(value, INT32_MIN), INT32_MAX)));
}

}  // namespace engine
