/*
 * Moves one value of its object in a repeating pattern, by the world's unscaled clock. update()
 * turns the time into a way and show() applies it; m_shown remembers the offset applied last,
 * which onDisabled() takes back with show(0).
 */
#include "engine/animation/Sway.h"

#include <cmath>
#include <numbers>

#include "engine/World.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/RectTransform.h"

namespace engine {

COMPONENT_TYPE(Sway, Component, (m_value, m_by, m_form, m_seconds, m_delay))

void Sway::onEnabled() {
  const Quaternion& turned = object().place.rotation;
  // For a turn about z alone, z and w are the sine and cosine of half the angle: at 90 degrees
  // atan2 gives 45, doubled to 90.
  m_restAngle = 2 * std::atan2(turned.z, turned.w) * 180 / std::numbers::pi_v<float>;
  if (const CanvasGroup* group = object().find<CanvasGroup>()) m_restAlpha = group->m_alpha;
  update();
}

void Sway::onDisabled() { show(0); }

void Sway::update() {
  // What can't be tapped now doesn't ask for it.
  if (const Button* button = object().find<Button>(); button && !button->m_interactable) return show(0);
  const double turns = (world().time.calmNow() - m_delay) / std::max(m_seconds, 0.01f);
  // floor() keeps this between 0 and 1 even before the delay is over: -0.25 turns become 0.75.
  const auto way = float(turns - std::floor(turns)), angle = 2 * std::numbers::pi_v<float> * way;
  switch (m_form) {
    case SwayForm::Swell:
      return show((1 - std::cos(angle)) / 2);
    case SwayForm::Swing:
      return show(std::sin(angle));
    case SwayForm::Round:
      return show(way);
  }
}

void Sway::show(float way) {
  // Position and scale get only the difference, so moves made by others last: from 2 to 5 adds 3.
  // Angle and alpha are set anew from their rest.
  const Vector3 now = m_by * way, step = now - m_shown;
  m_shown = now;
  switch (m_value) {
    case AnimatedValue::Position:
      if (RectTransform* rect = rectOf(object())) {
        rect->m_anchoredPosition = rect->m_anchoredPosition + Vector2{step.x, step.y};
      } else {
        object().place.position = object().place.position + step;
      }
      break;
    case AnimatedValue::Scale:
      object().place.scale = object().place.scale + step;
      break;
    case AnimatedValue::Angle:
      object().place.rotation = turnedBy(m_restAngle + now.x);
      break;
    case AnimatedValue::Alpha:
      if (CanvasGroup* group = object().find<CanvasGroup>()) group->m_alpha = m_restAlpha + now.x;
      break;
  }
}

}  // namespace engine
