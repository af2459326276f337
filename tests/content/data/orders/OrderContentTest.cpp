/*
 * Covers three rules of the order and progression data: records come back from their buffers with
 * ids, rewards and concrete types intact, nested level timelines flatten into one list, and the
 * price of calling a customer stops at the largest int32_t. The records are built by hand, so no
 * content has to be loaded.
 */
#include <gtest/gtest.h>

#include "content/data/currency/CurrencyAmount.h"
#include "content/data/gameplay/GameplaySettings.h"
#include "content/data/orders/CallACustomerSettings.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/orders/PlayerLevels.h"
#include "content/data/rewards/CurrencyRewards.h"

namespace mirrowen {

// Two records keep what others have in front somewhere else in their tables.
TEST(StoredLayout, KeepsIdentityAndFamiliesWhereverTheyLie) {
  StoryCustomerOrderDefinition order, readOrder;
  order.m_Id = "baker";
  order.m_coinReward = 12;
  order.m_startItems = {make<RewardItemCoin>()};
  readOrder.FromBuffer(order.ToBuffer());
  EXPECT_EQ(readOrder.m_Id, "baker");
  EXPECT_EQ(readOrder.m_coinReward, 12);
  // The cast shows that the buffer also keeps which derived class an entry was, and not only that
  // there was one.
  EXPECT_NE(dynamic_cast<RewardItemCoin*>(readOrder.m_startItems.at(0).get()), nullptr);

  GenericGameplaySettings settings, readSettings;
  settings.m_energyRefillReward = {make<RewardItemCoin>()};
  settings.m_itemDetailsPopup = make<VeskAssetReferenceWrapper>();
  readSettings.FromBuffer(settings.ToBuffer());
  ASSERT_EQ(readSettings.m_energyRefillReward.size(), 1u);
  EXPECT_NE(dynamic_cast<RewardItemCoin*>(readSettings.m_energyRefillReward[0].get()), nullptr);
  EXPECT_TRUE(readSettings.m_itemDetailsPopup);
}

TEST(PlayerLevels, FlattenTimelinesOnceEach) {
  const auto collection = [](std::initializer_list<PlayerLevelDefinition*> levels) {
    auto made = make<PlayerLevelCollectionDefinition>();
    for (PlayerLevelDefinition* level : levels) made->m_levels.emplace_back(level);
    return made;
  };
  const Ref<PlayerLevelDefinition> levels[] = {
      make<PlayerLevelDefinition>(), make<PlayerLevelDefinition>(), make<PlayerLevelDefinition>()};
  const auto first = collection({levels[0].get(), nullptr}), second = collection({levels[1].get()}),
             third = collection({levels[2].get()});
  const auto outer = make<PlayerLevelTimelineDefinition>(), inner = make<PlayerLevelTimelineDefinition>();
  for (PlayerLevelDataDefinition* entry :
       std::initializer_list<PlayerLevelDataDefinition*>{first.get(), inner.get(), third.get()}) {
    outer->m_progression.emplace_back(entry);
  }
  inner->m_progression.emplace_back(second.get());
  // This closes a circle: outer holds inner and inner holds outer. Flattening must go into outer
  // once only, or it would never end.
  inner->m_progression.emplace_back(outer.get());
  // The order is depth first: the first collection with its empty entry kept, then the inner
  // timeline's level, then the third collection.
  const std::vector<IProgressionDefinition*> expected{
      levels[0].get(), nullptr, levels[1].get(), levels[2].get()};
  EXPECT_EQ(outer->GetProgressionNodes(), expected);
  inner->m_progression.clear();  // the two hold each other
}

TEST(CallACustomer, NeverWrapsItsPrice) {
  CallACustomerSettings settings;
  settings.m_baseCost = make<CurrencyAmount>();
  settings.m_baseCost->m_amount = 10;
  EXPECT_EQ(settings.GetCostAmount(3), 10);
  settings.m_costBehaviour = CostBehaviour::DoubleOnUse;
  EXPECT_EQ(settings.GetCostAmount(0), 10);
  // The price doubles with each use: 10 * 2^3 = 80.
  EXPECT_EQ(settings.GetCostAmount(3), 80);
  // 10 doubled 31 times is far above INT32_MAX, so the price stays there. 2^5000 doesn't even fit
  // a double, and the cap must still hold.
  EXPECT_EQ(settings.GetCostAmount(31), INT32_MAX);
  EXPECT_EQ(settings.GetCostAmount(5000), INT32_MAX);
}

}  // namespace mirrowen
