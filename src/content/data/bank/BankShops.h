/*
 * Declares the product lists, daily offers and item shops of the former bank. Rows that stand in
 * tables are linked by VeskItemReference, while parts that belong to one record are held in a Ref.
 * Schedules, sections and products are therefore shared between records, not repeated in each.
 */
#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItem.h"
#include "content/framework/VeskItemReference.h"
#include "content/framework/VeskTableItem.h"

namespace mirrowen {

class BankProductDefinition;
class BankSectionDefinition;
class BoardItemShopSlotDefinition;
class CutsceneDefinition;
class DailyScheduleDefinition;
class FeatureDefinition;
class RewardItem;
class RewardItemShopItem;

// The former bank: no code offers these any more, but content and saves of its time name them.

class ProductList : public VeskTableItem {
 public:
  // The element type is BankProductDefinition, so its sibling DynamicBankProductDefinition does
  // not fit in this list.
  std::vector<VeskItemReference<BankProductDefinition>> m_products;
  MIRROWEN_RECORD(ProductList, VeskTableItem)
};

class DailyOfferList : public VeskTableItem {
 public:
  std::vector<VeskItemReference<BankProductDefinition>> m_dailyOfferList;
  MIRROWEN_RECORD(DailyOfferList, VeskTableItem)
};

class DailyOfferSettings : public VeskItem {
 public:
  VeskItemReference<DailyScheduleDefinition> m_refreshSchedule;
  // The three buckets refer to ProductList rows, not to DailyOfferList, although both types hold
  // the same kind of list.
  VeskItemReference<ProductList> m_lowPriceOfferBucket;
  VeskItemReference<ProductList> m_mediumPriceOfferBucket;
  VeskItemReference<ProductList> m_highPriceOfferBucket;
  MIRROWEN_RECORD(DailyOfferSettings, VeskItem)
};

class BoardItemShopSlotDefinition : public VeskTableItem {
 public:
  Ref<CurrencyAmount> m_minCost;
  Ref<CurrencyAmount> m_maxCost;
  // Refers to the slot's own type, so fallbacks can form a chain. Code that follows it must find
  // its own end, as the type does not rule out a circle.
  VeskItemReference<BoardItemShopSlotDefinition> m_fallbackSlotDefinition;
  MIRROWEN_RECORD(BoardItemShopSlotDefinition, VeskTableItem)
};

class BoardItemShopSettings : public VeskTableItem {
 public:
  VeskItemReference<FeatureDefinition> m_gameFeature;
  VeskItemReference<BankSectionDefinition> m_bankSection;
  VeskItemReference<DailyScheduleDefinition> m_refreshSchedule;
  std::vector<VeskItemReference<BoardItemShopSlotDefinition>> m_shopSlots;
  // By their names and defaults, the two offsets fit together if they count downwards: with the
  // highest created item at step 10, 2 gives step 8 as the highest and 3 gives step 7 as the
  // lowest. The highest then needs the smaller offset.
  int32_t m_highestBuyableItemOnMergePathOffsetFromHighestCreatedItem = 2;
  int32_t m_lowestBuyableItemOnMergePathOffsetFromHighestCreatedItem = 3;
  int32_t m_defaultMaximumStock = 0;
  Ref<CurrencyAmount> m_refreshCost;
  MIRROWEN_RECORD(BoardItemShopSettings, VeskTableItem)
};

class FreeItemShopSettings : public VeskItem {
 public:
  VeskItemReference<DailyScheduleDefinition> m_refreshSchedule;
  MIRROWEN_RECORD(FreeItemShopSettings, VeskItem)
};

class MetaItemShopSlotDefinition : public VeskItem {
 public:
  CurrencyId m_currencyId = CurrencyId::None;
  // The price is a plain number that goes with m_currencyId, not a Ref<CurrencyAmount> as in the
  // board item slots. Both parts have to be set together.
  int32_t m_cost = 0;
  Ref<RewardItemShopItem> m_shopItem;
  Ref<VeskAssetReferenceWrapper> m_iconTemplate;
  VeskItemReference<CutsceneDefinition> m_cutscene;
  std::vector<Ref<RewardItem>> m_additionalRewards;
  MIRROWEN_RECORD(MetaItemShopSlotDefinition, VeskItem)
};

class MetaItemShopDefinition : public VeskTableItem {
 public:
  // Slots are plain items held here directly, whereas BoardItemShopSettings refers to slots that
  // are table rows.
  std::vector<Ref<MetaItemShopSlotDefinition>> m_shopSlots;
  Ref<VeskAssetReferenceWrapper> m_itemPreviewDisplay;
  MIRROWEN_RECORD(MetaItemShopDefinition, VeskTableItem)
};

}  // namespace mirrowen
