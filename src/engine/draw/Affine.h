#pragma once

#include <cmath>

#include "engine/Math.h"

namespace engine {

// A placement in the plane: moved, turned, scaled, mirrored. Maps (x, y) to (a x + c y + tx, b x + d y + ty).
struct Affine {
  float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
  friend bool operator==(const Affine&, const Affine&) = default;

  static Affine move(float x, float y) { return {1, 0, 0, 1, x, y}; }
  static Affine scale(float x, float y) { return {x, 0, 0, y, 0, 0}; }
  static Affine turn(float radians) {
    const float s = std::sin(radians), c = std::cos(radians);
    return {c, s, -s, c, 0, 0};
  }

  Vector2 apply(Vector2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }

  // First `inner`, then `outer`.
  friend Affine operator*(const Affine& outer, const Affine& inner) {
    return {outer.a * inner.a + outer.c * inner.b,
            outer.b * inner.a + outer.d * inner.b,
            outer.a * inner.c + outer.c * inner.d,
            outer.b * inner.c + outer.d * inner.d,
            outer.a * inner.tx + outer.c * inner.ty + outer.tx,
            outer.b * inner.tx + outer.d * inner.ty + outer.ty};
  }

  // A placement that flattens the plane has no way back: it gives one that maps everything far away.
  Affine inverse() const {
    const float det = a * d - b * c;
    if (std::abs(det) < 1e-12f) return {0, 0, 0, 0, 1e9f, 1e9f};
    const float i = 1 / det;
    return {d * i, -b * i, -c * i, a * i, (c * ty - d * tx) * i, (b * tx - a * ty) * i};
  }

  // Neither turned nor mirrored.
  bool upright() const { return b == 0 && c == 0 && a > 0 && d > 0; }
  // How much longer a length gets, on average over all directions.
  float scaling() const { return std::sqrt(std::abs(a * d - b * c)); }
};

}  // namespace engine
