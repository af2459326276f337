#pragma once

#include "engine/Math.h"
#include "foundation/Engine.h"

namespace mirrowen {

struct Distance {
  // To the whole line through `a` and `b`, which must differ.
  static float PointToLine(Vector2 a, Vector2 b, Vector2 point);
  // 0 inside and on the border.
  static float PointToRectangle(const Rect& rectangle, Vector2 point);
  // In whole cells: between rectangles that stand apart both ways the smaller gap, else the only one. Below 1
  // they touch or overlap.
  static int32_t RectangleToRectangle(const RectInt& a, const RectInt& b);
};

// Whether they have cells in common. A negative size counts from the other end.
bool Overlaps(const RectInt& a, const RectInt& b);

}  // namespace mirrowen
