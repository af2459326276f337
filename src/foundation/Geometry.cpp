/*
 * Measures distances between points, lines and rectangles, and tells whether two rectangles
 * overlap.
 */
#include "foundation/Geometry.h"

#include <algorithm>
#include <cmath>

namespace mirrowen {

float Distance::PointToLine(Vector2 a, Vector2 b, Vector2 point) {
  const Vector2 way = b - a;
  // The cross product over the length of a to b, for a line without ends: from (0,0) to (4,0), the
  // point (1,3) gives 12 / 4 = 3. With a equal to b it is 0 / 0.
  return std::abs(way.y * point.x - way.x * point.y + b.x * a.y - b.y * a.x) / std::hypot(way.x, way.y);
}

float Distance::PointToRectangle(const Rect& rectangle, Vector2 point) {
  const float beside = std::max({rectangle.x - point.x, 0.0f, point.x - rectangle.right()});
  const float above = std::max({rectangle.y - point.y, 0.0f, point.y - rectangle.bottom()});
  return std::hypot(beside, above);
}

int32_t Distance::RectangleToRectangle(const RectInt& a, const RectInt& b) {
  const auto gap = [](int32_t from, int32_t length, int32_t otherFrom, int32_t otherLength) {
    const double centers = std::abs(from + length / 2.0 - (otherFrom + otherLength / 2.0));
    // Spans 0 to 2 and 5 to 8 give 5.5 - 2.5 = 3; touching gives 0, overlap less.
    return int32_t(std::floor(centers - (double(length) + otherLength) / 2));
  };
  const int32_t beside = gap(a.x, a.width, b.x, b.width), above = gap(a.y, a.height, b.y, b.height);
  return beside < 1 || above < 1 ? std::max(beside, above) : std::min(beside, above);
}

bool Overlaps(const RectInt& a, const RectInt& b) {
  const auto overlap = [](int64_t from, int64_t length, int64_t otherFrom, int64_t otherLength) {
    // Sorted for negative lengths, in 64 bits against overflow.
    const auto [low, high] = std::minmax({from, from + length});
    const auto [otherLow, otherHigh] = std::minmax({otherFrom, otherFrom + otherLength});
    return low < otherHigh && otherLow < high;
  };
  return overlap(a.x, a.width, b.x, b.width) && overlap(a.y, a.height, b.y, b.height);
}

}  // namespace mirrowen
