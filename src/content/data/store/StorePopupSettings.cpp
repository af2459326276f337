/*
 * Gives the field tables for the record classes declared in the header, with each FIELD pairing a
 * number with a member. StorePopupSettings uses 0 to 22 and BankSectionConfig 0 to 5, both without
 * gaps and in the order of the class, so that table and class can be compared line by line. The
 * union at the end is the one that TimedSale names for its start requirements in
 * StoreProductDefinitions.cpp.
 */
#include "content/data/store/StorePopupSettings.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// The table is empty because the class adds no members of its own. A member added there needs a
// FIELD here too, as in the tables below.
MIRROWEN_FIELDS(SaleStartRequirements)

MIRROWEN_FIELDS(StorePopupSettings,
                FIELD(0, m_bankPopupTemplate),
                FIELD(1, m_bankBundleTemplate),
                FIELD(2, m_bankCellTemplate),
                FIELD(3, m_bankBundlePrimaryResourceTemplate),
                FIELD(4, m_bankBundleSecondaryResourceTemplate),
                FIELD(5, m_purchaseSuccessPopupTemplate),
                FIELD(6, m_purchaseFailedPopupTemplate),
                FIELD(7, m_purchaseBundleSuccessPopupTemplate),
                FIELD(8, m_purchaseBundleSuccessPopupProductTemplate),
                FIELD(9, m_purchaseBundleSuccessPopupBundleItemTemplate),
                FIELD(10, m_bankCellBoardItemTemplate),
                FIELD(11, m_purchaseBoardItemSuccessPopupTemplate),
                FIELD(12, m_purchaseFreeItemSuccessPopupTemplate),
                FIELD(13, m_saleBundlesPopupTemplate),
                FIELD(14, m_bankChestDropRateInfoPopupTemplate),
                FIELD(15, m_bankDailyOfferEntrypointTemplate),
                FIELD(16, m_purchaseToyshopItemSuccessPopupTemplate),
                FIELD(17, m_purchaseInProgressPopupTemplate),
                FIELD(18, m_deferredPurchasePopup),
                FIELD(19, m_interruptedPurchasePopup),
                FIELD(20, m_alwaysPresentBankSections),
                FIELD(21, m_deferredBundlePurchasePopup),
                FIELD(22, m_bankChoiceChestDetailsPopupTemplate))

MIRROWEN_FIELDS(BankSectionConfig,
                FIELD(0, m_gemSection),
                FIELD(1, m_triggeredOfferSection),
                FIELD(2, m_dailyOfferSection),
                FIELD(3, m_boardItemSection),
                FIELD(4, m_freeItemSection),
                FIELD(5, m_singleProductBankSection))

MIRROWEN_UNION(SaleStartRequirementsInheritance)  // DRAFT

}  // namespace mirrowen
