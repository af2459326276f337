/*
 * Gives the field tables for store products, the items that they deliver and timed sales.
 * BundleProductDefinition and ItemProductDefinition list only what they add to
 * StoreProductDefinition. TimedSale has no field with number 1, so its numbers go from 0 straight
 * to 2.
 */
#include "content/data/store/StoreProductDefinitions.h"

#include "content/framework/Fields.h"
#include "content/data/settings/TimerDefinitions.h"
#include "content/data/store/BankProductDetails.h"
#include "content/data/store/StorePopupSettings.h"

namespace mirrowen {

// Numbers count per class: m_storeId has 1 here, and so has m_deliverableItems in the derived
// BundleProductDefinition, without a clash.
MIRROWEN_FIELDS(StoreProductDefinition,
                FIELD(0, m_thing),
                FIELD(1, m_storeId),
                FIELD(2, m_mockStoreData),
                FIELD(3, m_productViewTemplate),
                FIELD(4, m_uniquePurchase),
                FIELD(5, m_timedSale))

MIRROWEN_FIELDS(BundleProductDefinition,
                FIELD(1, m_deliverableItems))

MIRROWEN_FIELDS(ItemProductDefinition,
                FIELD(1, m_deliverableItem))

MIRROWEN_FIELDS(StoreDeliverableWithAmount,
                FIELD(0, m_item),
                FIELD(1, m_amount),
                FIELD(2, m_displayAsPrimary),
                FIELD(3, m_timer))

MIRROWEN_FIELDS(DeliverableItemDefinition,
                FIELD(0, m_thing),
                FIELD(1, m_itemTypeTemplate),
                FIELD(2, m_itemType),
                FIELD(3, m_itemId))

MIRROWEN_FIELDS(TimedSale,
                FIELD(0, m_startRequirements).of(SaleStartRequirementsInheritance),
                FIELD(2, m_timer),
                FIELD(3, m_isOneTime),
                FIELD(4, m_metaHudTemplate),
                FIELD(5, m_salePopupTemplate))

MIRROWEN_UNION(TimedSaleInheritance)  // DRAFT

}  // namespace mirrowen
