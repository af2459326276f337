/*
 * Gives slot numbers to the records behind the daily offers and the board item, free item and meta
 * item shops. Records built on VeskTableItem start at 1 here and those built on VeskItem at 0. The
 * numbers needn't be continuous: the meta item slot goes from 3 to 5, so its cutscene is 5 and not
 * 4. Closing such a gap would shift the members after it to other stored values.
 */
#include "content/data/store/StoreShops.h"

#include "content/data/currency/CurrencyAmount.h"
#include "content/data/currency/DailyScheduleDatabase.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/shared/FeatureDefinition.h"
#include "content/data/store/BankProducts.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The list of products is in slot 1, just as in DailyOfferList below. The two are alike in shape
// but remain separate record types.
MIRROWEN_FIELDS(ProductList, FIELD(1, m_products))

MIRROWEN_FIELDS(DailyOfferList, FIELD(1, m_dailyOfferList))

MIRROWEN_FIELDS(DailyOfferSettings,
                FIELD(0, m_refreshSchedule),
                FIELD(1, m_lowPriceOfferBucket),
                FIELD(2, m_mediumPriceOfferBucket),
                FIELD(3, m_highPriceOfferBucket))

MIRROWEN_FIELDS(BoardItemShopSettings,
                FIELD(1, m_shopSlots),
                FIELD(2, m_highestBuyableItemOnMergePathOffsetFromHighestCreatedItem),
                FIELD(3, m_defaultMaximumStock),
                FIELD(4, m_refreshCost),
                FIELD(5, m_refreshSchedule),
                FIELD(6, m_bankSection),
                FIELD(7, m_gameFeature),
                FIELD(8, m_lowestBuyableItemOnMergePathOffsetFromHighestCreatedItem))

MIRROWEN_FIELDS(BoardItemShopSlotDefinition,
                FIELD(1, m_minCost),
                FIELD(2, m_maxCost),
                FIELD(3, m_fallbackSlotDefinition))

MIRROWEN_FIELDS(FreeItemShopSettings, FIELD(0, m_refreshSchedule))

MIRROWEN_FIELDS(MetaItemShopDefinition, FIELD(1, m_shopSlots), FIELD(2, m_itemPreviewDisplay))

MIRROWEN_FIELDS(MetaItemShopSlotDefinition,
                FIELD(0, m_currencyId),
                FIELD(1, m_cost),
                FIELD(2, m_shopItem),
                FIELD(3, m_additionalRewards).of(RewardItemInheritance),
                FIELD(5, m_cutscene),
                FIELD(6, m_iconTemplate))

}  // namespace mirrowen
