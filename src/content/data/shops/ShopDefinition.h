/*
 * Models shops in two forms that extend one base: a shop made of sections, which may carry a
 * refresh time, or a shop made of slots that offer rewards for an amount of a currency. Shops and
 * sections each have a union that lists their kinds. A slot can be asked for its first shop item
 * or cutscene reward.
 */
#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "engine/Time.h"

namespace mirrowen {

class RewardItem;
class RewardItemCutscene;
class RewardItemShopItem;

class ShopSection : public VeskItem {
 public:
  LocString m_sectionName;
  MIRROWEN_RECORD(ShopSection, VeskItem)
};

class RefreshableShopSection : public ShopSection {
 public:
  TimeSpan m_refreshTime;
  MIRROWEN_RECORD(RefreshableShopSection, ShopSection)
};

extern const IVeskUnion ShopSectionInheritance;

class CustomItemShopSlotDefinition : public VeskItem {
 public:
  // The first reward of the kind, or null.
  RewardItemShopItem* GetMetaRewardItem() const;
  RewardItemCutscene* GetCutsceneRewardItem() const;

  // A new slot names no currency and costs zero until both are filled in.
  CurrencyId m_currencyId = CurrencyId::None;
  int32_t m_cost = 0;
  // The order matters, as the getters above return the first match.
  std::vector<Ref<RewardItem>> m_items;
  Ref<VeskAssetReferenceWrapper> m_iconTemplate;
  MIRROWEN_RECORD(CustomItemShopSlotDefinition, VeskItem)
};

// A shop where the currency of a live event buys rewards.
class ShopDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_itemPreviewDisplay;
  MIRROWEN_RECORD(ShopDefinition, VeskTableItem)
};

class SectionShopDefinition : public ShopDefinition {
 public:
  // Can mix plain and refreshable sections, since both are a ShopSection.
  std::vector<Ref<ShopSection>> m_sections;
  MIRROWEN_RECORD(SectionShopDefinition, ShopDefinition)
};

class CustomItemShopDefinition : public ShopDefinition {
 public:
  std::vector<Ref<CustomItemShopSlotDefinition>> m_shopSlots;
  MIRROWEN_RECORD(CustomItemShopDefinition, ShopDefinition)
};

extern const IVeskUnion ShopDefinitionInheritance;

}  // namespace mirrowen
