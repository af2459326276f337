/*
 * Ties the visibility of one element to the popup layers. The constructor registers as the
 * element's interceptor and listens to the popup layers that exist at that moment. A change in one
 * of them runs UpdateVisibility, which asks VerifyCanShow, the same rule that CanShow applies when
 * someone else wants to show the element.
 */
#include "meta/hud/PopupHudHider.h"

#include <algorithm>

#include "foundation/Injection.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/framework/PopupUILayer.h"

namespace mirrowen {

PopupHudHider::PopupHudHider(BaseLayerElement& target) : m_target(&target) {
  target.RegisterInterceptor(*this);
  for (BaseUILayer* layer : Injection::Need<OstrelUIController>().GetLayers()) {
    auto* popups = dynamic_cast<PopupUILayer*>(layer);
    if (!popups) continue;
    m_popupLayers.push_back(popups);
    popups->onShow.add(*this, [this](IUiShowHide&) { UpdateVisibility(); });
    popups->onHide.add(*this, [this](IUiShowHide&) { UpdateVisibility(); });
    popups->onElementAdded.add(*this, [this](BaseLayerElement&) { UpdateVisibility(); });
    popups->onElementRemoved.add(*this, [this](BaseLayerElement&) { UpdateVisibility(); });
  }
}

PopupHudHider::~PopupHudHider() = default;

// A layer counts only while it is still there, is shown and has a popup on top.
bool PopupHudHider::VerifyCanShow() const {
  return std::ranges::none_of(
      m_popupLayers, [](const auto& layer) { return layer && layer->isShown() && layer->topPopup(); });
}

bool TopBarPopupHudHider::VerifyCanShow() const {
  const auto& layers = popupLayers();
  return std::ranges::none_of(layers, [](const auto& layer) {
    return layer && layer->isShown() && layer->DoesPopupHaveHideTopBar();
  });
}

void PopupHudHider::UpdateVisibility() {
  if (!m_target) return;
  const bool canShow = VerifyCanShow();
  // Several events in a row may give the same answer; only a difference leads to Show or Hide.
  if (canShow == m_target->isShown()) return;
  canShow ? m_target->Show() : m_target->Hide();
}

}  // namespace mirrowen
