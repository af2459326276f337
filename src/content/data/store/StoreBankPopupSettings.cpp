/*
 * Pairs the members of the bank popup settings and of the store analytics settings with field
 * numbers. Both records count from 0, in the order in which the header declares the members.
 * MonetisationDatabase holds one object of each and marks only the popup settings as required.
 */
#include "content/data/store/StoreBankPopupSettings.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// The numbers run from 0 to 15 without a gap, so 16 is the next one free.
MIRROWEN_FIELDS(StoreBankPopupSettings,
                FIELD(0, m_popupAsset),
                FIELD(1, m_interruptedPurchasePopup),
                FIELD(2, m_deferredPurchasePopup),
                FIELD(3, m_deferredBundlePurchasePopup),
                FIELD(4, m_purchaseInProgressPopupTemplate),
                FIELD(5, m_purchaseSuccessPopupTemplate),
                FIELD(6, m_purchaseFailedPopupTemplate),
                FIELD(7, m_purchaseBundleSuccessPopupTemplate),
                FIELD(8, m_purchaseBundleSuccessPopupProductTemplate),
                FIELD(9, m_purchaseBundleSuccessPopupBundleItemTemplate),
                FIELD(10, m_purchaseBoardItemSuccessPopupTemplate),
                FIELD(11, m_purchaseFreeItemSuccessPopupTemplate),
                FIELD(12, m_purchaseToyshopItemSuccessPopupTemplate),
                FIELD(13, m_bankChestDropRateInfoPopupTemplate),
                FIELD(14, m_bankChoiceChestDetailsPopupTemplate),
                FIELD(15, m_bankBundlePrimaryResourceTemplate))

MIRROWEN_FIELDS(StoreAnalyticsSettings,
                FIELD(0, m_sessionPopupLimit),
                FIELD(1, m_sessionProductLimit))

}  // namespace mirrowen
