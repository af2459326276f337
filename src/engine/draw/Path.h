#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/draw/Affine.h"

namespace engine {

// An area of any form, closed by straight lines between its points, which lie on the surface that is drawn
// on. Bent sides are made of many short ones. Where it crosses itself it stays filled.
class Path {
 public:
  // Each corner is cut off `radius` before its tip, at most half a side, and bent round.
  static Path polygon(const Affine& placement, std::span<const Vector2> points, float radius);
  // Goes smoothly through every point.
  static Path curve(const Affine& placement, std::span<const Vector2> points);
  static Path oval(const Affine& placement, Rect where);

  const std::vector<Vector2>& points() const { return m_points; }
  // The pixels that it can touch.
  RectInt bounds() const;

  enum class Side { Outside, Inside, Across };
  // Tells where tiles lie, which are asked for row by row. One that is called Across may still lie outside.
  class Sides {
   public:
    // All tiles of a row lie `width` apart from `left` on.
    Sides(const Path& path, int left, int width) : m_path(&path), m_left(left), m_width(width) {}
    Side of(const RectInt& tile);

   private:
    void findRow(int top, int height);

    const Path* m_path;
    int m_left, m_width;
    int m_top = INT32_MIN;
    // For each tile whether a line goes through it, and how many more than for the one before it go round it.
    std::vector<bool> m_isCrossed;
    std::vector<int> m_turns;
  };

  // How much of each pixel of an area is covered, its rows `stride` bytes apart.
  void cover(const RectInt& area, uint8_t* to, int stride) const;

 private:
  void bend(Vector2 from, Vector2 a, Vector2 b, Vector2 to);

  std::vector<Vector2> m_points;
};

}  // namespace engine
