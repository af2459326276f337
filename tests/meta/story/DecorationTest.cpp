/*
 * Follows a bought decoration from the shop to its place in town and through restarts. The shop
 * item names an upgrade and the index of one of its options, so a purchase also records a choice
 * for that place. The tests reach this by rewards, direct purchases, records in an old form and a
 * story task, and then ask the shop and the upgrade manager separately, as each answers for its
 * own part.
 */
#include <gtest/gtest.h>

#include "content/data/map/MapDatabase.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/rewards/SupportGifts.h"
#include "content/data/shared/ContentDatabase.h"
#include "meta/story/ItemShopManager.h"
#include "meta/story/MapUpgradeManager.h"
#include "meta/story/ProgressionManager.h"
#include "meta/story/ProgressionTaskState.h"
#include "save/records/economy/ItemShopRecords.h"
#include "save/records/player/MapSaveRecords.h"
#include "support/MetaGame.h"

namespace mirrowen {
namespace {

// A lantern that stands beside the fountain as its second look.
class DecorationTest : public MetaGame {
 protected:
  // The test content is added before MetaGame::SetUp(), so that the managers find it when they
  // start.
  void SetUp() override {
    fountain = make<MapUpgradeDefinition>();
    fountain->setId("testFountain");
    fountain->setGuid(Guid::unique());
    fountain->m_options = {make<MapUpgradeOption>(), make<MapUpgradeOption>()};
    CMS::map()->m_mapUpgrades->Add(fountain);
    lantern = make<ShopItemDefinitionUpgradeOption>();
    lantern->setId("testLantern");
    lantern->setGuid(Guid::unique());
    lantern->m_upgrade.setValue(fountain.get());
    // Points at the second of the fountain's two options, which is why the tests expect 1 as the
    // chosen index.
    lantern->m_optionIndex = 1;
    CMS::content()->m_shopItems->Add(lantern);
    MetaGame::SetUp();
  }
  void makeManagers() override {
    progression = add<ProgressionManager>();
    MetaGame::makeManagers();
    upgrades = add<MapUpgradeManager>();
    shop = add<ItemShopManager>();
    addStoryRewards(*rewards);
  }

  Ref<MapUpgradeDefinition> fountain;
  Ref<ShopItemDefinitionUpgradeOption> lantern;
  ProgressionManager* progression = nullptr;
  MapUpgradeManager* upgrades = nullptr;
  ItemShopManager* shop = nullptr;
};

TEST_F(DecorationTest, WhatIsBoughtStandsInTownAtOnce) {
  std::vector<std::string> told;
  shellBus->Add<UpgradeChoiceMadeEvent>(*clock, [&](const UpgradeChoiceMadeEvent& event) {
    told.push_back(event.id + " " + event.textOfChoice + " " + event.context);
  });
  // Before any choice the index is -1, as 0 is a real option.
  EXPECT_EQ(upgrades->CachePreviousSelectionForUpgrade(*fountain), -1);
  const auto reward = make<RewardItemShopItem>();
  reward->m_shopItem.setValue(lantern.get());
  rewards->ApplyReward(ApplyRewardData({reward}));
  // Exactly one event, though both a purchase and a choice come of the reward.
  EXPECT_EQ(told, std::vector<std::string>{"testFountain 1 initial"});

  restart();
  EXPECT_TRUE(shop->IsItemPurchased(*lantern));
  EXPECT_EQ(upgrades->LookupSelectedIndexForUpgrade(*fountain), 1);
  EXPECT_EQ(upgrades->CachePreviousSelectionForUpgrade(*fountain), 1);
  const auto isActive = [&] { return !upgrades->GenerateActiveUpgradeList().empty(); };
  EXPECT_TRUE(isActive());
  // Ignoring is counted: after two calls a single UnIgnoreMapUpgrade() leaves the place ignored.
  upgrades->IgnoreMapUpgrade(*fountain);
  upgrades->IgnoreMapUpgrade(*fountain);
  upgrades->UnIgnoreMapUpgrade(*fountain);
  EXPECT_FALSE(isActive());
}

// Content that was withdrawn may come back, and then the player still has what they bought.
TEST_F(DecorationTest, PurchasesOutliveTheirContent) {
  shop->PurchaseItem(*lantern);
  // The fixture's own references keep both definitions alive, so the same objects can be added
  // again below.
  CMS::content()->m_shopItems->Remove(*lantern);
  CMS::map()->m_mapUpgrades->Remove(*fountain);
  restart();
  EXPECT_TRUE(upgrades->GenerateActiveUpgradeList().empty());
  const auto bench = make<ShopItemDefinition>();
  bench->setId("testBench");
  // New records are written while the old ones point to nothing. This must not drop the lantern or
  // the fountain's choice from the save.
  shop->PurchaseItem(*bench);
  upgrades->RecordMapUpgradeResult(*CMS::map()->m_mapUpgrades->GetById("flowerStall"), 2);

  CMS::content()->m_shopItems->Add(lantern);
  CMS::map()->m_mapUpgrades->Add(fountain);
  restart();
  EXPECT_TRUE(shop->IsItemPurchased(*lantern));
  EXPECT_EQ(upgrades->LookupSelectedIndexForUpgrade(*fountain), 1);
}

// Older versions knew items by their guid, and may have written a place twice.
TEST_F(DecorationTest, OldSavesHoldWhatTheyHeld) {
  const auto bought = make<ItemShopPurchaseRecordDto>();
  // Only the guid is filled in, so the shop has to find the lantern by it.
  bought->m_item = lantern->guid();
  player->itemShop.UpdatePurchaseRecords({bought});
  const auto before = make<MapUpgradeRecordDto>(), now = make<MapUpgradeRecordDto>();
  // Two records for one place: the first keeps its default index, the second says 1, and the later
  // one has to win.
  before->m_upgrade = now->m_upgrade = fountain->guid();
  now->m_selectedIndex = 1;
  player->mapUpgrades.UpdateUpgradeRecords({before, now});
  // The records were put in after the shop had started, so it has to read them again.
  shop->Initialize();
  EXPECT_TRUE(shop->IsItemPurchased(*lantern));
  EXPECT_EQ(upgrades->LookupSelectedIndexForUpgrade(*fountain), 1);
}

TEST_F(DecorationTest, ATaskTellsOfChoicesAsTheyWereMade) {
  std::vector<std::string> told;
  shellBus->Add<UpgradeChoiceMadeEvent>(*clock, [&](const auto& event) { told.push_back(event.id); });
  const auto task = make<ProgressionTaskState>(
      dynamic_cast<IGoalChildNode&>(*progression->storyProgressionPath()->path().currentNode()));
  const MapUpgradeDefinition& stall = *CMS::map()->m_mapUpgrades->GetById("flowerStall");
  // The stall is chosen twice, with the fountain between. The later choice replaces the earlier
  // one and takes its place in the order, so the fountain is told first and the stall ends at 2.
  task->AddUpgrade(stall, 0);
  task->AddUpgrade(*fountain, 1);
  task->AddUpgrade(stall, 2);
  task->ProgressUnlocked();
  // The second commit must tell nothing, or the list below would hold four names.
  for (int i = 0; i < 2; ++i) task->CommitComplete();
  EXPECT_EQ(told, (std::vector<std::string>{"testFountain", "flowerStall"}));
  EXPECT_EQ(upgrades->LookupSelectedIndexForUpgrade(stall), 2);
}

TEST_F(DecorationTest, SupportGivesAllThatItKnows) {
  const auto things = make<RewardItemSupportShopItem>();
  // The unknown id comes first on purpose: it has to be passed over without keeping the lantern
  // from being given.
  things->m_itemIds = {"no such thing", lantern->id()};
  rewards->ApplyReward(ApplyRewardData({things}));
  EXPECT_TRUE(shop->IsItemPurchased(*lantern));
}

TEST_F(DecorationTest, SupportCanMoveThePlayerInTheStory) {
  const auto gift = make<RewardItemSupportProgressionAdjustment>();
  // The same form of address in which the player's place in the story is read back, and no task
  // has to be played or paid to get there.
  gift->m_progression = "2.1";
  rewards->ApplyReward(ApplyRewardData({gift}));
  EXPECT_EQ(player->CurrentStoryAddress(), "2.1");
}

}  // namespace
}  // namespace mirrowen
