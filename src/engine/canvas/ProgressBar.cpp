/*
 * Draws a track and over it a filling for the value, either as two arcs or as two panels in the
 * theme's styles. A ring width above 0 selects the arcs, which use only the styles' face colours.
 */
#include "engine/canvas/ProgressBar.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/canvas/Panel.h"
#include "engine/canvas/Theme.h"

namespace engine {

COMPONENT_TYPE(ProgressBar, Graphic, (m_value, m_trackStyle, m_fillStyle, m_inset, m_ringWidth))

void ProgressBar::draw(Painter& painter, Vector2 size) {
  const PanelStyle& track = Theme::current().panel(m_trackStyle);
  const PanelStyle& fill = Theme::current().panel(m_fillStyle);
  const float value = std::clamp(m_value, 0.f, 1.f);
  if (m_ringWidth > 0) {
    const Vector2 center{size.x / 2, size.y / 2};
    // The radius runs along the middle of the stroke: a box of 100 with a ring of 10 gives 45, so
    // the stroke reaches from 40 to 50.
    const float radius = (std::min(size.x, size.y) - m_ringWidth) / 2;
    painter.arc(center, radius, m_ringWidth, 0, 1, {track.top * m_color, track.bottom * m_color});
    painter.arc(
        center, radius, m_ringWidth - 2 * m_inset, 0, value, {fill.top * m_color, fill.bottom * m_color});
    return;
  }
  drawPanel(painter, track, {0, 0, size.x, size.y}, m_color);
  if (value <= 0) return;
  const Rect room{m_inset, m_inset, size.x - 2 * m_inset, size.y - 2 * m_inset};
  // The round end keeps its form; a filling too short for it is cut by the track's own end.
  const float shortest = std::min(2 * fill.radius, room.height), width = room.width * value;
  painter.clip(room, fill.radius);
  // In a room 200 wide and 20 high with a radius of 10, a value of 0.05 gives a width of 10. The
  // panel is drawn 20 wide but starts 10 further left, so its right end still stands at 10.
  drawPanel(painter,
            fill,
            {room.x + std::min(width - shortest, 0.f), room.y, std::max(width, shortest), room.height},
            m_color);
  painter.unclip();
}

}  // namespace engine
