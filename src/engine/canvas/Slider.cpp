/*
 * Turns a finger's place across the slider's rectangle into a value from m_min to m_max, which
 * update() hands to handle and bar as a part from 0 to 1.
 */
#include "engine/canvas/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/ComponentType.h"
#include "engine/SceneObject.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/ProgressBar.h"
#include "engine/canvas/RectTransform.h"

namespace engine {

COMPONENT_TYPE(Slider, Component, (m_value, m_min, m_max, m_wholeNumbers, m_interactable, m_handle, m_bar))

void Slider::setSilently(float value) {
  // std::clamp needs its bounds in order: with m_max below m_min, the value becomes m_min.
  m_value = std::clamp(m_wholeNumbers ? std::round(value) : value, m_min, std::max(m_min, m_max));
}

void Slider::set(float value) {
  const float before = m_value;
  setSilently(value);
  // Compared after rounding and clamping, so a drag within one step raises nothing.
  if (m_value != before) changed.raise(m_value);
}

void Slider::follow(const Pointer& pointer) {
  if (!m_interactable || !isInteractable(object())) return;
  RectTransform& rect = needRect(object());
  const Rect own = rect.rect();
  if (own.width <= 0) return;
  set(m_min + (m_max - m_min) * std::clamp((rect.toLocal(pointer.position).x - own.x) / own.width, 0.f, 1.f));
}

void Slider::pointerDown(const Pointer& pointer) { follow(pointer); }
void Slider::drag(const Pointer& pointer) { follow(pointer); }

void Slider::update() {
  // An empty range gives 0 instead of dividing by zero.
  const float part = m_max > m_min ? (m_value - m_min) / (m_max - m_min) : 0;
  if (m_handle) m_handle->m_anchorMin.x = m_handle->m_anchorMax.x = part;
  if (m_bar) m_bar->m_value = part;
}

}  // namespace engine
