/*
 * Lists the component types of the store in two fixed tables, one for popups and one for the parts
 * shown inside screens. Each entry points to the static Type of its class, and callers get a view
 * of the table rather than a copy. A new component has to be entered by hand in one of them, with
 * its header included above.
 */
#include "store/ComponentTypes.h"

#include "store/screens/BankSections.h"
#include "store/screens/EventOfferPopups.h"
#include "store/screens/GreatDealsPopup.h"
#include "store/screens/MainBankPopup.h"
#include "store/screens/MetaHudSaleEntrypoint.h"
#include "store/screens/OfferTrackProductPopup.h"
#include "store/screens/ProductCallout.h"
#include "store/screens/ProductCustomer.h"
#include "store/screens/ProductPopup.h"
#include "store/screens/ProductPreview.h"
#include "store/screens/PurchaseSuccessPopup.h"
#include "store/screens/ShopClosedOverlay.h"
#include "store/screens/StandInStorePopup.h"

namespace mirrowen {

// The entries are in alphabetical order, which makes a missing or double one easy to spot.
std::span<const ComponentType* const> storePopupTypes() {
  // Static, because the span returned below only points at the array; a local one would be gone by
  // the time the caller reads it.
  static constexpr const ComponentType* types[] = {&GreatDealsPopup::Type,
                                                   &LiveOpsLastChancePurchasePopup::Type,
                                                   &LiveOpsRunningPopup_ItemShop::Type,
                                                   &MainBankPopup::Type,
                                                   &OfferTrackProductPopup::Type,
                                                   &PopupTriggerPlacementHelper::Type,
                                                   &ProductPopup::Type,
                                                   &PurchaseBundleSuccessPopup::Type,
                                                   &PurchaseSuccessPopup::Type,
                                                   &SeasonPremiumPassPlusBuyPopup::Type,
                                                   &ShopClosedOverlay::Type,
                                                   &StandInStorePopup::Type};
  // The span takes its length from the array, so an added entry needs no count to be changed.
  return types;
}

// Works like the table of popups. Sections, entry points and the features of a product display
// stand side by side here, without regard to which contains which.
std::span<const ComponentType* const> storeDisplayTypes() {
  static constexpr const ComponentType* types[] = {
      &BankSection2::Type,
      &BankSections::Type,
      &EventShopPrize::Type,
      &MetaHudDailyOffersEntrypoint::Type,
      &MetaHudSaleEntrypoint::Type,
      &OfferTrackBundleProductDisplayFeature::Type,
      &ProductDisplay::Type,
      &ProductDisplayMetaItemPreviewFeature::Type,
      &ProductDisplayValueCalloutDisplay::Type,
      &ProductDisplayValueCalloutFeature::Type,
      &ProductPurchaseButtonDisplay::Type,
      &PurchaseInfoDisplay::Type,
      &SeasonPassLearnMoreProductDisplayFeature::Type,
      &TimedCustomerProductDisplayFeature::Type,
  };
  return types;
}

}  // namespace mirrowen
