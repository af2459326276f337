/*
 * Declares the content records of the store's shops, without any logic. A shop's settings lead to
 * its slots, and the slots to costs, rewards and fallbacks. Board item slots are table items that
 * the shop refers to, while meta item slots are plain items that it holds by Ref. Daily offers,
 * board items and free items each refer to a schedule for their refresh.
 */
#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class BankProductDefinition;
class BankSectionDefinition;
class CurrencyAmount;
class CutsceneDefinition;
class DailyScheduleDefinition;
class FeatureDefinition;
class RewardItem;
class RewardItemShopItem;

// Needed ahead of time, because the shops below mention their slots before the slot classes are
// defined.
class BoardItemShopSlotDefinition;
class MetaItemShopSlotDefinition;
class ProductList;

class ProductList : public VeskTableItem {
 public:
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
  // The price buckets refer to whole ProductList records, so one list can serve several buckets.
  VeskItemReference<ProductList> m_lowPriceOfferBucket;
  VeskItemReference<ProductList> m_mediumPriceOfferBucket;
  VeskItemReference<ProductList> m_highPriceOfferBucket;
  MIRROWEN_RECORD(DailyOfferSettings, VeskItem)
};

class BoardItemShopSettings : public VeskTableItem {
 public:
  std::vector<VeskItemReference<BoardItemShopSlotDefinition>> m_shopSlots;
  // Starts at 2, not 0, so a record left at its defaults already keeps this distance.
  int32_t m_highestBuyableItemOnMergePathOffsetFromHighestCreatedItem = 2;
  int32_t m_defaultMaximumStock = 0;
  Ref<CurrencyAmount> m_refreshCost;
  VeskItemReference<DailyScheduleDefinition> m_refreshSchedule;
  VeskItemReference<BankSectionDefinition> m_bankSection;
  VeskItemReference<FeatureDefinition> m_gameFeature;
  // Starts at 3 where the highest buyable item starts at 2: the larger offset belongs to the lower
  // end of the range. It has the last slot, 8, and stands last here too.
  int32_t m_lowestBuyableItemOnMergePathOffsetFromHighestCreatedItem = 3;
  MIRROWEN_RECORD(BoardItemShopSettings, VeskTableItem)
};

class BoardItemShopSlotDefinition : public VeskTableItem {
 public:
  Ref<CurrencyAmount> m_minCost;
  Ref<CurrencyAmount> m_maxCost;
  // Refers to the same class, so fallbacks can form a chain. The type doesn't rule out a circle,
  // and code that follows the chain needs its own way to stop.
  VeskItemReference<BoardItemShopSlotDefinition> m_fallbackSlotDefinition;
  MIRROWEN_RECORD(BoardItemShopSlotDefinition, VeskTableItem)
};

class FreeItemShopSettings : public VeskItem {
 public:
  VeskItemReference<DailyScheduleDefinition> m_refreshSchedule;
  MIRROWEN_RECORD(FreeItemShopSettings, VeskItem)
};

class MetaItemShopDefinition : public VeskTableItem {
 public:
  std::vector<Ref<MetaItemShopSlotDefinition>> m_shopSlots;
  Ref<VeskAssetReferenceWrapper> m_itemPreviewDisplay;
  MIRROWEN_RECORD(MetaItemShopDefinition, VeskTableItem)
};

class MetaItemShopSlotDefinition : public VeskItem {
 public:
  // Currency and amount are two separate members here, unlike the CurrencyAmount that the board
  // item shop uses for its costs.
  CurrencyId m_currencyId = {};
  int32_t m_cost = 0;
  Ref<RewardItemShopItem> m_shopItem;
  // Elements are kept as the base RewardItem; RewardItemInheritance, named in the .cpp, decides
  // the kind of each.
  std::vector<Ref<RewardItem>> m_additionalRewards;
  VeskItemReference<CutsceneDefinition> m_cutscene;
  Ref<VeskAssetReferenceWrapper> m_iconTemplate;
  MIRROWEN_RECORD(MetaItemShopSlotDefinition, VeskItem)
};

}  // namespace mirrowen
