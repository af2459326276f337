/*
 * Provides plain value types for points, rectangles, insets and colors, and the rounding that
 * leads from float to integer coordinates. A default-constructed value is zero throughout.
 * Operators work component by component and return new values, leaving their operands alone. Since
 * == is exact, floats that come out of calculations are better compared one by one with
 * approximately().
 */
#pragma once

#include <cstdint>

namespace engine {

struct Vector2 {
  float x = 0, y = 0;
  friend bool operator==(const Vector2&, const Vector2&) = default;
  friend Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
  friend Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
  friend Vector2 operator*(Vector2 a, float f) { return {a.x * f, a.y * f}; }
};

struct Vector3 {
  float x = 0, y = 0, z = 0;
  friend bool operator==(const Vector3&, const Vector3&) = default;
  friend Vector3 operator+(Vector3 a, Vector3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
  friend Vector3 operator-(Vector3 a, Vector3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
  friend Vector3 operator*(Vector3 a, float f) { return {a.x * f, a.y * f, a.z * f}; }
};

struct Vector4 {
  float x = 0, y = 0, z = 0, w = 0;
  friend bool operator==(const Vector4&, const Vector4&) = default;
};

// The default is all zero, which is not the identity rotation: that needs a w of 1.
struct Quaternion {
  float x = 0, y = 0, z = 0, w = 0;
  friend bool operator==(const Quaternion&, const Quaternion&) = default;
};

struct Vector2Int {
  int32_t x = 0, y = 0;
  friend bool operator==(const Vector2Int&, const Vector2Int&) = default;
  // The sums and differences must fit an int32_t, as signed overflow is undefined.
  friend Vector2Int operator+(Vector2Int a, Vector2Int b) { return {a.x + b.x, a.y + b.y}; }
  friend Vector2Int operator-(Vector2Int a, Vector2Int b) { return {a.x - b.x, a.y - b.y}; }
};

struct Vector3Int {
  int32_t x = 0, y = 0, z = 0;
  friend bool operator==(const Vector3Int&, const Vector3Int&) = default;
};

struct Vector4Int {
  int32_t x = 0, y = 0, z = 0, w = 0;
  friend bool operator==(const Vector4Int&, const Vector4Int&) = default;
};

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
  friend bool operator==(const Rect&, const Rect&) = default;
  float right() const { return x + width; }
  float bottom() const { return y + height; }
  // The left and top edges belong to the rectangle, the right and bottom ones don't, so of two
  // that touch only one contains a point on their common edge. With x = 0 and width = 10, 0 is
  // inside and 10 outside. A width or height of 0 contains nothing.
  bool contains(Vector2 p) const { return p.x >= x && p.y >= y && p.x < right() && p.y < bottom(); }
};

struct RectInt {
  int32_t x = 0, y = 0, width = 0, height = 0;
  friend bool operator==(const RectInt&, const RectInt&) = default;
};

// Pixels kept free at each edge of the screen.
struct Insets {
  int32_t left = 0, right = 0, top = 0, bottom = 0;
  friend bool operator==(const Insets&, const Insets&) = default;
};

// Components from 0 to 1, not multiplied by alpha.
struct Color {
  float r = 0, g = 0, b = 0, a = 0;
  friend bool operator==(const Color&, const Color&) = default;
  // Alpha is multiplied like the rest, so four ones leave a color as it is, and the default turns
  // any ordinary one into transparent black.
  friend Color operator*(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
};

// The nearest integer, the even one of two, kept within what an int32_t holds. Not a number gives 0.
int32_t roundToInt(double value);
// Each component is rounded on its own: (2.5, 3.5) gives (2, 4).
inline Vector2Int roundToInt(Vector2 v) { return {roundToInt(v.x), roundToInt(v.y)}; }
inline Vector3Int roundToInt(Vector3 v) { return {roundToInt(v.x), roundToInt(v.y), roundToInt(v.z)}; }
// Without z, and with one of 0.
inline Vector2Int roundToInt2(Vector3 v) { return {roundToInt(v.x), roundToInt(v.y)}; }
inline Vector3Int roundToInt3(Vector2 v) { return {roundToInt(v.x), roundToInt(v.y), 0}; }

// Equal but for what is lost in calculations: a millionth of the larger one.
bool approximately(float a, float b);

}  // namespace engine
