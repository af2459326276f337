/*
 * Declares two independent settings records that MonetisationDatabase holds side by side: one for
 * the popups around a purchase, the other with limits per session. Both are plain data without
 * methods.
 */
#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


class StoreBankPopupSettings : public VeskItem {
 public:
  int32_t m_popupAsset = 0;  // DRAFT 
  int32_t m_interruptedPurchasePopup = 0;  // DRAFT 
  int32_t m_deferredPurchasePopup = 0;  // DRAFT 
  int32_t m_deferredBundlePurchasePopup = 0;  // DRAFT 
  int32_t m_purchaseInProgressPopupTemplate = 0;  // DRAFT 
  int32_t m_purchaseSuccessPopupTemplate = 0;  // DRAFT 
  int32_t m_purchaseFailedPopupTemplate = 0;  // DRAFT 
  int32_t m_purchaseBundleSuccessPopupTemplate = 0;  // DRAFT 
  int32_t m_purchaseBundleSuccessPopupProductTemplate = 0;  // DRAFT 
  int32_t m_purchaseBundleSuccessPopupBundleItemTemplate = 0;  // DRAFT 
  int32_t m_purchaseBoardItemSuccessPopupTemplate = 0;  // DRAFT 
  int32_t m_purchaseFreeItemSuccessPopupTemplate = 0;  // DRAFT 
  int32_t m_purchaseToyshopItemSuccessPopupTemplate = 0;  // DRAFT 
  int32_t m_bankChestDropRateInfoPopupTemplate = 0;  // DRAFT 
  int32_t m_bankChoiceChestDetailsPopupTemplate = 0;  // DRAFT 
  int32_t m_bankBundlePrimaryResourceTemplate = 0;  // DRAFT 
  MIRROWEN_RECORD(StoreBankPopupSettings, VeskItem)
};

// Shares this header with the popup settings but has no link to them; code that needs only the
// limits still includes this file.
class StoreAnalyticsSettings : public VeskItem {
 public:
  // Starts at 0 and not at -1, so an unset limit can't be told from a limit of 0.
  int32_t m_sessionPopupLimit = 0;
  int32_t m_sessionProductLimit = 0;
  MIRROWEN_RECORD(StoreAnalyticsSettings, VeskItem)
};

}  // namespace mirrowen
