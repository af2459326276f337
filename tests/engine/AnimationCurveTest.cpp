#include <gtest/gtest.h>

#include <limits>

#include "engine/AnimationCurve.h"

namespace engine {

TEST(AnimationCurve, RunsThroughItsKeysAsTheirTangentsSay) {
  EXPECT_EQ(AnimationCurve().evaluate(1), 0);
  // Given out of order; a straight line, then a hold, then level on both ends.
  const float hold = std::numeric_limits<float>::infinity();
  const AnimationCurve curve({{4, 8, 0, 0}, {0, 0, 0, 2}, {2, 4, 2, hold}, {6, 10, 0, 0}});
  const std::pair<float, float> points[] = {
      {-1, 0}, {0, 0}, {0.5f, 1}, {1, 2}, {3.9f, 4}, {4, 8}, {5, 9}, {7, 10}};
  for (const auto& [time, value] : points) EXPECT_NEAR(curve.evaluate(time), value, 1e-4) << time;
  EXPECT_LT(curve.evaluate(4.2f), 8.1f);  // leaves slowly
}

}  // namespace engine
