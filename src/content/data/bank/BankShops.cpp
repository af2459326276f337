/*
 * Gives the members of the former bank's shop and offer records their field numbers. Only the
 * additional rewards of a MetaItemShopSlotDefinition name a union, because they are held through
 * the base RewardItem. No union is defined here, since none of these records is the base of
 * another.
 */
#include "content/data/bank/BankShops.h"

#include "content/data/bank/BankProducts.h"
#include "content/data/currency/CurrencyAmount.h"
#include "content/data/currency/DailyScheduleDatabase.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItem.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/shared/FeatureDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The order of the entries is not the order of the numbers: BoardItemShopSettings begins with 7, 6
// and 5, and between them its entries use up 1 to 8. A new member there would need 9. Some records
// start at 0 and others at 1, so check the record itself before choosing a number.
MIRROWEN_FIELDS(ProductList, FIELD(1, m_products))

MIRROWEN_FIELDS(DailyOfferList, FIELD(1, m_dailyOfferList))

MIRROWEN_FIELDS(DailyOfferSettings,
                FIELD(0, m_refreshSchedule),
                FIELD(1, m_lowPriceOfferBucket),
                FIELD(2, m_mediumPriceOfferBucket),
                FIELD(3, m_highPriceOfferBucket))

MIRROWEN_FIELDS(BoardItemShopSlotDefinition,
                FIELD(1, m_minCost),
                FIELD(2, m_maxCost),
                FIELD(3, m_fallbackSlotDefinition))

MIRROWEN_FIELDS(BoardItemShopSettings,
                FIELD(7, m_gameFeature),
                FIELD(6, m_bankSection),
                FIELD(5, m_refreshSchedule),
                FIELD(1, m_shopSlots),
                FIELD(2, m_highestBuyableItemOnMergePathOffsetFromHighestCreatedItem),
                FIELD(8, m_lowestBuyableItemOnMergePathOffsetFromHighestCreatedItem),
                FIELD(3, m_defaultMaximumStock),
                FIELD(4, m_refreshCost))

MIRROWEN_FIELDS(FreeItemShopSettings, FIELD(0, m_refreshSchedule))

MIRROWEN_FIELDS(MetaItemShopSlotDefinition,
                FIELD(0, m_currencyId),
                FIELD(1, m_cost),
                FIELD(2, m_shopItem),
                FIELD(6, m_iconTemplate),
                FIELD(5, m_cutscene),
                FIELD(3, m_additionalRewards).of(RewardItemInheritance))

MIRROWEN_FIELDS(MetaItemShopDefinition, FIELD(1, m_shopSlots), FIELD(2, m_itemPreviewDisplay))

}  // namespace mirrowen
