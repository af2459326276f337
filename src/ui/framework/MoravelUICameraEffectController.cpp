/*
 * Switches the effect behind popups on and off and keeps it at the right depth among the layers.
 * Initialize starts watching the popup layers, whose callback runs UpdateState; that sets the
 * animator's value and, when it is on, calls place to move the effect. Sorting the layers calls
 * place too, since it hands out new sibling indices.
 */
#include "ui/framework/MoravelUICameraEffectController.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/Device.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Canvas.h"
#include "foundation/Injection.h"
#include "ui/framework/BaseLayerElement.h"
#include "ui/framework/MoravelUIController.h"
#include "ui/framework/PopupUILayer.h"
#include "ui/framework/UILayerDefinition.h"

namespace mirrowen {

COMPONENT_TYPE(MoravelUICameraEffectController, Component, (m_effectAnimator))

static constexpr int32_t neededMemoryMB = 2000;
// Among the layers: in front of the board, behind the counters.
static constexpr int32_t effectOrder = 750;

void MoravelUICameraEffectController::Initialize(MoravelUIController& controller) {
  const auto* device = Injection::Get<Device>();
  // No Device counts as too little memory; exactly 2000 is enough.
  m_postEffectSupported = device && device->systemMemoryMB >= neededMemoryMB;
  m_uiController = &controller;
  m_popupUiLayers = PopupUILayer::WatchAll(controller, *this, [this] { UpdateState(); });
}

void MoravelUICameraEffectController::UpdateState() {
  if (!m_postEffectSupported || !m_effectAnimator) return;
  const bool isActive = std::ranges::any_of(
      m_popupUiLayers, [](const auto& layer) { return layer && layer->hasFadingPopup(); });
  m_effectAnimator->setBool("Active", isActive);
  // When switched off, the effect is not moved here, so it fades out where it was seen.
  if (isActive) place();
}

bool MoravelUICameraEffectController::isSeen() const {
  if (!m_effectAnimator) return false;
  const AnimatorState* const state = m_effectAnimator->state();
  // The value flips at once while the animator's state follows later, so either of them is enough
  // to count as seen.
  return m_effectAnimator->getBool("Active") || (state && state->m_mark != "hidden");
}

void MoravelUICameraEffectController::place() {
  if (!m_effectAnimator || !m_uiController) return;
  const SceneObject* inFront = nullptr;
  bool isOverPopups = false;
  for (const BaseUILayer* layer : m_uiController->GetLayers()) {
    // The layers come from back to front, so this is the first above 750: with orders 700, 800 and
    // 1100 the effect goes between 700 and 800.
    if (!inFront && layer->definition().order > effectOrder) inFront = &layer->object();
    const auto* popups = dynamic_cast<const PopupUILayer*>(layer);
    if (!popups) continue;
    if (isOverPopups && popups->hasFadingPopup()) inFront = &layer->object();
    // Updated after the test above, so that a layer's own popups do not count as lying below it.
    isOverPopups |= popups->hasVisiblePopup();
  }
  SceneObject& effect = m_effectAnimator->object();
  SceneObject& canvas = m_uiController->rootCanvas().object();
  if (effect.parent() != &canvas) effect.setParent(canvas);
  // Moved to the end first: if it stood behind the target layer, taking it out would shift that
  // layer down by one, and the index read next would be one too high. Without a target it stays at
  // the end, in front of all.
  effect.setSiblingIndex(canvas.children().size());
  if (inFront) effect.setSiblingIndex(inFront->siblingIndex());
}

void MoravelUICameraEffectController::InstantHide() {
  if (!m_postEffectSupported || !m_effectAnimator || !m_effectAnimator->object().activeInHierarchy()) return;
  // A second call in a row returns above, so the remembered value is not overwritten while the
  // effect is hidden.
  m_wasActive = m_effectAnimator->getBool("Active");
  m_effectAnimator->object().setActive(false);
}

void MoravelUICameraEffectController::InstantShow() {
  if (!m_postEffectSupported || !m_effectAnimator || m_effectAnimator->object().activeInHierarchy()) return;
  m_effectAnimator->object().setActive(true);
  m_effectAnimator->setBool("Active", m_wasActive);
}

}  // namespace mirrowen
