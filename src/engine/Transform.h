#pragma once

#include "engine/Math.h"

namespace engine {

// Where something stands, relative to what it stands in: scaled first, then turned, then moved.
struct Transform {
  Vector3 position;
  Quaternion rotation{0, 0, 0, 1};
  Vector3 scale{1, 1, 1};

  Vector3 apply(Vector3 point) const;
  Vector3 undo(Vector3 point) const;

  // The placement, seen from outside `outer`, of what stands at `inner` in it. Slanted shapes, which come
  // from turning inside an uneven scale, are not kept.
  friend Transform operator*(const Transform& outer, const Transform& inner);
  // The placement inside this one of what stands at `outside` beside it.
  Transform toInner(const Transform& outside) const;
};

Quaternion operator*(Quaternion a, Quaternion b);
Vector3 rotate(Quaternion rotation, Vector3 v);
// Turned against the clock, seen from the front.
Quaternion turnedBy(float degrees);

}  // namespace engine
