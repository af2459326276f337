/*
 * Paints the board from back to front: shadow, lower edge, rim, inner ground, then a rounded tile
 * for each cell. Later fills cover earlier ones, so the order of the calls matters.
 */
#include "board/screen/GridGround.h"

#include "engine/ComponentType.h"
#include "engine/draw/Painter.h"

namespace mirrowen {

COMPONENT_TYPE(GridGround, Graphic, (m_size))

static constexpr Color color(uint32_t rgb, float alpha = 1) {
  return {float(rgb >> 16) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, alpha};
}

static Rect grown(Vector2 size, float by) { return {-by, -by, size.x + 2 * by, size.y + 2 * by}; }

void GridGround::draw(Painter& painter, Vector2 size) {
  constexpr float rim = 16, gap = 2, cellRadius = 22, rimRadius = 42;
  Rect lowerEdge = grown(size, rim);
  lowerEdge.y += 10;
  painter.shadow(lowerEdge, rimRadius, 30, color(0x123A44, 0.35f));
  painter.fill(lowerEdge, color(0xD9B98A), rimRadius);
  painter.fill(grown(size, rim), {color(0xFFFFFF), color(0xFFF3DF)}, rimRadius);
  // 42 - 16 = 26 keeps the inner corners parallel to the outer ones.
  painter.fill(grown(size, 0), {color(0xDDBF8F), color(0xEBD3AB)}, rimRadius - rim);

  const Vector2 cell{size.x / float(m_size.x), size.y / float(m_size.y)};
  for (int32_t y = 0; y < m_size.y; ++y) {
    for (int32_t x = 0; x < m_size.x; ++x) {
      // 2 less on each side leaves 4 of the ground between neighbours.
      painter.fill({float(x) * cell.x + gap, float(y) * cell.y + gap, cell.x - 2 * gap, cell.y - 2 * gap},
                   color((x + y) % 2 ? 0xFBE9CB : 0xFFF5E3),
                   cellRadius);
    }
  }
}

}  // namespace mirrowen
