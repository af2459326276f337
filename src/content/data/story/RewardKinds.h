/*
 * Declares one record for each kind of reward, with data only. Some point to other content through
 * a VeskItemReference, which ties the target to a class. Others, such as the support rewards,
 * carry ids as plain strings, and there the compiler can't tell one sort of id from another.
 */
#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/SkinReferences.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

// Only referred to below, so the names suffice. CurrencyId and SkinAssetReference are members by
// value and need their full headers.
class CutsceneDefinition;
class LiveOpCutsceneId;
class LiveOpShopItemId;
class MapAreaDefinition;
class ShopItemDefinition;
class TimerDefinition;


class RewardItemTimer : public VeskTableItem {
 public:
  VeskItemReference<TimerDefinition> m_timer;
  MIRROWEN_RECORD(RewardItemTimer, VeskTableItem)
};

class RewardMapArea : public VeskTableItem {
 public:
  VeskItemReference<MapAreaDefinition> m_area;
  MIRROWEN_RECORD(RewardMapArea, VeskTableItem)
};

class RewardItemShopItem : public VeskTableItem {
 public:
  VeskItemReference<ShopItemDefinition> m_shopItem;
  // A second way to name the item, by a live-op id beside the direct reference. The record doesn't
  // demand that just one of them is set.
  VeskItemReference<LiveOpShopItemId> m_shopItemId;
  MIRROWEN_RECORD(RewardItemShopItem, VeskTableItem)
};

class RewardItemCutscene : public VeskTableItem {
 public:
  VeskItemReference<CutsceneDefinition> m_cutscene;
  Ref<VeskAssetReferenceWrapper> m_icon;
  // Stands beside m_cutscene as m_shopItemId does beside m_shopItem above.
  VeskItemReference<LiveOpCutsceneId> m_cutsceneRewardId;
  MIRROWEN_RECORD(RewardItemCutscene, VeskTableItem)
};

class RewardItemGameEntity : public VeskTableItem {
 public:
  int32_t m_items = 0;  // DRAFT array of union LevelLayoutItemInheritance (layout items,
  MIRROWEN_RECORD(RewardItemGameEntity, VeskTableItem)
};

class RewardItemSupportGameEntity : public VeskTableItem {
 public:
  // Several entities but a single m_boardId, so one reward can't spread its entities over two
  // boards.
  std::vector<std::string> m_entityIds;
  std::string m_boardId;
  MIRROWEN_RECORD(RewardItemSupportGameEntity, VeskTableItem)
};

class RewardItemSupportShopItem : public VeskTableItem {
 public:
  std::vector<std::string> m_itemIds;
  MIRROWEN_RECORD(RewardItemSupportShopItem, VeskTableItem)
};

class RewardItemSupportProgressionAdjustment : public VeskTableItem {
 public:
  // Starts at 0, while m_progression starts as an empty string.
  int32_t m_level = 0;
  std::string m_progression;
  MIRROWEN_RECORD(RewardItemSupportProgressionAdjustment, VeskTableItem)
};

class RewardItemLiveOpPoints : public VeskTableItem {
 public:
  std::string m_LiveOpId;
  MIRROWEN_RECORD(RewardItemLiveOpPoints, VeskTableItem)
};

class RewardItemSupportCurrencySpentAdjustment : public VeskTableItem {
 public:
  CurrencyId m_currencyType = {};
  MIRROWEN_RECORD(RewardItemSupportCurrencySpentAdjustment, VeskTableItem)
};

class RewardItemGenericAsset : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_icon;
  // Names no class between the brackets, so unlike the other references here the type doesn't show
  // what kind of item it leads to.
  VeskItemReference<> m_flyTarget;
  SkinAssetReference m_skinIcon;
  MIRROWEN_RECORD(RewardItemGenericAsset, VeskTableItem)
};

class RewardItemStorage : public VeskTableItem {
 public:
  CurrencyId m_currency = {};
  MIRROWEN_RECORD(RewardItemStorage, VeskTableItem)
};

}  // namespace mirrowen
