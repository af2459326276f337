#include "ui/framework/AnimatedLayerElement.h"

#include "engine/ComponentType.h"
#include "engine/World.h"

namespace mirrowen {

COMPONENT_TYPE(AnimatedLayerElement, BaseLayerElement, (m_useDefaultShowTrigger))

static constexpr const char* showParameter = "Show";

void AnimatedLayerElement::beginShow() { (void)showNextFrame(); }

Async<> AnimatedLayerElement::showNextFrame() {
  co_await world().nextFrame;
  while (state() == UiShowHideState::Showing && !isReady()) co_await world().nextFrame;
  // It counts as there already when its layer was switched off meanwhile.
  if (isShown()) BaseLayerElement::beginShow();
}

void AnimatedLayerElement::DoShow() {
  if (!animate(true)) CompleteShow();
}

void AnimatedLayerElement::beginHide() {
  OnBeforeHideWait();
  (void)hideNextFrame();
}

Async<> AnimatedLayerElement::hideNextFrame() {
  co_await world().nextFrame;
  // It may have been called back in the meantime.
  if (!isShown()) DoHide();
}

void AnimatedLayerElement::DoHide() {
  if (!animate(false)) CompleteHide();
}

bool AnimatedLayerElement::animate(bool show) {
  auto* const animator = object().find<Animator>();
  if (!m_useDefaultShowTrigger || !animator || !animator->has(showParameter)) return false;
  animator->setBool(showParameter, show);
  if (!animator->running()) return false;
  // Where nobody sees it, it need not move; and an animator that never left would never arrive.
  return animator->state() && animator->state()->m_mark != (show ? "shown" : "hidden");
}

// Switched off on its way, with all that it stands in: the motion ends here, and nobody waits for ever.
void AnimatedLayerElement::onDisabled() {
  if (destroyed() || !object().find<Animator>()) return;
  CompleteShow();
  CompleteHide();
}

void AnimatedLayerElement::animatorEntered(const AnimatorState& entered) {
  if (entered.m_mark == "shown") CompleteShow();
  if (entered.m_mark == "hidden") CompleteHide();
}

}  // namespace mirrowen
