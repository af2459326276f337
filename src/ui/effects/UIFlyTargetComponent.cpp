#include "ui/effects/UIFlyTargetComponent.h"

#include <utility>

#include "engine/ComponentType.h"
#include "engine/Tween.h"
#include "engine/animation/Animator.h"
#include "ui/framework/BaseLayerElement.h"

namespace mirrowen {

COMPONENT_TYPE(UIFlyTargetComponent, Component, (m_startHidden, m_target, m_stay))

// An element that is shown for the first time has told so before this component was there; and one that
// closes forgets who listens.
void UIFlyTargetComponent::onEnabled() {
  auto* element = object().find<BaseLayerElement>();
  if (!element) return follow(true);
  if (std::exchange(m_startHidden, false)) element->Hide();
  element->onShow.set(*this, [this](IUiShowHide&) { follow(true); });
  element->onHide.set(*this, [this](IUiShowHide&) { follow(false); });
  if (element->isShown()) follow(true);
}

void UIFlyTargetComponent::follow(bool shown) {
  if (shown == m_isShown) return;
  m_isShown = shown;
  shown ? OnShow() : OnHide();
}

void UIFlyTargetComponent::OnItemComplete() {
  if (Animator* animator = object().find<Animator>()) animator->setTrigger("Flash");
}

void UIFlyTargetComponent::OnSequenceStart() {
  if (const auto leaving = std::exchange(m_leaving, nullptr)) leaving->kill();
  if (auto* element = object().find<BaseLayerElement>()) element->Show();
}

void UIFlyTargetComponent::OnRewardFlyQueueItemComplete() {
  auto* element = object().find<BaseLayerElement>();
  if (!element) return;
  if (m_stay <= 0) return element->Hide();
  if (m_leaving) m_leaving->kill();
  m_leaving = tweenWait(world(), *this, m_stay);
  m_leaving->completed.add(*element, [element] { element->Hide(); });
}

}  // namespace mirrowen
