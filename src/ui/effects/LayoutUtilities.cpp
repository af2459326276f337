/*
 * Small layout helpers that work on the rectangle or label of their own object. One moves it to
 * another parent at the start, two answer each change of size with a new scale or visibility, and
 * one copies text in every late update.
 */
#include "ui/effects/LayoutUtilities.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/RectTransform.h"

namespace mirrowen {

COMPONENT_TYPE(LayoutMoveAndReadjust,
               Component,
               (m_target, m_targetChildIndex, m_stretchUp, m_stretchRight, m_stretchDown, m_stretchLeft))
COMPONENT_TYPE(UILayoutScaler, Component, ())
COMPONENT_TYPE(LeastWidth, Component, (m_width))
COMPONENT_TYPE(TextFieldContentLink, Component, (m_textField, m_linkedTextFields))

void LayoutMoveAndReadjust::onStarted() {
  if (!m_target || object().parent() == m_target) return;
  RectTransform& rect = needRect(object());
  rect.settle();
  if (RectTransform* target = rectOf(*m_target)) target->settle();
  // Read before the move, while the offsets still refer to the old parent.
  const Vector2 oldMin = rect.offsetMin(), oldMax = rect.offsetMax();
  object().setParent(*m_target, KeepPlace::InWorld);
  if (m_targetChildIndex >= 0) object().setSiblingIndex(size_t(m_targetChildIndex));
  rect.place();
  const Vector2 min = rect.offsetMin(), max = rect.offsetMax();
  // Each edge is chosen by itself: a marked one takes its old offset, now measured from the new
  // parent, and the others stay where they were in the world. A right offset of -20 thus becomes
  // 20 units from the target's right edge.
  rect.setOffsets({m_stretchLeft ? oldMin.x : min.x, m_stretchDown ? oldMin.y : min.y},
                  {m_stretchRight ? oldMax.x : max.x, m_stretchUp ? oldMax.y : max.y});
}

void UILayoutScaler::onCreated() {
  UpdateReference();
  RectTransform& rect = needRect(object());
  rect.sizeChanged.add(*this, [this, &rect] {
    const Vector2 size = rect.size();
    const float x = size.x / m_referenceSize.x, y = size.y / m_referenceSize.y;
    // A reference size of 0 would give infinity or no number at all; the scale is then left alone.
    if (!std::isfinite(x) || !std::isfinite(y)) return;
    // Always worked out from the reference, so errors do not add up. A width of 300 against 200
    // gives 1.5 times the reference scale.
    object().place.scale = {x * m_referenceScale.x, y * m_referenceScale.y, m_referenceScale.z};
  });
}

void UILayoutScaler::UpdateReference() {
  m_referenceSize = needRect(object()).size();
  m_referenceScale = object().place.scale;
}

void LeastWidth::onCreated() {
  RectTransform& rect = needRect(object());
  auto& group = object().add<CanvasGroup>();
  // Only the alpha changes, so the object stays active and can reappear. With m_width 300, a width
  // of 299 hides it and 300 shows it.
  rect.sizeChanged.add(*this, [this, &rect, &group] { group.m_alpha = rect.size().x < m_width ? 0 : 1; });
}

void TextFieldContentLink::lateUpdate() {
  // Found once and then kept; the links are overwritten each time, whatever they held.
  if (!m_textField) m_textField = object().find<Label>();
  if (!m_textField) return;
  for (const Weak<Label>& label : m_linkedTextFields) {
    if (label) label->m_text = m_textField->m_text;
  }
}

}  // namespace mirrowen
