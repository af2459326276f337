/*
 * Shows the child elements along with their parent, and completes the parent's hiding only when no
 * child is visible any more.
 */
#include "meta/hud/HudElement.h"

#include <algorithm>

namespace mirrowen {

void HudElement::DoShow() {
  for (const Weak<BaseLayerElement>& child : shownChildren()) {
    if (child) child->Show();
  }
  CompleteShow();
}

void HudElement::DoHide() {
  for (const Weak<BaseLayerElement>& child : std::vector(children())) {
    if (!child || !child->isVisible()) continue;
    child->onHidden.set(*this, [this](IUiShowHide&) { OnChildHidden(); });
    child->Hide();
  }
  // With no visible child nobody would report back, so this check completes the hide by itself.
  OnChildHidden();
}

void HudElement::OnChildHidden() {
  const auto& parts = children();
  if (std::ranges::any_of(parts, [](const auto& child) { return child && child->isVisible(); })) return;
  for (const Weak<BaseLayerElement>& child : std::vector(parts)) {
    if (child) child->onHidden.remove(*this);
  }
  CompleteHide();
}

}  // namespace mirrowen
