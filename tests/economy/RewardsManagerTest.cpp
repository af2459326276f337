/*
 * Tests how rewards are granted, put off, split, grouped and reported. A grant goes through
 * ApplyReward, which raises one event for each reward given and then one claim that sums up the
 * grant, and the fixture records both. A reward whose kind can't be given yet is saved and tried
 * again by GiveWaitingRewards after a restart. Kinds registered with AddKind bring a check and a
 * function that gives, and the tests add them again after each restart, before the waiting rewards
 * are given.
 */
#include <gtest/gtest.h>

#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/rewards/CollectionRewards.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/rewards/SupportGifts.h"
#include "economy/RewardEvents.h"
#include "economy/RewardItemExtensions.h"
#include "economy/RewardScope.h"
#include "meta/IRewardPresenter.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "save/SupportCase.h"
#include "support/ConsoleRecorder.h"
#include "support/MetaGame.h"

namespace mirrowen {
namespace {

Ref<RewardItem> of(CurrencyId currency, int32_t amount) { return CreateCurrencyReward(currency, amount); }

class RewardsManagerTest : public MetaGame {
 protected:
  // Fills applied with one entry for each reward given, and claimed with one for each grant that
  // is reported.
  void SetUp() override {
    MetaGame::SetUp();
    shellBus->Add<RewardAppliedEvent>(*clock, [this](const RewardAppliedEvent& event) {
      applied.emplace_back(event.reward->recordType().name);
    });
    shellBus->Add<GameEvents::RewardsClaimed>(
        *clock, [this](const GameEvents::RewardsClaimed& event) { claimed.push_back(event); });
  }

  std::vector<std::string> applied;
  std::vector<GameEvents::RewardsClaimed> claimed;
};

using Wallet = std::vector<std::pair<std::string, int32_t>>;

TEST_F(RewardsManagerTest, GivesEveryRewardAndCountsTheGrant) {
  player->RegisterObserver(ModelChangeObserverKeys::LocalStorage);
  // Clears the changes made so far, so that HasChanges below speaks for the grant.
  player->HandleChanges(ModelChangeObserverKeys::LocalStorage);
  const auto energy = of(CurrencyId::Energy, 20), gems = of(CurrencyId::Gems, 5);
  // The null and the generic asset are passed over without an event. The same gems are in the list
  // twice and count twice: 30 + 5 + 5 = 40, which the claim sums up as one entry of 10.
  rewards->ApplyReward(ApplyRewardData({energy, gems, nullptr, make<RewardItemGenericAsset>(), gems}));
  EXPECT_EQ(balance(CurrencyId::Energy), 120);
  EXPECT_EQ(balance(CurrencyId::Gems), 40);
  EXPECT_EQ(applied, (std::vector<std::string>{"RewardItemEnergy", "RewardItemGem", "RewardItemGem"}));
  ASSERT_EQ(claimed.size(), 1u);
  EXPECT_EQ(claimed[0].rewardId, "Energy");
  EXPECT_EQ(claimed[0].wallet.Items(), (Wallet{{"energy", 20}, {"gems", 10}}));
  EXPECT_TRUE(player->HasChanges(ModelChangeObserverKeys::LocalStorage));

  // A grant for this reason is not reported as a claim, and neither is an empty one, so the count
  // stays at 1.
  rewards->ApplyReward(ApplyRewardData({gems}, {}, RewardReasonCollectionFeature::CollectionPrestige()));
  rewards->ApplyReward(ApplyRewardData({}));
  EXPECT_EQ(claimed.size(), 1u);
}

// A listener that grants something itself doesn't mix up the counts.
TEST_F(RewardsManagerTest, GrantsMayNest) {
  metaBus->Add<RewardAppliedEvent>(*clock, [this](const RewardAppliedEvent& event) {
    // The check for "outer" keeps the listener from answering its own grant, which raises the same
    // event, without end.
    if (event.rewardId == "outer") rewards->ApplyReward(ApplyRewardData({of(CurrencyId::Coins, 1)}));
  });
  rewards->ApplyReward(ApplyRewardData({of(CurrencyId::Gems, 5)}, {}, {}, "outer"));
  ASSERT_EQ(claimed.size(), 2u);
  // The inner grant is finished while the outer is still under way, so its claim comes first. Each
  // wallet holds only what its own grant gave.
  EXPECT_EQ(claimed[0].wallet.Items(), (Wallet{{"coins", 1}}));
  EXPECT_EQ(claimed[1].wallet.Items(), (Wallet{{"gems", 5}}));
}

TEST_F(RewardsManagerTest, WhatNobodyCanTakeNowWaitsForItsDay) {
  // Static, so the lambdas below can read it without capturing it. It keeps its value when the
  // test is repeated in one process, hence the assignment that follows.
  static bool isSeason;
  isSeason = false;
  rewards->AddKind<RewardItemSeasonPremiumPass>(
      [](const RewardItemSeasonPremiumPass&, const ApplyRewardData&) { return isSeason; },
      [](RewardItemSeasonPremiumPass&, const ApplyRewardData&, WalletEventData& wallet) {
        wallet.Add("pass", 1);
      });
  const ApplyRewardData gift({make<RewardItemSeasonPremiumPass>(), of(CurrencyId::Gems, 5)});
  ConsoleRecorder console;
  // CanApply asks whether all of it can be given now, and the pass can't. ApplyReward still
  // succeeds: the gems arrive at once, 30 + 5 = 35, and the pass is put aside.
  EXPECT_FALSE(rewards->CanApply(gift));
  EXPECT_TRUE(rewards->ApplyReward(gift));
  EXPECT_EQ(balance(CurrencyId::Gems), 35);
  EXPECT_EQ(claimed[0].wallet.Items(), (Wallet{{"gems", 5}}));
  // Three starts: on the first the pass still can't be given and waits on, on the second it is
  // given, and on the third nothing is left. That makes one more claim, not two, and the gems
  // aren't given again.
  for (const bool isItsDay : {false, true, true}) {
    isSeason = isItsDay;
    restart();
    rewards->AddKind<RewardItemSeasonPremiumPass>(
        [](const RewardItemSeasonPremiumPass&, const ApplyRewardData&) { return isSeason; },
        [](RewardItemSeasonPremiumPass&, const ApplyRewardData&, WalletEventData& wallet) {
          wallet.Add("pass", 1);
        });
    rewards->GiveWaitingRewards();
  }
  ASSERT_EQ(claimed.size(), 2u);
  EXPECT_EQ(claimed[1].wallet.Items(), (Wallet{{"pass", 1}}));
  EXPECT_EQ(balance(CurrencyId::Gems), 35);

  // What content has no currency for, and what no room gives, is told; the rest is given.
  console.errors.clear();
  // The first two rewards log an error each and don't keep the gem behind them from being given,
  // 35 + 1 = 36.
  rewards->ApplyReward(ApplyRewardData(
      {of(CurrencyId::HalloweenPoints, 1), make<RewardItemTipJar>(), of(CurrencyId::Gems, 1)}));
  EXPECT_EQ(console.errors.size(), 2u);
  EXPECT_EQ(balance(CurrencyId::Gems), 36);
}

TEST_F(RewardsManagerTest, WhatHasToWaitIsNotSeenFlying) {
  // Notes which rewards it is asked to show. It returns no queue, so the grant must also work
  // without one.
  struct Screen final : Object, IRewardPresenter {
    Ref<MergerRewardUISequenceQueue> QueueRewards(const Rewards& flying,
                                                  const std::vector<SceneObject*>&,
                                                  FlySourceType) override {
      for (const auto& reward : flying) seen.emplace_back(reward->recordType().name);
      return nullptr;
    }
    void Play(const Ref<MergerRewardUISequenceQueue>&) override {}
    void Drop(const Ref<MergerRewardUISequenceQueue>&) override {}
    std::vector<std::string> seen;
  };
  const auto screen = make<Screen>();
  Injection::Map<IRewardPresenter>(screen);
  // The check always says no, so the pass has to wait and only the gem may be shown.
  rewards->AddKind<RewardItemSeasonPremiumPass>([](auto&, const auto&) { return false; },
                                                [](auto&, const auto&, auto&) {});
  rewards->ApplyRewardWithRewardUIQueue(
      ApplyRewardData({make<RewardItemSeasonPremiumPass>(), of(CurrencyId::Gems, 5)}), {}, FlySourceType::UI);
  EXPECT_EQ(screen->seen, std::vector<std::string>{"RewardItemGem"});
}

// Whatever else waits with it. One that fails waits on.
TEST_F(RewardsManagerTest, WhatWaitsIsGivenAsSoonAsItCanBe) {
  // Shared with the lambdas through static storage and therefore set anew at the start of the
  // test.
  static bool hasRoom, isBroken;
  static std::vector<std::string> given;
  hasRoom = false;
  isBroken = true;
  given.clear();
  const auto addKinds = [this] {
    // The pass can never be given. It waits in the same grant ahead of the item, to show that it
    // doesn't hold the item up.
    rewards->AddKind<RewardItemSeasonPremiumPass>([](auto&, const auto&) { return false; },
                                                  [](auto&, const auto&, auto&) {});
    rewards->AddKind<RewardItemGameEntity>([](auto&, const auto&) { return hasRoom; },
                                           [](RewardItemGameEntity& things, const auto&, auto&) {
                                             // Throws before anything is noted, as a kind would
                                             // that fails halfway through a start.
                                             if (isBroken) throw std::runtime_error("no board");
                                             // The item has been through the save by now, so this
                                             // also shows that it still finds its definition.
                                             const GameEntityDefinition* item =
                                                 things.m_items.at(0)->GetGameEntityDefinition();
                                             given.push_back(item ? item->id() : "nothing");
                                           });
  };
  const ConsoleRecorder console;
  const auto gift = make<RewardItemSupportGameEntity>();
  gift->m_entityIds = {"hook"};
  addKinds();
  rewards->ApplyReward(ApplyRewardData(
      {make<RewardItemSeasonPremiumPass>(), RewardItemExtensions::ConvertSupportGameEntity(*gift)}));
  hasRoom = true;
  // On the first start giving fails and the item goes on waiting, on the second it is given, and
  // on the third it is gone from the list. It must therefore turn up exactly once.
  for (const bool fails : {true, false, false}) {
    isBroken = fails;
    restart();
    addKinds();
    rewards->GiveWaitingRewards();
  }
  EXPECT_EQ(given, std::vector<std::string>{"hook"});
}

// A picture or a scene that is only shown beside it doesn't count.
TEST_F(RewardsManagerTest, AGrantOfWhichNothingWorksMayBeTriedAgain) {
  // There is no check here, so the reward is tried at once and throws. As nothing else in the
  // grant counts, ApplyReward returns false and the caller knows that it may try again.
  rewards->AddKind<RewardItemSeasonPremiumPass>(
      nullptr, [](auto&, const auto&, auto&) { throw std::runtime_error("no season"); });
  const ConsoleRecorder console;
  EXPECT_FALSE(rewards->ApplyReward(ApplyRewardData(
      {make<RewardItemGenericAsset>(), make<RewardItemCutscene>(), make<RewardItemSeasonPremiumPass>()})));
}

TEST_F(RewardsManagerTest, TheTipJarTakesWhatFits) {
  setBalance(CurrencyId::TipJarPoints, 290);
  // The jar holds 300. Of the first 30 points 10 fit, of the second none, and the claim reports
  // the 10 that went in rather than the 60 offered.
  rewards->ApplyReward(ApplyRewardData({of(CurrencyId::TipJarPoints, 30), of(CurrencyId::TipJarPoints, 30)}));
  EXPECT_EQ(balance(CurrencyId::TipJarPoints), 300);
  EXPECT_EQ(claimed[0].wallet.Items(), (Wallet{{"tips", 10}}));
  // A balance already above the limit gets nothing more, but it isn't cut down to 300 either.
  setBalance(CurrencyId::TipJarPoints, 320);
  rewards->ApplyReward(ApplyRewardData({of(CurrencyId::TipJarPoints, 30)}));
  EXPECT_EQ(balance(CurrencyId::TipJarPoints), 320);
}

TEST_F(RewardsManagerTest, PacksAreGrantedOneByOne) {
  const auto packs = [](int32_t amount) {
    const auto pack = make<RewardItemCollectionPack>();
    pack->m_rewardAmount = amount;
    pack->m_guid = "own";
    return pack;
  };
  // A pack with an amount becomes that many single ones, at most 100: 3 + 0 + 1 + 100 = 104. The
  // limit keeps a wrong amount from filling the memory.
  const ApplyRewardData data({packs(3), packs(0), packs(1), packs(INT32_MAX)});
  EXPECT_EQ(data.rewardItems.size(), 104u);
  // The packs split from one lose its guid, as they would otherwise all share it. The pack with an
  // amount of 1, at position 3 after the first three, keeps its own.
  EXPECT_EQ(static_cast<RewardItemCollectionPack&>(*data.rewardItems[0]).m_guid, "");
  EXPECT_EQ(static_cast<RewardItemCollectionPack&>(*data.rewardItems[3]).m_guid, "own");
}

TEST_F(RewardsManagerTest, SupportCanLookUpItsGifts) {
  std::vector<GameEvents::SupportCase> cases;
  shellBus->Add<GameEvents::SupportCase>(*clock, [&](const auto& event) { cases.push_back(event); });
  const auto items = make<RewardItemSupportShopItem>();
  items->m_itemIds = {"bench", "lantern"};
  ConsoleRecorder console;
  // Each reward gets its own support case, and several shop items in one reward are named together
  // in one.
  rewards->ApplyReward(ApplyRewardData({of(CurrencyId::Gems, 5), items}, RewardContext::CustomerSupport()));
  ASSERT_EQ(cases.size(), 2u);
  EXPECT_EQ(cases[0].currencyId, CurrencyId::Gems);
  EXPECT_EQ(cases[1].itemName, "bench, lantern");
  ApplyRewardData letter({of(CurrencyId::Coins, 7)});
  // The reward source alone is enough to have the grant reported to support, without the context
  // used above.
  letter.rewardSource = RewardSource::CustomerSupport;
  rewards->ApplyReward(letter);
  ASSERT_EQ(cases.size(), 3u);
  EXPECT_EQ(cases[2].currencyId, CurrencyId::Coins);
}

TEST_F(RewardsManagerTest, GroupsAndConvertsRewards) {
  const auto item = make<RewardItemGameEntity>();
  // The two amounts of coins become one of 13. Currencies come after the other rewards, so the
  // item moves to the front although it was second.
  const Rewards grouped = RewardItemExtensions::GroupRewards(
      {of(CurrencyId::Coins, 10), item, of(CurrencyId::Gems, 5), of(CurrencyId::Coins, 3)});
  ASSERT_EQ(grouped.size(), 3u);
  EXPECT_EQ(grouped[0], item);
  EXPECT_EQ(grouped[1]->m_rewardAmount, 13);
  EXPECT_EQ(grouped[2]->m_rewardAmount, 5);

  const auto gift = make<RewardItemSupportGameEntity>();
  gift->m_entityIds = {"hook", "tulip"};
  gift->m_rewardAmount = 3;
  gift->m_boardId = "main";
  // Two ids give two items within one reward, while its amount of 3 and its board are carried over
  // unchanged. The name shown is that of the first item.
  const Rewards resolved = RewardItemExtensions::ResolveRewardReferences({gift});
  const auto& reward = dynamic_cast<const RewardItemGameEntity&>(*resolved[0]);
  EXPECT_EQ(reward.BoardId(), "main");
  EXPECT_EQ(reward.m_items.size(), 2u);
  EXPECT_EQ(reward.m_rewardAmount, 3);
  EXPECT_EQ(RewardItemExtensions::GetPrettyName(reward), "Hook");
  EXPECT_EQ(RewardItemExtensions::GetPrettyName(*grouped[2]), "5 Gems");
}

// A flag holds as long as a scope that set it is alive. The end of the inner scope must not clear
// what the outer still needs, so scopes with the same flag have to be counted. Each one needs a
// name here, since an unnamed object would end with its own statement.
TEST(RewardScopeTest, HoldsUntilTheLastOneEnds) {
  const RewardScope none(RewardScopeFlags::None);
  EXPECT_EQ(RewardScope::Flags(), RewardScopeFlags::None);
  {
    const RewardScope outer(RewardScopeFlags::PrioritiseInItemQueue);
    { const RewardScope inner(RewardScopeFlags::PrioritiseInItemQueue); }
    EXPECT_EQ(RewardScope::Flags(), RewardScopeFlags::PrioritiseInItemQueue);
  }
  EXPECT_EQ(RewardScope::Flags(), RewardScopeFlags::None);
}

}  // namespace
}  // namespace mirrowen
