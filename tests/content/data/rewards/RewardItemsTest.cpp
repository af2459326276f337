/*
 * Checks how a reward that names only an id gets its real content from an event. The event's table
 * pairs ids with shop items or merge paths; applying it fills in the reward and returns whether
 * the reward is to be kept.
 */
#include <gtest/gtest.h>

#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/liveops/LiveOpItemDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/RewardItems.h"

namespace mirrowen {

template <class T>
static Ref<T> row(uint8_t number) {
  auto made = make<T>();
  // Without a number of their own the rows would share one guid, and a lookup by guid couldn't
  // tell them apart.
  made->m_Guid.bytes[15] = number;
  return made;
}

TEST(RewardItemShopItem, TakesItsDecorationFromTheEvent) {
  const auto statue = row<LiveOpShopItemId>(1), fountain = row<LiveOpShopItemId>(2),
             tree = row<LiveOpShopItemId>(3);
  const auto marble = row<ShopItemDefinition>(10);
  const auto withStatue = make<LiveOpShopItemDefinitionData>(),
             withoutFountain = make<LiveOpShopItemDefinitionData>();
  withStatue->m_shopItemId.setValue(statue.get());
  withStatue->m_shopItem.setValue(marble.get());
  withoutFountain->m_shopItemId.setValue(fountain.get());
  withoutFountain->m_hasNoShopItem = true;
  LiveOpItemDefinitionsComponent event;
  event.m_shopItemsData = {nullptr, withStatue, withoutFountain};

  // An id that the event marks as having no item drops the reward. An id that the event doesn't
  // list, or no id at all, keeps it with an empty item.
  const std::tuple<LiveOpShopItemId*, bool, ShopItemDefinition*> cases[] = {
      {statue.get(), true, marble.get()},
      {fountain.get(), false, nullptr},  // the reward is left out
      {tree.get(), true, nullptr},
      {nullptr, true, nullptr},
  };
  for (const auto& [id, isKept, item] : cases) {
    RewardItemShopItem reward;
    reward.m_shopItemId.setValue(id);
    EXPECT_EQ(reward.AttemptToApplyAnyCustomDataToReward(event), isKept);
    EXPECT_EQ(reward.m_shopItem.value(), item);
  }
}

TEST(RewardItemGameEntity, TakesItsMergePathFromTheEvent) {
  const auto flowers = row<GameplayMergePathId>(1);
  const auto tulips = row<GameplayMergePathDefinition>(10);
  LiveOpItemDefinitionsComponent event;
  event.m_gameplayMergePathItemsData = {nullptr, make<GameplayMergePathDefinitionData>()};
  event.m_gameplayMergePathItemsData[1]->m_mergePathId.setValue(flowers.get());
  event.m_gameplayMergePathItemsData[1]->m_mergePath.setValue(tulips.get());

  const auto skinned = make<SkinnedMergePathLevelLayoutItem>();
  RewardItemGameEntity reward;
  reward.m_items = {make<GameEntityLevelLayoutItem>()};
  // An item without a merge path id needs nothing from the event, so the reward is kept.
  EXPECT_TRUE(reward.AttemptToApplyAnyCustomDataToReward(event));
  reward.m_items = {nullptr, skinned};
  // The skinned item has no id yet, so no path can be found for it and the reward is dropped. The
  // empty entry before it is passed over.
  EXPECT_FALSE(reward.AttemptToApplyAnyCustomDataToReward(event));
  skinned->m_mergePathId.setValue(flowers.get());
  EXPECT_TRUE(reward.AttemptToApplyAnyCustomDataToReward(event));
  EXPECT_EQ(skinned->mergePath(), tulips.get());
}

}  // namespace mirrowen
