/*
 * Shows the next offers of a track as a list of rows in which only the top one can be bought.
 * DoShow takes the track from the UIContext on the popup's object, and SetupTopProduct builds the
 * rows, then runs again after each successful purchase to move the list on.
 */
#include "store/screens/OfferTrackProductPopup.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "meta/hud/LiveOpsTimer.h"
#include "save/records/player/MonetisationRegistryRecords.h"
#include "store/IBank.h"
#include "store/framework/CompositeProducts.h"
#include "store/framework/ProductFeatures.h"
#include "store/screens/ProductDisplay.h"
#include "ui/framework/UIContext.h"

namespace mirrowen {

COMPONENT_TYPE(OfferTrackBundleProductDisplayFeature, Component, (m_display, m_lock, m_opens))
SCREEN_TYPE(OfferTrackProductPopup,
            DefaultSoundsPopupBase,
            (m_itemContainer, m_bundle, m_maxRowsShown, m_timer))

void OfferTrackBundleProductDisplayFeature::SetReady(bool isReady) {
  m_lock->setActive(!isReady);
  m_display->m_purchase->SetInteractableAll(isReady);
  // The exchange stores the new state even when the bundle stays locked, so it has to come first.
  // The opening plays only on the step from locked to ready; a bundle that is ready from the start
  // shows without it.
  if (std::exchange(m_wasLocked, !isReady) && isReady) m_opens->play();
}

void OfferTrackProductPopup::DoShow() {
  DefaultSoundsPopupBase::DoShow();
  const auto* context = object().find<UIContext>();
  m_track = context ? dynamic_cast<OfferTrackStoreProduct*>(context->Target()) : nullptr;
  if (!m_track) return;
  SetupTopProduct();
  m_track->RegisterSeen(SeenType::Popup);
  // Drops an earlier subscription, so that showing the popup again doesn't rebuild the rows twice
  // per purchase.
  stopListening();
  Injection::Need<IBank>().onPurchaseSuccessEnded.add(*this, [this] { SetupTopProduct(); });
  const auto* duration = m_track->GetFeature<ProductFeatureDuration>();
  if (!m_timer) return;
  m_timer->object().setActive(duration != nullptr);
  if (duration) m_timer->Initialise(duration->GetEndDate());
}

void OfferTrackProductPopup::DoHide() {
  stopListening();
  DefaultSoundsPopupBase::DoHide();
}

// The first that is left can be bought, those below it wait.
void OfferTrackProductPopup::SetupTopProduct() {
  std::vector<Weak<OfferTrackBundleProductDisplayFeature>> shown;
  for (const Ref<AbstractStoreProduct>& product : m_track ? m_track->GetOffersLeft() : StoreProducts()) {
    if (int32_t(shown.size()) >= m_maxRowsShown) break;
    // Rows are reused by product, which lets SetReady see that a row was locked before. With three
    // rows and A, B, C, D left, A, B and C are shown; once A is bought, B opens, C stays locked, D
    // gets a new row and A's is destroyed.
    const auto known = std::ranges::find_if(m_bundles, [&](const auto& bundle) {
      return bundle && bundle->m_display->product() == product.get();
    });
    OfferTrackBundleProductDisplayFeature* bundle =
        known == m_bundles.end() ? m_bundle.instantiate(*m_itemContainer) : known->get();
    bundle->m_display->SetProduct(*product, nullptr);
    // True for the first row alone, as the row joins the list only afterwards.
    bundle->SetReady(shown.empty());
    shown.emplace_back(bundle);
  }
  for (const auto& bundle : std::exchange(m_bundles, shown)) {
    if (bundle && !contains(m_bundles, bundle)) bundle->object().destroy();
  }
  // Also closes when the track itself is gone, since that counts as no offers left.
  if (m_bundles.empty()) Close();
}

}  // namespace mirrowen
