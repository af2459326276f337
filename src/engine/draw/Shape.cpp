/*
 * Works out how much of each pixel a shape covers, from the distance between the pixel's centre
 * and the shape's edge. The makers store a transform from pixels to axes centred on the shape,
 * keeping lengths in pixels, so one formula serves all sizes and angles. A row goes through cover,
 * which handles fades itself and leaves the rest to coverFilled, with a shorter way for edges on
 * whole pixels. A border is the filled shape less its hollow. The tests for whole areas use the
 * same distances and may answer false when unsure.
 */
#include "engine/draw/Shape.h"

#include <algorithm>
#include <cstring>
#include <numbers>

namespace engine {

void Shape::place(const Affine& placement, Vector2 center, float turned) {
  const float scale = placement.scaling();
  // Read from the right: out of pixels into the caller's units, centre to zero, back to pixel
  // lengths, then the shape's own turn undone.
  m_toShape = Affine::turn(-turned) * Affine::scale(scale, scale) * Affine::move(-center.x, -center.y) *
              placement.inverse();
}

Shape Shape::rounded(const Affine& placement, Rect where, float radius, float stroke) {
  Shape shape;
  const float scale = placement.scaling();
  if (placement.upright()) {
    // Edges on whole pixels are crisp, and neighbours meet without a gap.
    const Vector2 from = placement.apply({where.x, where.y}),
                  to = placement.apply({where.right(), where.bottom()});
    // Edges at 10.4 and 20.6 become 10 and 21, giving a centre of 15.5 and a half width of 5.5.
    // Only a move is left as transform, which coverOnPixels relies on.
    const float left = std::round(from.x), top = std::round(from.y);
    const float right = std::round(to.x), bottom = std::round(to.y);
    shape.m_toShape = Affine::move(-(left + right) / 2, -(top + bottom) / 2);
    shape.m_halfWidth = (right - left) / 2;
    shape.m_halfHeight = (bottom - top) / 2;
    // Rounded like the edges, so the inner edge lies on whole pixels too, but never thinner than
    // one pixel.
    if (stroke > 0) shape.m_stroke = std::max(std::round(stroke * scale), 1.f);
    shape.m_isOnPixels = true;
  } else {
    shape.place(placement, {where.x + where.width / 2, where.y + where.height / 2});
    shape.m_halfWidth = where.width * scale / 2;
    shape.m_halfHeight = where.height * scale / 2;
    shape.m_stroke = stroke * scale;
  }
  // A corner can take up at most half the shorter side. The inner max keeps the upper limit from
  // falling below zero, which std::clamp does not allow.
  shape.m_radius =
      std::clamp(radius * scale, 0.f, std::max(std::min(shape.m_halfWidth, shape.m_halfHeight), 0.f));
  return shape;
}

Shape Shape::arc(
    const Affine& placement, Vector2 center, float radius, float stroke, float from, float turns) {
  // Shares the pie's axes and angles; only kind, radius and stroke are added.
  Shape shape = pie(placement, center, from, turns);
  shape.m_kind = Kind::Arc;
  shape.m_radius = radius * placement.scaling();
  shape.m_stroke = stroke * placement.scaling();
  return shape;
}

Shape Shape::pie(const Affine& placement, Vector2 center, float from, float turns) {
  Shape shape;
  shape.m_kind = Kind::Pie;
  turns = std::clamp(turns, 0.f, 1.f);
  const float pi = std::numbers::pi_v<float>;
  // Turned so that the slice's middle points up, which lets distance fold left onto right. A
  // quarter from the top is turned by 45 degrees and has a half angle of 45 degrees.
  shape.place(placement, center, 2 * pi * (from + turns / 2));
  // The sine of a rounded pi is not quite zero, so a full turn gets an exact one.
  shape.m_sine = turns == 1 ? 0 : std::sin(pi * turns);
  shape.m_cosine = std::cos(pi * turns);
  return shape;
}

Shape Shape::fadeIn(const Affine& placement, float x, float width) {
  Shape shape;
  shape.m_kind = Kind::FadeIn;
  shape.place(placement, {x, 0});
  shape.m_stroke = width * placement.scaling();
  return shape;
}

RectInt Shape::bounds() const {
  // These have no outer edge, so the answer is a square reaching 2^20 pixels each way from zero.
  if (m_kind == Kind::Pie || m_kind == Kind::FadeIn) return {-(1 << 20), -(1 << 20), 1 << 21, 1 << 21};
  // An arc is measured as if it were the whole ring, which may be more than it touches.
  const float w = m_kind == Kind::Arc ? m_radius + m_stroke / 2 : m_halfWidth;
  const float h = m_kind == Kind::Arc ? w : m_halfHeight;
  const Affine back = m_toShape.inverse();
  const float x = std::abs(back.a) * w + std::abs(back.c) * h,
              y = std::abs(back.b) * w + std::abs(back.d) * h;
  // The edge is a pixel wide; one on whole pixels ends there.
  const float margin = m_toShape.upright() ? 0 : 0.5f;
  // Limited first, because turning a float beyond the range of int into one is undefined.
  const auto pixel = [](float v) { return int(std::clamp(v, -1e6f, 1e6f)); };
  const int left = pixel(std::floor(back.tx - x - margin)), top = pixel(std::floor(back.ty - y - margin));
  return {
      left, top, pixel(std::ceil(back.tx + x + margin)) - left, pixel(std::ceil(back.ty + y + margin)) - top};
}

bool Shape::covers(RectInt area) const {
  if ((m_kind == Kind::Rounded && m_stroke == 0) || m_kind == Kind::FadeIn) {
    const float right = float(area.x + area.width), bottom = float(area.y + area.height);
    for (const Vector2 corner : {Vector2{float(area.x), float(area.y)},
                                 Vector2{right, float(area.y)},
                                 Vector2{float(area.x), bottom},
                                 Vector2{right, bottom}}) {
      // Neither of these shapes has a dent, so if all four corners are inside, everything between
      // them is. The small allowance takes up rounding for corners right on the edge.
      if (distance(m_toShape.apply(corner)) > 0.001f) return false;
    }
    return true;
  }
  return m_kind == Kind::Pie && distanceOf(area) < 0;
}

bool Shape::misses(RectInt area) const {
  if (m_stroke == 0) return distanceOf(area) > 0;
  // Inside a border nothing is drawn, so an area that fits in the hollow is missed.
  return m_kind == Kind::Rounded && hollow().covers(area);
}

Shape Shape::hollow() const {
  Shape hollow = *this;
  hollow.m_stroke = 0;
  // Half sizes may fall to zero or below when the stroke is thick; cover checks for that before
  // using the hollow.
  hollow.m_halfWidth -= m_stroke;
  hollow.m_halfHeight -= m_stroke;
  hollow.m_radius = std::max(m_radius - m_stroke, 0.f);
  return hollow;
}

// Above zero when the area lies wholly outside, below zero when it lies wholly inside.
float Shape::distanceOf(RectInt area) const {
  const float w = float(area.width) / 2, h = float(area.height) / 2;
  const float middle = distance(m_toShape.apply({float(area.x) + w, float(area.y) + h}));
  // Distance changes by at most the length moved, so half the diagonal bounds it for the whole
  // area, and half a pixel is added for the soft edge. A 6 by 8 area reaches 5.5: a middle at -7
  // gives -1.5, wholly inside, while one at 4 gives 0, undecided.
  const float reach = std::sqrt(w * w + h * h) + 0.5f;
  return std::copysign(std::max(std::abs(middle) - reach, 0.f), middle);
}

// Below zero inside.
float Shape::distance(Vector2 p) const {
  const float x = std::abs(p.x);
  switch (m_kind) {
    case Kind::Rounded: {
      // Measured from the rectangle in which the corner circles have their centres. If either is
      // not positive, a straight side is nearest. With half sizes 10 and 6 and radius 2, the point
      // (11, 8) gives 3 and 4, so 5 - 2 = 3.
      const float dx = x - m_halfWidth + m_radius, dy = std::abs(p.y) - m_halfHeight + m_radius;
      if (dx <= 0 || dy <= 0) return std::max(dx, dy) - m_radius;
      return std::sqrt(dx * dx + dy * dy) - m_radius;
    }
    case Kind::Arc: {
      // The arc is symmetrical around the way up.
      const bool beside = m_cosine * x > m_sine * -p.y;
      const float ex = x - m_sine * m_radius, ey = -p.y - m_cosine * m_radius;
      const float middle =
          beside ? std::sqrt(ex * ex + ey * ey) : std::abs(std::sqrt(x * x + p.y * p.y) - m_radius);
      return middle - m_stroke / 2;
    }
    case Kind::Pie: {
      // Behind the centre the edge's nearest point is the centre itself.
      const bool behind = m_sine * x - m_cosine * p.y < 0;
      // A full disc has no edge. Without this, the formula below would give zero straight down
      // from the centre and leave a half-covered seam.
      if (m_cosine == -1) return -1;
      // The cosine is positive for less than half a disc, where behind means outside, and negative
      // for more, where it means inside.
      if (behind) return std::copysign(std::sqrt(x * x + p.y * p.y), m_cosine);
      return m_cosine * x + m_sine * p.y;
    }
    case Kind::FadeIn:
      return m_stroke - p.x;
  }
  return 0;
}

namespace {

// The edge is a ramp one pixel wide: half a pixel inside gives 255, the edge itself 128, half a
// pixel outside 0.
uint8_t covered(float distance) { return uint8_t(std::clamp(0.5f - distance, 0.f, 1.f) * 255 + 0.5f); }

// All from one pixel to another is covered. Colours are patterns of four.
Shape::Solid solidFrom(int from, int end, uint8_t* to) {
  // Rounds inwards to multiples of four. From 5 to 14, pixels 5 to 7 and 12 to 13 are written and
  // 8 to 12 is returned; from 5 to 7 no group fits, so all are written.
  const int first = (from + 3) & ~3, last = end & ~3;
  if (first >= last) {
    std::memset(to + from, 255, size_t(end - from));
    return {};
  }
  std::memset(to + from, 255, size_t(first - from));
  std::memset(to + last, 255, size_t(end - last));
  return {first, last};
}

}  // namespace

// With edges on whole pixels: only the corners are soft.
Shape::Solid Shape::coverOnPixels(int x, int y, int count, uint8_t* to) const {
  const float px = float(x) + 0.5f + m_toShape.tx, py = float(y) + 0.5f + m_toShape.ty;
  // Above zero only in rows that cross the round corners.
  const float dy = std::abs(py) - m_halfHeight + m_radius;
  if (std::abs(py) > m_halfHeight) {
    std::memset(to, 0, size_t(count));
    return {};
  }
  const int left = int(-m_halfWidth - m_toShape.tx) - x, right = int(m_halfWidth - m_toShape.tx) - x;
  // So many pixels before the round edge are clear.
  const float outer = m_radius + 0.5f;
  // Pixels beyond a circle half a pixel larger than the corner have no cover, so their distance
  // need not be worked out. With radius 8 and dy 7.5 the root is 4, and 3.5 is cut to 3 pixels on
  // each side.
  const int clear = dy > 0 ? int(std::max(m_radius - 0.5f - std::sqrt(outer * outer - dy * dy), 0.f)) : 0;
  int from = std::clamp(left + clear, 0, count), end = std::clamp(right - clear, from, count);
  std::memset(to, 0, size_t(from));
  std::memset(to + end, 0, size_t(count - end));
  if (dy > 0) {
    const auto at = [&](int i) { return covered(distance({px + float(i), py})); };
    // Goes inwards from each end only until the first full pixel, since all between two full ones
    // is full.
    for (uint8_t cover; from < end && (cover = at(from)) != 255; ++from) to[from] = cover;
    for (uint8_t cover; end > from && (cover = at(end - 1)) != 255; --end) to[end - 1] = cover;
  }
  return solidFrom(from, end, to);
}

Shape::Solid Shape::coverFilled(int x, int y, int count, uint8_t* to) const {
  if (m_isOnPixels) return coverOnPixels(x, y, count, to);
  const Vector2 p = m_toShape.apply({float(x) + 0.5f, float(y) + 0.5f});
  const auto at = [&](int i) {
    return distance({p.x + float(i) * m_toShape.a, p.y + float(i) * m_toShape.b});
  };
  // No pixel comes nearer to the edge than one step a pixel, so where it is far whole stretches are alike.
  const auto stretch = [](float d) { return int(std::min(std::abs(d) - 0.5f, 1e6f)) + 1; };

  int from = 0;
  while (from < count) {
    const float d = at(from);
    const uint8_t cover = covered(d);
    // Nothing bulges into a rounded rectangle: between its first and its last full pixel all are full.
    if (cover == 255 && m_kind == Kind::Rounded) break;
    // A distance of 5.2 fills five pixels at once: the fifth is still at least 1.2 from the edge,
    // so it has the same cover.
    const int end = std::abs(d) > 1 ? std::min(from + stretch(d), count) : from + 1;
    std::memset(to + from, cover, size_t(end - from));
    from = end;
  }
  if (m_kind != Kind::Rounded) return {};
  // The same from the right end. If no pixel was full, `from` has already reached `count` and
  // nothing is left to do.
  while (count > from) {
    const float d = at(count - 1);
    const uint8_t cover = covered(d);
    if (cover == 255) break;
    const int start = d > 1 ? std::max(count - stretch(d), from) : count - 1;
    std::memset(to + start, cover, size_t(count - start));
    count = start;
  }
  return solidFrom(from, count, to);
}

Shape::Solid Shape::cover(int x, int y, int count, uint8_t* to) const {
  if (m_kind == Kind::FadeIn) {
    // Cover grows evenly along the shape's own x, so a row needs one start and one step. Over 51
    // pixels it gains 5 a pixel when upright.
    const float full = 255 / m_stroke, step = full * m_toShape.a,
                first = full * m_toShape.apply({float(x) + 0.5f, float(y) + 0.5f}).x;
    for (int i = 0; i < count; ++i) to[i] = uint8_t(std::clamp(first + float(i) * step, 0.f, 255.f) + 0.5f);
    return {};
  }
  const Solid solid = coverFilled(x, y, count, to);
  if (m_kind != Kind::Rounded || m_stroke <= 0) return solid;
  const Shape hollow = this->hollow();
  // The stroke meets in the middle, so the border is the filled shape.
  if (hollow.m_halfWidth <= 0 || hollow.m_halfHeight <= 0) return solid;
  // coverFilled leaves its solid stretch unwritten, but the subtraction below reads every pixel,
  // so it is filled in here and for the hole.
  std::memset(to + solid.from, 255, size_t(solid.to - solid.from));
  uint8_t inner[256];
  for (int done = 0; done < count; done += 256) {
    const int part = std::min(count - done, 256);
    const Solid hole = hollow.coverFilled(x + done, y, part, inner);
    std::memset(inner + hole.from, 255, size_t(hole.to - hole.from));
    for (int i = 0; i < part; ++i) to[done + i] = uint8_t(std::max(int(to[done + i]) - int(inner[i]), 0));
  }
  return {};
}

}  // namespace engine
