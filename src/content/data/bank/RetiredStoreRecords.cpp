/*
 * Gives the members of the records from the store before the bank their field numbers and defines
 * three unions: for sale start requirements, for timed sales and for store products, each with
 * tags 0 to 2. The first two are already named by fields further up, for m_startRequirements and
 * m_timedSale, which works because the header declares them extern. The records live in namespace
 * bank but the unions live in mirrowen, so the record names are qualified here. For
 * StoreProductDefinition the qualifier is essential, because mirrowen has a type of that name as
 * well.
 */
#include "content/data/bank/RetiredStoreRecords.h"

#include "content/data/bank/BankProducts.h"
#include "content/data/settings/TimerDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Each class has its own numbering, so BundleProductDefinition can give 1 to m_deliverableItems
// although its base gives 1 to m_storeId. StorePopupSettings looks scattered, but its entries use
// each number from 0 to 22 once, which makes 23 the next free one. TimedSale goes from 0 to 2 and
// leaves out 1. BankSectionConfig lists number 0, m_gemSection, after 4. Records without fields,
// such as DurationTimedSale, still need their line here; that one differs from its base only by
// its type and its tag in the union.
MIRROWEN_FIELDS(bank::SaleStartRequirements)

MIRROWEN_FIELDS(bank::SaleStartLevelRequirement, FIELD(1, m_passedLevel))

MIRROWEN_FIELDS(bank::SaleStartDateRequirement, FIELD(1, m_timeUTC))

MIRROWEN_FIELDS(bank::TimedSale,
                FIELD(0, m_startRequirements).of(SaleStartRequirementsInheritance),
                FIELD(2, m_timer),
                FIELD(3, m_isOneTime),
                FIELD(4, m_metaHudTemplate),
                FIELD(5, m_salePopupTemplate))

MIRROWEN_FIELDS(bank::DurationTimedSale)

MIRROWEN_FIELDS(bank::FromToDateTimedSale, FIELD(1, m_startDateUTC), FIELD(2, m_endDateUTC))

MIRROWEN_FIELDS(bank::StoreDeliverableWithAmount,
                FIELD(0, m_item),
                FIELD(1, m_amount),
                FIELD(2, m_displayAsPrimary),
                FIELD(3, m_timer))

MIRROWEN_FIELDS(bank::DeliverableItemDefinition,
                FIELD(0, m_thing),
                FIELD(1, m_itemTypeTemplate),
                FIELD(2, m_itemType),
                FIELD(3, m_itemId))

MIRROWEN_FIELDS(bank::StoreProductDefinition,
                FIELD(0, m_thing),
                FIELD(1, m_storeId),
                FIELD(2, m_mockStoreData),
                FIELD(3, m_productViewTemplate),
                FIELD(4, m_uniquePurchase),
                FIELD(5, m_timedSale).of(TimedSaleInheritance))

MIRROWEN_FIELDS(bank::BundleProductDefinition, FIELD(1, m_deliverableItems))

MIRROWEN_FIELDS(bank::ItemProductDefinition, FIELD(1, m_deliverableItem))

MIRROWEN_FIELDS(bank::BankSectionConfig,
                FIELD(1, m_triggeredOfferSection),
                FIELD(2, m_dailyOfferSection),
                FIELD(3, m_boardItemSection),
                FIELD(4, m_freeItemSection),
                FIELD(0, m_gemSection),
                FIELD(5, m_singleProductBankSection))

MIRROWEN_FIELDS(bank::StorePopupSettings,
                FIELD(0, m_bankPopupTemplate),
                FIELD(1, m_bankBundleTemplate),
                FIELD(2, m_bankCellTemplate),
                FIELD(10, m_bankCellBoardItemTemplate),
                FIELD(3, m_bankBundlePrimaryResourceTemplate),
                FIELD(4, m_bankBundleSecondaryResourceTemplate),
                FIELD(20, m_alwaysPresentBankSections),
                FIELD(19, m_interruptedPurchasePopup),
                FIELD(18, m_deferredPurchasePopup),
                FIELD(21, m_deferredBundlePurchasePopup),
                FIELD(17, m_purchaseInProgressPopupTemplate),
                FIELD(5, m_purchaseSuccessPopupTemplate),
                FIELD(6, m_purchaseFailedPopupTemplate),
                FIELD(7, m_purchaseBundleSuccessPopupTemplate),
                FIELD(8, m_purchaseBundleSuccessPopupProductTemplate),
                FIELD(9, m_purchaseBundleSuccessPopupBundleItemTemplate),
                FIELD(11, m_purchaseBoardItemSuccessPopupTemplate),
                FIELD(12, m_purchaseFreeItemSuccessPopupTemplate),
                FIELD(16, m_purchaseToyshopItemSuccessPopupTemplate),
                FIELD(13, m_saleBundlesPopupTemplate),
                FIELD(14, m_bankChestDropRateInfoPopupTemplate),
                FIELD(15, m_bankDailyOfferEntrypointTemplate),
                FIELD(22, m_bankChoiceChestDetailsPopupTemplate))

MIRROWEN_FIELDS(bank::BoardItemShopDetails)

MIRROWEN_FIELDS(bank::StoreDatabase)

MIRROWEN_UNION(SaleStartRequirementsInheritance,
               {&bank::SaleStartRequirements::Record, 0},
               {&bank::SaleStartLevelRequirement::Record, 1},
               {&bank::SaleStartDateRequirement::Record, 2})

MIRROWEN_UNION(TimedSaleInheritance,
               {&bank::TimedSale::Record, 0},
               {&bank::DurationTimedSale::Record, 1},
               {&bank::FromToDateTimedSale::Record, 2})

MIRROWEN_UNION(BankStoreProductDefinitionInheritance,
               {&bank::StoreProductDefinition::Record, 0},
               {&bank::BundleProductDefinition::Record, 1},
               {&bank::ItemProductDefinition::Record, 2})

}  // namespace mirrowen
