#pragma once

#include <algorithm>
#include <cstdint>

#include "engine/draw/Affine.h"

namespace engine {

// An area with smooth edges: what fills, outlines, rings, lines and rounded masks are made of. It knows for
// each pixel how far the edge is, so it looks the same at every size and angle.
class Shape {
 public:
  // A rectangle with rounded corners; with a `stroke` only its border, drawn inside the edge.
  static Shape rounded(const Affine& placement, Rect where, float radius, float stroke = 0);
  // A part of a ring with round ends. Angles in turns, clockwise from the top; the radius reaches the ring's
  // middle.
  static Shape arc(
      const Affine& placement, Vector2 center, float radius, float stroke, float from, float turns);
  // A slice of a disc that has no outer edge.
  static Shape pie(const Affine& placement, Vector2 center, float from, float turns);
  // All to the right of `x`, where it begins to fade in over the width.
  static Shape fadeIn(const Affine& placement, float x, float width);

  // The pixels that it can touch.
  RectInt bounds() const;
  // True when all of `area` lies inside, or outside. Neither promises to notice every such area.
  bool covers(RectInt area) const;
  bool misses(RectInt area) const;
  // How much of each pixel of a row is covered. The pixels in the stretch that it returns are covered wholly,
  // and `to` is not written there. It goes from one multiple of four to another: colours are patterns of
  // four.
  struct Solid {
    int from = 0, to = 0;
  };
  [[nodiscard]] Solid cover(int x, int y, int count, uint8_t* to) const;
  // Between its corners, the rows of what stands upright are all alike.
  bool isLikeRowAbove(int y) const {
    const float middle = float(y) + m_toShape.ty;
    return m_isOnPixels && std::abs(middle) + 0.5f <= m_halfHeight - std::max(m_radius, m_stroke);
  }

  friend bool operator==(const Shape&, const Shape&) = default;

 private:
  enum class Kind : uint32_t { Rounded, Arc, Pie, FadeIn };

  void place(const Affine& placement, Vector2 center, float turned = 0);
  float distance(Vector2 p) const;
  float distanceOf(RectInt area) const;
  // What a border leaves free.
  Shape hollow() const;
  Solid coverFilled(int x, int y, int count, uint8_t* to) const;
  Solid coverOnPixels(int x, int y, int count, uint8_t* to) const;

  Kind m_kind = Kind::Rounded;
  // Upright, with all edges on whole pixels.
  uint32_t m_isOnPixels = 0;
  // From pixels to the shape's own axes, its centre at zero, lengths still in pixels.
  Affine m_toShape;
  // What fades in does so over its stroke.
  float m_halfWidth = 0, m_halfHeight = 0, m_radius = 0, m_stroke = 0;
  // Half the angle of an arc or pie.
  float m_sine = 0, m_cosine = 0;
};

}  // namespace engine
