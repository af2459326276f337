#include "ui/framework/LayerElementBehaviours.h"

#include "engine/ComponentType.h"
#include "engine/Tween.h"
#include "engine/World.h"
#include "engine/canvas/Stage.h"
#include "foundation/Injection.h"
#include "ui/framework/BaseLayerElement.h"

namespace mirrowen {

COMPONENT_TYPE(LayerElementTapClose, Component, ())
COMPONENT_TYPE(LayerElementTimer, Component, (m_Duration))
COMPONENT_TYPE(LayerElementTimedClose, LayerElementTimer, (m_Action))
COMPONENT_TYPE(LayerElementTimedShow, LayerElementTimer, (m_showTargets))

// An element that closes forgets who listens.
void LayerElementTapClose::onEnabled() {
  auto* element = object().find<BaseLayerElement>();
  if (!element) return;
  for (auto* event : {&element->OnShown, &element->OnHide, &element->OnHidden}) event->remove(*this);
  element->OnShown.add(*this, [this](IUiShowHide&) { listen(); });
  element->OnHide.add(*this, [this](IUiShowHide&) { stopListening(); });
  element->OnHidden.add(*this, [this](IUiShowHide&) { stopListening(); });
}

void LayerElementTapClose::listen() {
  stopListening();
  auto* const stage = Injection::Get<Stage>();
  if (!stage) return;
  stage->touched.add(*this, [this, stage](const Pointer&) {
    stage->touched.remove(*this);
    stage->tapped.add(*this, [this](const Pointer&) {
      stopListening();
      object().find<BaseLayerElement>()->Close();
    });
  });
}

void LayerElementTapClose::stopListening() {
  auto* const stage = Injection::Get<Stage>();
  if (!stage) return;
  stage->touched.remove(*this);
  stage->tapped.remove(*this);
}

void LayerElementTimer::onCreated() {
  auto* element = object().find<BaseLayerElement>();
  if (!element) return;
  element->OnShown.add(*this, [this](IUiShowHide&) { start(); });
  element->OnHide.add(*this, [this](IUiShowHide&) { stop(); });
  element->OnHidden.add(*this, [this](IUiShowHide&) { stop(); });
}

void LayerElementTimer::start() {
  if (std::exchange(m_hasBegun, true)) return;
  m_DelayTween = tweenWait(world(), *this, m_Duration);
  m_DelayTween->unscaled();
  m_DelayTween->completed.add(*this, [this] { timeIsUp(*object().find<BaseLayerElement>()); });
}

void LayerElementTimer::stop() {
  if (m_DelayTween) std::exchange(m_DelayTween, {})->kill();
}

void LayerElementTimedClose::timeIsUp(BaseLayerElement& element) {
  m_Action == DelayedCloseAction::Hide ? element.Hide() : element.Close();
}

void LayerElementTimedShow::onCreated() {
  LayerElementTimer::onCreated();
  if (auto* element = object().find<BaseLayerElement>()) {
    element->OnShow.add(*this, [this](IUiShowHide&) { setTargetsActive(false); });
  }
}

void LayerElementTimedShow::timeIsUp(BaseLayerElement&) { setTargetsActive(true); }

void LayerElementTimedShow::setTargetsActive(bool active) {
  for (const Weak<SceneObject>& target : m_showTargets) {
    if (target) target->setActive(active);
  }
}

}  // namespace mirrowen
