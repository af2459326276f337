/*
 * Draws shapes into the rectangle, at their own size or scaled evenly and centred.
 */
#include "engine/canvas/Drawing.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/canvas/Shapes.h"
#include "engine/draw/Painter.h"

namespace engine {

COMPONENT_TYPE(Drawing, Graphic, (m_shapes, m_madeFor))

void Drawing::draw(Painter& painter, Vector2 size) {
  if (!m_shapes) return;
  Affine place = painter.placement();
  if (m_madeFor.x > 0 && m_madeFor.y > 0) {
    // The smaller ratio lets all of it fit: 100 by 100 in an area of 300 by 200 doubles, with 50
    // free on either side.
    const float scale = std::min(size.x / m_madeFor.x, size.y / m_madeFor.y);
    const Vector2 free = size - m_madeFor * scale;
    place = place * Affine::move(free.x / 2, free.y / 2) * Affine::scale(scale, scale);
  }
  painter.setPlacement(place, painter.alpha() * m_color.a);
  m_shapes->draw(painter);
}

}  // namespace engine
