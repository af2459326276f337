/*
 * Paints a box as layers from back to front: shadow, rim, edge, border, face and lights. drawPanel
 * keeps the remaining rectangle and its corner radius in two variables, which the layers with a
 * width or height of their own reduce for what follows, so their order matters. drawLight gets the
 * final face and places its highlights relative to that. The tint multiplies the colour of each
 * layer.
 */
#include "engine/canvas/Panel.h"

#include <algorithm>
#include <cmath>

#include "engine/ComponentType.h"
#include "engine/canvas/Theme.h"

namespace engine {

COMPONENT_TYPE(Panel, Graphic, (m_style))

static void drawLight(Painter& painter, const PanelStyle& style, const Rect& face, float radius, Color tint) {
  if (style.gloss.a > 0) {
    painter.fill({face.x + 10, face.y + 8, face.width - 20, 0.41f * face.height},
                 style.gloss * tint,
                 std::max(radius - 10, 0.f));
  }
  if (style.glint.a > 0) {
    // Small boxes have a small one, and round ones no dot beside it.
    const bool large = face.height > 108, round = face.width <= 120;
    const float scale = large ? 1 : 0.66f, width = 40 * scale, height = 11 * scale;
    const float x = face.right() - (large ? 30 : round ? 17 : 24) - width;
    // Sharper corners have room for it above the end of a long title.
    const float y = face.y + (large ? (radius < 40 ? 10 : 17) : round ? 6 : 14);
    painter.fill({x, y, width, height}, style.glint * tint, height / 2);
    if (!round) {
      // The dot stands left of the bar: at full scale it begins 19 before it and is 11 wide, which
      // leaves a gap of 8.
      painter.fill({x - 19 * scale, y, height, height}, style.glint * tint, height / 2);
    }
  }
  // The strip is 40 narrower than the face, so the limit keeps it longer than 20.
  if (style.shine.a > 0 && face.width > 60) {
    painter.fill({face.x + 17, face.y + 6, face.width - 40, 9}, style.shine * tint, 4.5f);
  }
}

void drawPanel(Painter& painter, const PanelStyle& style, Rect where, Color tint, float sunk) {
  if (style.shadow.a > 0) {
    // The deeper the box is pressed, the nearer its shadow comes; at 1 it lies straight beneath.
    painter.shadow({where.x, where.y + style.shadowDrop * (1 - sunk), where.width, where.height},
                   style.radius,
                   style.shadowBlur,
                   style.shadow * tint);
  }
  float radius = std::min({style.radius, where.width / 2, where.height / 2});
  // Changes both variables in place. The radius loses the same width as the sides, which keeps the
  // corners of neighbouring layers concentric.
  const auto shrink = [&](float width) {
    where = {where.x + width, where.y + width, where.width - 2 * width, where.height - 2 * width};
    radius = std::max(radius - width, 0.f);
  };
  if (style.rimWidth > 0) {
    painter.fill(where, style.rim * tint, radius);
    shrink(style.rimWidth);
  }
  if (style.edgeHeight != 0) {
    // A pressed box keeps a part of its edge.
    const float height = std::abs(style.edgeHeight), way = style.edgeHeight * sunk * 0.67f;
    if (way > 0) where = {where.x, where.y + way, where.width, where.height - way};
    painter.fill(where, style.edge * tint, radius);
    if (style.edgeHeight < 0) where.y += height;
    where.height -= height - std::max(way, 0.f);
  }
  // The edge has taken height away, so the radius may be too large for the rest.
  radius = std::min({radius, where.width / 2, where.height / 2});
  if (style.borderWidth > 0) {
    const Paint border(style.border * tint, style.borderBottom * tint);
    // Under an opaque face a filled box costs less than a frame, and leaves no gap.
    if (style.top.a * style.bottom.a * tint.a < 1) {
      painter.outline(where, border, radius, style.borderWidth);
    } else {
      painter.fill(where, border, radius);
    }
    shrink(style.borderWidth);
  }
  painter.fill(where, {style.top * tint, style.bottom * tint}, radius);
  drawLight(painter, style, where, radius, tint);
}

void Panel::draw(Painter& painter, Vector2 size) {
  drawPanel(painter, Theme::current().panel(m_style), {0, 0, size.x, size.y}, m_color, m_sunk);
}

}  // namespace engine
