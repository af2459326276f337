/*
 * Turns the part of a motion's time that has passed into the part of its way. Each family has one
 * curve for the gentle start; eased() gets the other two forms by turning that curve around, so
 * the order of `curves` has to match that of Ease.
 */
#include "engine/Easing.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <numbers>

namespace engine {

namespace {

constexpr float pi = std::numbers::pi_v<float>;

float sine(float t) { return 1 - std::cos(t * pi / 2); }
float quad(float t) { return t * t; }
float cubic(float t) { return t * t * t; }
float quart(float t) { return t * t * t * t; }
// Without the case for 0 the motion would start at 2^-10, about 0.001.
float expo(float t) { return t == 0 ? 0 : std::pow(2.f, 10 * (t - 1)); }
float circ(float t) { return 1 - std::sqrt(1 - t * t); }
float back(float t) { return t * t * (2.70158f * t - 1.70158f); }
float elastic(float t) {
  return t == 0 || t == 1 ? t : -std::pow(2.f, 10 * (t - 1)) * std::sin((t - 1.075f) * 2 * pi / 0.3f);
}
float bounce(float t) {
  // Four hops, each a parabola that starts and ends on the ground; told from the last to the first.
  const float x = 1 - t, k = 7.5625f;
  const float middle = x < 1 / 2.75f      ? 0
                       : x < 2 / 2.75f    ? 1.5f / 2.75f
                       : x < 2.5f / 2.75f ? 2.25f / 2.75f
                                          : 2.625f / 2.75f;
  const float height = x < 1 / 2.75f ? 0 : x < 2 / 2.75f ? 0.75f : x < 2.5f / 2.75f ? 0.9375f : 0.984375f;
  return 1 - (k * (x - middle) * (x - middle) + height);
}

using Curve = float (*)(float);
constexpr Curve curves[] = {sine, quad, cubic, quart, expo, circ, back, elastic, bounce};

}  // namespace

float eased(Ease ease, float t) {
  t = std::clamp(t, 0.f, 1.f);
  // Each curve takes three values in a row: OutQuad is 5, so its index is 4, which gives curve 1,
  // quad, and form 1, Out. Linear gives -1 and returns `t`.
  const int index = int(ease) - int(Ease::InSine);
  if (index < 0 || index >= int(std::size(curves)) * 3) return t;
  const Curve curve = curves[index / 3];
  switch (index % 3) {
    case 0:
      return curve(t);
    case 1:
      return 1 - curve(1 - t);
    default:
      // InOutQuad at 0.75 gives 1 - 0.5 * 0.5 / 2 = 0.875.
      return t < 0.5f ? curve(2 * t) / 2 : 1 - curve(2 - 2 * t) / 2;
  }
}

}  // namespace engine
