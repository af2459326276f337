/*
 * Rounds doubles into the range of int32_t and compares floats with a tolerance that grows with
 * them.
 */
#include "engine/Math.h"

#include <cmath>
#include <limits>

namespace engine {

int32_t roundToInt(double value) {
  if (std::isnan(value)) return 0;
  return int32_t(std::nearbyint(std::fmin(std::fmax(value, INT32_MIN), INT32_MAX)));
}

bool approximately(float a, float b) {
  const float tolerance = 0.000001f * std::fmax(std::fabs(a), std::fabs(b));
  // The lower limit lets 0 equal 0 despite the strict comparison.
  return std::fabs(b - a) < std::fmax(tolerance, 8 * std::numeric_limits<float>::denorm_min());
}

}  // namespace engine
