/*
 * Places things within each other by scale, rotation and position. `apply` leads a point from
 * inside to outside and `undo` takes the same steps backwards; the product and `toInner` are built
 * on these two and reverse each other as long as no scale is zero. Rotations must have length 1,
 * which nothing here restores.
 */
#include "engine/Transform.h"

#include <cmath>
#include <numbers>

namespace engine {

static Vector3 cross(Vector3 a, Vector3 b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

static Vector3 multiply(Vector3 a, Vector3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }

// What has no extent along an axis has no way back: it stays at zero there.
static Vector3 divide(Vector3 a, Vector3 b) {
  return {b.x ? a.x / b.x : 0, b.y ? a.y / b.y : 0, b.z ? a.z / b.z : 0};
}

// Flipping the axis is the inverse only at length 1.
static Quaternion inverse(Quaternion q) { return {-q.x, -q.y, -q.z, q.w}; }

// The product turns by `b` first, then by `a`.
Quaternion operator*(Quaternion a, Quaternion b) {
  return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y,
          a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
          a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w,
          a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

Vector3 rotate(Quaternion rotation, Vector3 v) {
  const Vector3 axis{rotation.x, rotation.y, rotation.z};
  const Vector3 twice = cross(axis, v) * 2;
  return v + twice * rotation.w + cross(axis, twice);
}

Quaternion turnedBy(float degrees) {
  // A quaternion holds half the angle, hence 360: 90 degrees give a quarter of pi.
  const float half = degrees * std::numbers::pi_v<float> / 360;
  return {0, 0, std::sin(half), std::cos(half)};
}

Vector3 Transform::apply(Vector3 point) const { return position + rotate(rotation, multiply(scale, point)); }

Vector3 Transform::undo(Vector3 point) const {
  return divide(rotate(inverse(rotation), point - position), scale);
}

Transform operator*(const Transform& outer, const Transform& inner) {
  return {outer.apply(inner.position), outer.rotation * inner.rotation, multiply(outer.scale, inner.scale)};
}

Transform Transform::toInner(const Transform& outside) const {
  return {undo(outside.position), inverse(rotation) * outside.rotation, divide(outside.scale, scale)};
}

}  // namespace engine
