/*
 * Lifts an object by changing the sorting and touch values of its canvas, adding a canvas when it
 * has none. Create finds or adds the overlay, Activate remembers the old values and sets the new
 * ones, and Deactivate restores them or removes the added canvas.
 */
#include "ui/highlight/HighlightCanvasOverlay.h"

#include "engine/ComponentType.h"
#include "engine/canvas/Canvas.h"
#include "foundation/PooledInstance.h"

namespace mirrowen {

COMPONENT_TYPE(HighlightCanvasSettings, Component, (Interactable, SortOrder))

HighlightCanvasOverlay& HighlightCanvasOverlay::Create(SceneObject& object, bool interactable) {
  auto* overlay = object.find<HighlightCanvasOverlay>();
  if (!overlay) overlay = &object.add<HighlightCanvasOverlay>();
  overlay->m_interactable = interactable;
  return *overlay;
}

void HighlightCanvasOverlay::Activate() {
  // Only the first activation remembers the old values. A second one would otherwise store the
  // lifted values as the ones to return to.
  if (!m_activated) {
    m_activated = true;
    m_canvas = object().find<Canvas>();
    m_createdCanvas = !m_canvas;
    if (!m_canvas) m_canvas = &object().add<Canvas>();
    m_defaultOverrideSorting = m_canvas->m_overrideSorting;
    m_defaultSortingOrder = m_canvas->m_sortingOrder;
    m_defaultTouchable = m_canvas->m_touchable;
    if (auto* pooled = object().findAbove<PooledInstance>()) {
      pooled->onReturnToPool.add(*this, [this](PooledInstance&) { Deactivate(); });
    }
  }
  static const HighlightCanvasSettings defaults;
  const auto* settings = object().find<HighlightCanvasSettings>();
  if (!settings) settings = &defaults;
  m_canvas->m_overrideSorting = settings->Interactable;
  m_canvas->m_sortingOrder = settings->SortOrder;
  m_canvas->m_touchable = m_interactable;
}

void HighlightCanvasOverlay::Deactivate() {
  // Deactivation can come from the highlight, the pool and the component's own end. Only the first
  // after an activation has an effect.
  if (!std::exchange(m_activated, false)) return;
  stopListening();
  if (!m_canvas) return;
  if (m_createdCanvas) {
    m_canvas->destroy();
  } else {
    m_canvas->m_overrideSorting = m_defaultOverrideSorting;
    m_canvas->m_sortingOrder = m_defaultSortingOrder;
    m_canvas->m_touchable = m_defaultTouchable;
  }
}

}  // namespace mirrowen
