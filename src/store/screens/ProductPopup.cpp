/*
 * Fills a popup with the product that its UI context holds, and reports to the bank when a popup
 * beside the helper component has closed. Both classes call stopListening before they add
 * listeners, so that a popup shown again doesn't hear the same event twice.
 */
#include "store/screens/ProductPopup.h"

#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "store/IBank.h"
#include "store/framework/AbstractStoreProduct.h"
#include "store/screens/ProductDisplay.h"
#include "ui/framework/UIContext.h"

namespace mirrowen {

SCREEN_TYPE(ProductPopup, DefaultSoundsPopupBase, (m_productDisplay, m_closeOnPurchaseSuccess))
SCREEN_TYPE(PopupTriggerPlacementHelper, Component, (m_closeTrigger, m_afterPurchase))

void ProductPopup::SetProduct(AbstractStoreProduct& product) {
  if (m_productDisplay) m_productDisplay->SetProduct(product, nullptr);
}

void ProductPopup::DoShow() {
  DefaultSoundsPopupBase::DoShow();
  const auto* context = object().find<UIContext>();
  // Without a context, or with one that holds something else, m_offer is null and the display
  // keeps what SetProduct last gave it.
  m_offer = context ? dynamic_cast<AbstractStoreProduct*>(context->Target()) : nullptr;
  if (!m_offer) return;
  SetProduct(*m_offer);
  stopListening();
  m_offer->onProductPurchased.add(*this, [this](AbstractStoreProduct&) {
    if (m_closeOnPurchaseSuccess) Close();
  });
}

void ProductPopup::DoHide() {
  DefaultSoundsPopupBase::DoHide();
  stopListening();
}

void PopupTriggerPlacementHelper::onEnabled() {
  auto* popup = object().find<PopupBase>();
  if (!popup) return;
  m_hasBought = false;
  stopListening();
  // Counts a purchase of whatever product, as the handler doesn't look at which one it was.
  Injection::Need<IBank>().onPurchaseSuccess.add(
      *this, [this](IStoreProduct&, MergerRewardUISequenceQueue*) { m_hasBought = true; });
  popup->onClosed.add(*this, [this](BaseLayerElement&) {
    // Taken out first, so that the data serves one closing only, even one where m_afterPurchase
    // holds the trigger back.
    const Ref<Object> data = std::exchange(m_closeTriggerData, nullptr);
    if (m_hasBought || !m_afterPurchase)
      Injection::Need<IBank>().InvokeTriggerPlacement(m_closeTrigger, data.get());
  });
}

}  // namespace mirrowen
