/*
 * Adds timed or touch-driven behaviour to a layer element by listening to its events. One
 * component closes the element with a tap; the timers share a base that starts a delay at the
 * first onShown, drops it at onHide or onHidden, and calls timeIsUp when it runs out. Each looks
 * for the element on its own object and does nothing without one.
 */
#include "ui/framework/LayerElementBehaviours.h"

#include "engine/ComponentType.h"
#include "engine/Tween.h"
#include "engine/World.h"
#include "engine/canvas/Stage.h"
#include "foundation/Injection.h"
#include "ui/framework/BaseLayerElement.h"

namespace mirrowen {

COMPONENT_TYPE(LayerElementTapClose, Component, ())
COMPONENT_TYPE(LayerElementTimer, Component, (m_duration))
COMPONENT_TYPE(LayerElementTimedClose, LayerElementTimer, (m_action))
COMPONENT_TYPE(LayerElementTimedShow, LayerElementTimer, (m_showTargets))

// An element that closes forgets who listens.
void LayerElementTapClose::onEnabled() {
  auto* element = object().find<BaseLayerElement>();
  if (!element) return;
  // The object may be enabled many times; without this, each time could add the same listeners
  // again.
  stopListening();
  element->onShown.add(*this, [this](IUiShowHide&) { listen(); });
  element->onHide.add(*this, [this](IUiShowHide&) { m_touches.stopListening(); });
  element->onHidden.add(*this, [this](IUiShowHide&) { m_touches.stopListening(); });
}

void LayerElementTapClose::listen() {
  m_touches.stopListening();
  auto* const stage = Injection::Get<Stage>();
  if (!stage) return;
  // A new touch has to begin first, so the tap that opened the element can't close it as well.
  stage->touched.add(m_touches, [this, stage](const Pointer&) {
    m_touches.stopListening();
    stage->tapped.add(m_touches, [this](const Pointer&) {
      m_touches.stopListening();
      object().find<BaseLayerElement>()->Close();
    });
  });
}

void LayerElementTimer::onCreated() {
  auto* element = object().find<BaseLayerElement>();
  if (!element) return;
  element->onShown.add(*this, [this](IUiShowHide&) { start(); });
  element->onHide.add(*this, [this](IUiShowHide&) { stop(); });
  element->onHidden.add(*this, [this](IUiShowHide&) { stop(); });
}

void LayerElementTimer::start() {
  // Stays true after stop, so a delay cut short never starts again.
  if (std::exchange(m_hasBegun, true)) return;
  m_delayTween = tweenWait(world(), *this, m_duration);
  m_delayTween->unscaled();
  m_delayTween->completed.add(*this, [this] { timeIsUp(*object().find<BaseLayerElement>()); });
}

void LayerElementTimer::stop() {
  if (m_delayTween) std::exchange(m_delayTween, {})->kill();
}

void LayerElementTimedClose::timeIsUp(BaseLayerElement& element) {
  m_action == DelayedCloseAction::Hide ? element.Hide() : element.Close();
}

void LayerElementTimedShow::onCreated() {
  LayerElementTimer::onCreated();
  if (auto* element = object().find<BaseLayerElement>()) {
    element->onShow.add(*this, [this](IUiShowHide&) {
      if (!m_hasBegun) setTargetsActive(false);
    });
    // With m_duration 1, hiding the element after 0.4 seconds kills the timer for good. The
    // targets come back here instead, and as m_hasBegun is true by then, the next onShow leaves
    // them on.
    element->onHidden.add(*this, [this](IUiShowHide&) { setTargetsActive(true); });
  }
}

void LayerElementTimedShow::timeIsUp(BaseLayerElement&) { setTargetsActive(true); }

void LayerElementTimedShow::setTargetsActive(bool active) {
  for (const Weak<SceneObject>& target : m_showTargets) {
    if (target) target->setActive(active);
  }
}

}  // namespace mirrowen
