/*
 * Moves a scroll view by a fixed step in each update while the last point given to Hover lay in
 * this object's rectangle. That answer stays until the next Hover call or until the component is
 * disabled.
 */
#include "ui/widgets/HoverScrollDetector.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/ScrollView.h"

namespace mirrowen {

COMPONENT_TYPE(HoverScrollDetector, Component, (Enabled, m_scroller, m_speed, m_scrollDirection))

void HoverScrollDetector::Hover(Vector2 screenPoint) { m_isOver = needRect(object()).contains(screenPoint); }

void HoverScrollDetector::update() {
  if (!Enabled || !m_isOver || !m_scroller) return;
  Vector2 at = m_scroller->normalizedPosition();
  const bool isForward = m_scrollDirection == Direction::UP || m_scrollDirection == Direction::RIGHT;
  const bool isVertical = m_scrollDirection == Direction::UP || m_scrollDirection == Direction::DOWN;
  float& place = isVertical ? at.y : at.x;
  // The position stays within 0 and 1: from 0.995 a step of 0.01 ends at 1.
  place = std::clamp(place + (isForward ? m_speed : -m_speed), 0.f, 1.f);
  m_scroller->setNormalizedPosition(at);
}

}  // namespace mirrowen
