#include "engine/canvas/Panel.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/canvas/Theme.h"

namespace engine {

COMPONENT_TYPE(Panel, Graphic, (m_style))

void drawPanel(Painter& painter, const PanelStyle& style, Rect where, Color tint, float sunk) {
  const float way = style.edgeHeight * sunk;
  Rect box{where.x, where.y + way, where.width, where.height - way};
  if (style.shadow.a > 0) {
    painter.shadow({box.x, box.y + style.shadowDrop * (1 - sunk), box.width, box.height},
                   style.radius,
                   style.shadowBlur,
                   style.shadow * tint);
  }
  if (style.edgeHeight > 0) {
    painter.fill(box, style.edge * tint, style.radius);
    box.height -= style.edgeHeight - way;
  }
  float radius = std::min({style.radius, box.width / 2, box.height / 2});
  if (style.borderWidth > 0) {
    const float width = style.borderWidth;
    // Under an opaque face a filled box costs less than a frame, and leaves no gap.
    if (style.top.a * style.bottom.a * tint.a < 1) {
      painter.outline(box, style.border * tint, radius, width);
    } else {
      painter.fill(box, style.border * tint, radius);
    }
    box = {box.x + width, box.y + width, box.width - 2 * width, box.height - 2 * width};
    radius = std::max(radius - width, 0.f);
  }
  painter.fill(box, {style.top * tint, style.bottom * tint}, radius);
}

void Panel::draw(Painter& painter, Vector2 size) {
  drawPanel(painter, Theme::current().panel(m_style), {0, 0, size.x, size.y}, m_color, m_sunk);
}

}  // namespace engine
