/*
 * Builds closed rings of points from polygons, smooth curves and ovals, then tells where such a
 * ring lies and how much of each pixel it covers. Bends become short straight lines on the way in,
 * so the later steps deal with straight sides alone. Sides sorts the tiles of a row by the lines
 * through them and the winding at their centres. For the exact cover, Changes gathers differences
 * between neighbouring pixels from the sides and sums them along the rows at the end.
 */
#include "engine/draw/Path.h"

#include <algorithm>
#include <numbers>
#include <numeric>

namespace engine {

namespace {

float lengthOf(Vector2 v) { return std::sqrt(v.x * v.x + v.y * v.y); }

// How many straight lines stand in for something bent that is `size` pixels large.
int partsFor(float size) { return std::clamp(int(1.5f * std::sqrt(size)) + 2, 3, 64); }

}  // namespace

Path Path::polygon(const Affine& placement, std::span<const Vector2> points, float radius) {
  Path path;
  const size_t count = points.size();
  const float scale = placement.scaling();
  for (size_t i = 0; i < count; ++i) {
    const Vector2 tip = points[i];
    if (radius <= 0) {
      path.m_points.push_back(placement.apply(tip));
      continue;
    }
    // Finds where the side towards a neighbour meets the bend. Stopping at half the side keeps
    // neighbouring bends apart: with radius 10 on a side of 12, each takes 6. The lower limit
    // avoids dividing by zero when two points coincide.
    const auto before = [&](Vector2 neighbour) {
      const Vector2 way = neighbour - tip;
      const float length = std::max(lengthOf(way), 1e-6f);
      return tip + way * (std::min(radius, length / 2) / length);
    };
    const Vector2 from = before(points[(i + count - 1) % count]), to = before(points[(i + 1) % count]);
    const int parts = partsFor(lengthOf(to - from) * scale);
    // A quadratic Bézier with the tip as control point. Both ends are included, so the straight
    // rest of a side arises between this corner's last point and the next one's first.
    for (int part = 0; part <= parts; ++part) {
      const float t = float(part) / float(parts), s = 1 - t;
      path.m_points.push_back(placement.apply(from * (s * s) + tip * (2 * s * t) + to * (t * t)));
    }
  }
  return path;
}

Path Path::curve(const Affine& placement, std::span<const Vector2> points) {
  Path path;
  const size_t count = points.size();
  const auto at = [&](size_t i) { return placement.apply(points[i % count]); };
  for (size_t i = 0; i < count; ++i) {
    const Vector2 from = at(i), to = at(i + 1);
    // A closed Catmull-Rom spline as cubic Bézier pieces: the tangent at a point follows its two
    // neighbours, so the pieces join without a kink.
    path.bend(from, from + (to - at(i + count - 1)) * (1.f / 6), to - (at(i + 2) - from) * (1.f / 6), to);
  }
  return path;
}

void Path::bend(Vector2 from, Vector2 a, Vector2 b, Vector2 to) {
  const int parts = partsFor(lengthOf(to - from));
  // Leaves out t = 1, as the next piece starts at that very point.
  for (int part = 0; part < parts; ++part) {
    const float t = float(part) / float(parts), s = 1 - t;
    m_points.push_back(from * (s * s * s) + a * (3 * s * s * t) + b * (3 * s * t * t) + to * (t * t * t));
  }
}

Path Path::oval(const Affine& placement, Rect where) {
  Path path;
  const Vector2 radii{where.width / 2, where.height / 2};
  const Vector2 center{where.x + radii.x, where.y + radii.y};
  // A multiple of four puts points on the outermost spots of both axes. A radius of 100 pixels
  // gives 4 * 17 = 68 lines.
  const int parts = 4 * partsFor(std::max(radii.x, radii.y) * placement.scaling());
  for (int part = 0; part < parts; ++part) {
    const float angle = 2 * std::numbers::pi_v<float> * float(part) / float(parts);
    path.m_points.push_back(
        placement.apply(center + Vector2{radii.x * std::cos(angle), radii.y * std::sin(angle)}));
  }
  return path;
}

RectInt Path::bounds() const {
  if (m_points.size() < 3) return {};
  Vector2 low{1e6f, 1e6f}, high{-1e6f, -1e6f};
  for (const Vector2 p : m_points) {
    low = {std::min(low.x, p.x), std::min(low.y, p.y)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y)};
  }
  // Keeps far-off values within the range of int. Rounding outwards, x from 2.3 to 5.1 gives left
  // 2 and width 4.
  const auto pixel = [](float v) { return int(std::clamp(v, -1e6f, 1e6f)); };
  const int left = pixel(std::floor(low.x)), top = pixel(std::floor(low.y));
  return {left, top, pixel(std::ceil(high.x)) - left, pixel(std::ceil(high.y)) - top};
}

// A row is worked out anew when tile.y changes, so tiles with the same y must share one height.
// tile.x must lie between m_left and the path's right bound, or the column falls outside the
// lists.
Path::Side Path::Sides::of(const RectInt& tile) {
  if (tile.y != m_top) findRow(tile.y, tile.height);
  const auto column = size_t((tile.x - m_left) / m_width);
  if (m_isCrossed[column]) return Side::Across;
  return m_turns[column] == 0 ? Side::Outside : Side::Inside;
}

void Path::Sides::findRow(int top, int height) {
  m_top = top;
  const RectInt bounds = m_path->bounds();
  const int count = (bounds.x + bounds.width - m_left) / m_width + 1;
  m_isCrossed.assign(size_t(count), false);
  m_turns.assign(size_t(count), 0);
  const auto upper = float(top), lower = float(top + height), middle = (upper + lower) / 2;
  // In tiles.
  const auto across = [this](float x) { return (x - float(m_left)) / float(m_width); };
  const auto within = [count](float column) { return int(std::clamp(column, 0.f, float(count))); };
  Vector2 a = m_path->points().back();
  for (const Vector2 b : m_path->points()) {
    const auto at = [&](float y) {
      return across(a.y == b.y ? a.x : a.x + (y - a.y) * (b.x - a.x) / (b.y - a.y));
    };
    const auto [high, low] = std::minmax(a.y, b.y);
    if (high < lower && low > upper) {
      // Clips the side to this row, so that a long slanted one marks just the tiles it passes
      // here. A level side takes its whole width.
      const float from = high == low ? across(a.x) : at(std::max(high, upper)),
                  to = high == low ? across(b.x) : at(std::min(low, lower));
      // From 1.2 to 2.7 this marks tiles 1 and 2, as the end int(3.7) = 3 is exclusive.
      for (int i = within(std::min(from, to)), end = within(std::max(from, to) + 1); i < end; ++i)
        m_isCrossed[size_t(i)] = true;
      // With <= a point exactly on the middle line belongs to one fixed half, so two sides that
      // pass through it there count once.
      if ((a.y <= middle) != (b.y <= middle)) {
        // The first tile whose centre lies right of the crossing: 1.2 gives tile 1, 1.7 gives tile
        // 2.
        const int first = within(at(middle) + 0.5f);
        if (first < count) m_turns[size_t(first)] += a.y < b.y ? 1 : -1;
      }
    }
    a = b;
  }
  // Turns the steps into winding numbers at the tile centres. Where no side crosses a tile, its
  // centre speaks for the whole of it.
  std::partial_sum(m_turns.begin(), m_turns.end(), m_turns.begin());
}

namespace {

// Sums up, for one row of pixels after the other, how the sides of a path change the cover from each pixel to
// the next.
class Changes {
 public:
  // The two spare columns take what addToRow writes when a side lies at the right border itself.
  Changes(int width, int height)
      : m_width(float(width)),
        m_height(float(height)),
        m_stride(width + 2),
        m_changes(size_t(m_stride) * size_t(height)) {}

  // A side, measured from the area's corner.
  void add(Vector2 a, Vector2 b) {
    if (a.y == b.y || (a.y <= 0 && b.y <= 0) || (a.y >= m_height && b.y >= m_height)) return;
    if (a.x >= m_width && b.x >= m_width) return;
    const float way = a.y < b.y ? 1 : -1;
    // Sides run downwards from here on; `way` keeps the direction, so that opposite ones cancel in
    // the sums.
    if (way < 0) std::swap(a, b);
    const float slope = (b.x - a.x) / (b.y - a.y);
    if (a.y < 0) a = {a.x - a.y * slope, 0};
    if (b.y > m_height) b = {a.x + (m_height - a.y) * slope, m_height};
    // What lies left of the area covers its whole rows, and what lies right of it none.
    split(a, b, 0, slope, [&](Vector2 from, Vector2 to) {
      // After the split a part lies on one side of the border, which its mean x tells. The left
      // part moves onto the border as an upright side and keeps its height.
      if (from.x + to.x <= 0) return addInside({0, from.y}, {0, to.y}, 0, way);
      split(from, to, m_width, slope, [&](Vector2 c, Vector2 d) {
        if (c.x + d.x < 2 * m_width) addInside(c, d, slope, way);
      });
    });
  }

  // Of all rows, several at once: each sum has to wait for the one before it.
  void rows(uint8_t* to, int stride) {
    constexpr int together = 8;
    const int width = m_stride - 2, height = int(m_height);
    for (int y = 0; y < height; y += together) {
      float* const first = &m_changes[size_t(y) * size_t(m_stride)];
      const int count = std::min(together, height - y);
      if (count == together) {
        float sums[together] = {};
        for (int x = 0; x < width; ++x) {
          for (int i = 0; i < together; ++i) first[i * m_stride + x] = sums[i] += first[i * m_stride + x];
        }
      } else {
        for (int i = 0; i < count; ++i) {
          for (int x = 1; x < width; ++x) first[i * m_stride + x] += first[i * m_stride + x - 1];
        }
      }
      for (int i = 0; i < count; ++i) {
        // Both directions of turning give cover, and turning twice stays at full: a sum of -2
        // becomes 255, one of 0.5 becomes 128.
        for (int x = 0; x < width; ++x)
          to[(y + i) * stride + x] = uint8_t(std::min(std::abs(first[i * m_stride + x]), 1.f) * 255 + 0.5f);
      }
    }
  }

 private:
  template <class Work>
  static void split(Vector2 a, Vector2 b, float x, float slope, Work work) {
    if ((a.x < x) == (b.x < x) || slope == 0) return work(a, b);
    const Vector2 middle{x, std::clamp(a.y + (x - a.x) / slope, a.y, b.y)};
    work(a, middle);
    work(middle, b);
  }

  void addInside(Vector2 a, Vector2 b, float slope, float way) {
    float x = std::clamp(a.x, 0.f, m_width);
    for (int y = int(a.y); float(y) < b.y; ++y) {
      const float height = std::min(float(y + 1), b.y) - std::max(float(y), a.y);
      if (height <= 0) continue;
      // Clamped, as rounding could otherwise carry x out of the row bit by bit.
      const float next = std::clamp(x + slope * height, 0.f, m_width);
      addToRow(&m_changes[size_t(y) * size_t(m_stride)], std::min(x, next), std::max(x, next), height * way);
      x = next;
    }
  }

  // The part of a side within a row: right of it, `height` of the row is covered.
  static void addToRow(float* row, float left, float right, float height) {
    const int first = int(left), last = int(std::ceil(right));
    if (last <= first + 1) {
      // The line's mean distance from the pixel's left border is the uncovered share. From 2.25 to
      // 2.75 over a whole row, pixel 2 gets 0.5 and pixel 3 the other 0.5.
      const float beside = (left + right) / 2 - float(first);
      row[first] += height * (1 - beside);
      row[first + 1] += height * beside;
      return;
    }
    // It crosses several pixels, and covers of each what lies under the line.
    const float steep = height / (right - left);
    float before = 0;
    for (int x = first; x < last; ++x) {
      // From 0.5 to 2.5 with height 1, the three pixels are covered by 0.0625, 0.5 and 0.9375, and
      // the column after them gets the missing 0.0625.
      const float from = std::max(left, float(x)) - left, to = std::min(right, float(x + 1)) - left;
      const float covered = steep * ((to * to - from * from) / 2 + to * std::max(float(x + 1) - right, 0.f));
      row[x] += covered - before;
      before = covered;
    }
    row[last] += height - before;
  }

  float m_width, m_height;
  int m_stride;
  std::vector<float> m_changes;
};

}  // namespace

// The path needs at least one point, and `to` needs room for area.height rows. What the bytes held
// before is overwritten.
void Path::cover(const RectInt& area, uint8_t* to, int stride) const {
  Changes changes(area.width, area.height);
  const Vector2 corner{float(area.x), float(area.y)};
  Vector2 a = m_points.back() - corner;
  for (const Vector2 point : m_points) {
    const Vector2 b = point - corner;
    changes.add(a, b);
    a = b;
  }
  changes.rows(to, stride);
}

}  // namespace engine
