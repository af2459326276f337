/*
 * Holds the store's popup and bank section settings as plain data records, without behaviour. The
 * field tables in StorePopupSettings.cpp refer to these members by name, so a member that is
 * renamed or removed here must change there as well.
 */
#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


// DRAFT
class SaleStartRequirements : public VeskItem {
  MIRROWEN_RECORD(SaleStartRequirements, VeskItem)
};

// The members stand in the order of their FIELD numbers, from m_bankPopupTemplate with 0 to
// m_bankChoiceChestDetailsPopupTemplate with 22. The next one added would take 23, since a number
// may stand for only one member of the class.
class StorePopupSettings : public VeskItem {
 public:
  int32_t m_bankPopupTemplate = 0;  // DRAFT 
  int32_t m_bankBundleTemplate = 0;  // DRAFT 
  int32_t m_bankCellTemplate = 0;  // DRAFT 
  int32_t m_bankBundlePrimaryResourceTemplate = 0;  // DRAFT 
  int32_t m_bankBundleSecondaryResourceTemplate = 0;  // DRAFT 
  int32_t m_purchaseSuccessPopupTemplate = 0;  // DRAFT 
  int32_t m_purchaseFailedPopupTemplate = 0;  // DRAFT 
  int32_t m_purchaseBundleSuccessPopupTemplate = 0;  // DRAFT 
  int32_t m_purchaseBundleSuccessPopupProductTemplate = 0;  // DRAFT 
  int32_t m_purchaseBundleSuccessPopupBundleItemTemplate = 0;  // DRAFT 
  int32_t m_bankCellBoardItemTemplate = 0;  // DRAFT 
  int32_t m_purchaseBoardItemSuccessPopupTemplate = 0;  // DRAFT 
  int32_t m_purchaseFreeItemSuccessPopupTemplate = 0;  // DRAFT 
  int32_t m_saleBundlesPopupTemplate = 0;  // DRAFT 
  int32_t m_bankChestDropRateInfoPopupTemplate = 0;  // DRAFT 
  int32_t m_bankDailyOfferEntrypointTemplate = 0;  // DRAFT 
  int32_t m_purchaseToyshopItemSuccessPopupTemplate = 0;  // DRAFT 
  int32_t m_purchaseInProgressPopupTemplate = 0;  // DRAFT 
  int32_t m_deferredPurchasePopup = 0;  // DRAFT 
  int32_t m_interruptedPurchasePopup = 0;  // DRAFT 
  int32_t m_alwaysPresentBankSections = 0;  // DRAFT 
  int32_t m_deferredBundlePurchasePopup = 0;  // DRAFT 
  int32_t m_bankChoiceChestDetailsPopupTemplate = 0;  // DRAFT 
  MIRROWEN_RECORD(StorePopupSettings, VeskItem)
};

class BankSectionConfig : public VeskItem {
 public:
  int32_t m_gemSection = 0;  // DRAFT 
  int32_t m_triggeredOfferSection = 0;  // DRAFT 
  int32_t m_dailyOfferSection = 0;  // DRAFT 
  int32_t m_boardItemSection = 0;  // DRAFT 
  int32_t m_freeItemSection = 0;  // DRAFT 
  int32_t m_singleProductBankSection = 0;  // DRAFT 
  MIRROWEN_RECORD(BankSectionConfig, VeskItem)
};

// The extern matters: a const at namespace scope is otherwise private to its own .cpp, and the
// TimedSale table in StoreProductDefinitions.cpp could not link to this union.
extern const IVeskUnion SaleStartRequirementsInheritance;

}  // namespace mirrowen
