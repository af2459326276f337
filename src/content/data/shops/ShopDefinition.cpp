/*
 * Numbers the fields of shops, sections and slots, defines the unions of shop and section kinds,
 * and looks up particular rewards in a slot. Both getters of a slot go through firstOf, which
 * scans the reward list by record type.
 */
#include "content/data/shops/ShopDefinition.h"

#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(ShopDefinition, FIELD(1, m_itemPreviewDisplay))

MIRROWEN_FIELDS(SectionShopDefinition, FIELD(1, m_sections).of(ShopSectionInheritance))

MIRROWEN_FIELDS(CustomItemShopDefinition, FIELD(1, m_shopSlots))

MIRROWEN_FIELDS(CustomItemShopSlotDefinition,
                FIELD(0, m_currencyId),
                FIELD(1, m_cost),
                FIELD(2, m_items).of(RewardItemInheritance),
                FIELD(4, m_iconTemplate))

MIRROWEN_FIELDS(ShopSection, FIELD(0, m_sectionName))

MIRROWEN_FIELDS(RefreshableShopSection, FIELD(1, m_refreshTime))

MIRROWEN_UNION(ShopDefinitionInheritance,
               {&ShopDefinition::Record, 0},
               {&SectionShopDefinition::Record, 1},
               {&CustomItemShopDefinition::Record, 2})

MIRROWEN_UNION(ShopSectionInheritance, {&ShopSection::Record, 0}, {&RefreshableShopSection::Record, 1})

template <class T>
static T* firstOf(const std::vector<Ref<RewardItem>>& items) {
  for (const Ref<RewardItem>& item : items) {
    // Empty references are skipped. The isA test is what makes the static_cast valid, so it has to
    // stay ahead of it. With matches at positions 1 and 3, the one at 1 is returned.
    if (item && item->recordType().isA(T::Record)) return static_cast<T*>(item.get());
  }
  // Also the result for an empty list.
  return nullptr;
}

RewardItemShopItem* CustomItemShopSlotDefinition::GetMetaRewardItem() const {
  return firstOf<RewardItemShopItem>(m_items);
}

RewardItemCutscene* CustomItemShopSlotDefinition::GetCutsceneRewardItem() const {
  return firstOf<RewardItemCutscene>(m_items);
}

}  // namespace mirrowen
