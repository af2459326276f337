/*
 * Draws a panel of the theme that reaches beyond the rectangle on each side, while its opacity
 * swings between about 0.6 and 1 every 1.6 seconds.
 */
#include "engine/canvas/Glow.h"

#include <cmath>
#include <numbers>

#include "engine/ComponentType.h"
#include "engine/World.h"
#include "engine/canvas/Panel.h"
#include "engine/canvas/Theme.h"

namespace engine {

COMPONENT_TYPE(Glow, Graphic, (m_on, m_style, m_width))

void Glow::draw(Painter& painter, Vector2 size) {
  if (!m_on) return;
  constexpr double seconds = 1.6;
  const double turns = world().time.calmNow() / seconds;
  // Only the fraction of a turn becomes a float, which would grow coarse as the clock runs on.
  const auto angle = float(2 * std::numbers::pi * (turns - std::floor(turns)));
  // In steps that nobody sees: every one has to be drawn.
  const float alpha = std::round((0.8f + 0.2f * std::cos(angle)) * 64) / 64;
  drawPanel(painter,
            Theme::current().panel(m_style),
            {-m_width, -m_width, size.x + 2 * m_width, size.y + 2 * m_width},
            m_color * Color{1, 1, 1, alpha});
}

}  // namespace engine
