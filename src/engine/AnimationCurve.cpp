/*
 * Evaluates a curve through keys sorted by time. A binary search finds the two keys around the
 * asked time, halving finds the Bezier parameter for that time, and the same parameter then gives
 * the value.
 */
#include "engine/AnimationCurve.h"

#include <algorithm>
#include <cmath>

namespace engine {

AnimationCurve::AnimationCurve(std::vector<Key> keys) : m_keys(std::move(keys)) {
  std::ranges::stable_sort(m_keys, [](const Key& a, const Key& b) { return a.time < b.time; });
}

// A Bezier curve from 0 to 1 with these two coordinates in between.
static float bezier(float p1, float p2, float s) {
  const float r = 1 - s;
  return 3 * r * r * s * p1 + 3 * r * s * s * p2 + s * s * s;
}

float AnimationCurve::evaluate(float time) const {
  if (m_keys.empty()) return 0;
  // Finds the first key later than `time`, so `span` below is above 0. Of several keys at one time
  // the last counts, which makes a jump.
  const auto next = std::upper_bound(
      m_keys.begin(), m_keys.end(), time, [](float t, const Key& key) { return t < key.time; });
  if (next == m_keys.begin()) return m_keys.front().value;
  if (next == m_keys.end()) return m_keys.back().value;
  const Key& from = *(next - 1);
  const Key& to = *next;
  if (std::isinf(from.outTangent) || std::isinf(to.inTangent)) return from.value;

  const float span = to.time - from.time;
  const float reachOut = from.outWeight > 0 ? std::min(from.outWeight, 1.0f) : 1 / 3.0f;
  const float reachIn = to.inWeight > 0 ? std::min(to.inWeight, 1.0f) : 1 / 3.0f;
  // Where on the Bezier curve that time lies: its time only ever grows.
  const float wanted = (time - from.time) / span;
  float low = 0, high = 1;
  // 24 halvings narrow the parameter to about 6e-8, near the precision of a float. With both
  // reaches at a third, it simply equals `wanted`.
  for (int i = 0; i < 24; ++i) {
    const float middle = (low + high) / 2;
    (bezier(reachOut, 1 - reachIn, middle) < wanted ? low : high) = middle;
  }
  const float s = (low + high) / 2, r = 1 - s;
  const float a = from.value + from.outTangent * reachOut * span;
  const float b = to.value - to.inTangent * reachIn * span;
  return r * r * r * from.value + 3 * r * r * s * a + 3 * r * s * s * b + s * s * s * to.value;
}

}  // namespace engine
