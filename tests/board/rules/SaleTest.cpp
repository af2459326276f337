/*
 * Checks selling, buying back, queued items and bubbles on a board with a purse. A test starts a
 * player action with start, fills in its fields and runs frames so that the rules take it up; then
 * it compares cells, balances and the queue. BubbleTest builds on this by bringing up a real
 * bubble through a merge, and BubbleAdTest adds a service for rewarded ads. Actions only ask: a
 * purchase that can't be paid leaves everything as it was.
 */
#include <gtest/gtest.h>

#include "board/GameEntityDtoUtil.h"
#include "board/GameEvents.h"
#include "board/hud/ItemActions.h"
#include "board/managers/BonusItemManager.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "economy/AdsManager.h"
#include "meta/IProgressionManager.h"
#include "save/records/board/BoardItemSaveRecords.h"
#include "state/progression/ProgressionNode.h"
#include "support/BoardGame.h"
#include "support/ConsoleRecorder.h"
#include "support/EndlessAds.h"

namespace mirrowen {
namespace {

class SaleTest : public BoardGame {
 protected:
  // Creates the action and hands back its component, so that the caller can fill in the fields.
  // That has to happen before the next frame, when the rules read it.
  template <class Action>
  Action& start() {
    return contexts->playerMove().entityFactory().CreateAction<Action>(nullptr).template get<Action>();
  }
  // Asks for the item that Peek offers. This is an attempt, so the item stays on offer if the
  // player can't pay.
  void buyBack() {
    auto& attempt = start<AttemptBuybackBoardItemAction>();
    attempt.entityDto = Ref<GameEntityDto>(handler->buyback()->Peek());
    frame();
  }
  // Turns ids into records without looking them up, so an id that no item has gets into the queue
  // as well.
  void queue(std::initializer_list<const char*> items) {
    std::vector<Ref<GameEntityDto>> records;
    for (const char* id : items) records.push_back(GameEntityDtoUtil::CreateGameEntityDto(std::string(id)));
    board->itemQueue()->AddItems(std::move(records), false);
  }
};

TEST_F(SaleTest, ASoldItemComesBackForWhatItBrought) {
  GameEntity& peach = put("peach", {2, 2});
  frame();
  const float before = balance(CurrencyId::Coins);
  start<SellBoardItemAction>().entity = &peach;
  start<SellBoardItemAction>().entity = &peach;  // a second tap in the same frame
  frame(3);
  // Both taps refer to the same peach, yet it is paid for once: 5 coins, not 10.
  const float price = balance(CurrencyId::Coins) - before;
  EXPECT_EQ(price, 5);
  EXPECT_EQ(at({2, 2}), "");

  buyBack();
  EXPECT_EQ(at({2, 2}), "peach");
  EXPECT_EQ(balance(CurrencyId::Coins), before);
  // What was bought back is no longer on offer.
  EXPECT_FALSE(handler->buyback()->Peek());
}

TEST_F(SaleTest, WhatIsWorthNothingIsToldInCoins) {
  // Starts as None, so the check fails both if no sale is told and if it is told without a
  // currency.
  CurrencyId told = CurrencyId::None;
  metaBus->Add<GameEvents::ObjectSold>(*clock, [&](const auto& sale) { told = sale.currencyId; });
  GameEntity& herb = put("herb", {2, 2});
  frame();
  start<SellBoardItemAction>().entity = &herb;
  frame(3);
  EXPECT_EQ(told, CurrencyId::Coins);
}

TEST_F(SaleTest, OnAFullBoardTheReturningItemTakesItsCell) {
  GameEntity& peach = put("peach", {2, 2});
  frame();
  start<SellBoardItemAction>().entity = &peach;
  frame(3);
  // Fills every cell, including {2, 2}, which the sold peach has left.
  for (const GameGridNode* node : handler->grid()->GetNodes()) put("luggage", node->position);
  frame();
  // With no coins the attempt changes nothing: the luggage stays and the peach is still on offer.
  setBalance(CurrencyId::Coins, 0);
  buyBack();
  EXPECT_EQ(at({2, 2}), "luggage");
  EXPECT_TRUE(handler->buyback()->Peek());
  setBalance(CurrencyId::Coins, 100);
  frame(3);
  buyBack();
  frame(3);
  EXPECT_EQ(at({2, 2}), "peach");
  // The luggage that had to make room went into the queue.
  EXPECT_EQ(board->itemQueue()->GetAllItems().size(), 1u);

  // Unless a bubble is there: then it waits.
  start<SellBoardItemAction>().entity = handler->grid()->GetEntity({2, 2});
  frame(3);
  put("tulip", {2, 2});
  put("bubbles", {2, 2});
  frame();
  buyBack();
  frame(3);
  EXPECT_EQ(at({2, 2}), "bubbles+tulip");
  // This time the peach itself joined the luggage there, as neither the bubble nor the tulip in it
  // may be pushed out.
  EXPECT_EQ(board->itemQueue()->GetAllItems().size(), 2u);
}

TEST_F(SaleTest, CoinsOnTheBoardAreTakenWithATap) {
  GameEntity& coin = put("coin", {2, 2});
  frame();
  const float before = balance(CurrencyId::Coins);
  tap(coin);
  frame(3);
  EXPECT_GT(balance(CurrencyId::Coins), before);
  EXPECT_EQ(contexts->game().count(), 0u);
}

// Four records wait, and each attempt places one. The first passes over the unknown item at the
// front and places the rose, leaving three; the second passes over both unknown ones and places
// the tulip. The unknown records stay in the queue rather than being lost.
TEST_F(SaleTest, WhatWaitsIsPlacedUnlessNobodyKnowsItAnyMore) {
  queue({"forgotten"});
  queue({"rose", "forgotten"});
  queue({"tulip"});
  ConsoleRecorder console;
  start<QueuedItemPlaceAttemptAction>();
  frame(3);
  EXPECT_EQ(census(), (std::map<std::string, int>{{"rose", 1}}));
  EXPECT_EQ(board->itemQueue()->GetAllItems().size(), 3u);
  start<QueuedItemPlaceAttemptAction>();
  frame(3);
  EXPECT_EQ(census(), (std::map<std::string, int>{{"rose", 1}, {"tulip", 1}}));
  EXPECT_EQ(board->itemQueue()->GetAllItems().size(), 2u);
}

TEST_F(SaleTest, AGeneratorThatHasWaitedIsReadyForUse) {
  queue({"bucket"});
  start<QueuedItemPlaceAttemptAction>();
  frame(3);
  // Nothing here fills the bucket by hand, so its inventory must come with its placement from the
  // queue.
  const auto filled = GameMatcher().AllOf<GeneratorComponent, GeneratorInventoryComponent>();
  EXPECT_EQ(contexts->game().GetGroup(filled).count(), 1u);
}

// Starts each test with a tulip at {3, 3}, made by merging two blossoms, and a bubble holding a
// second tulip at {3, 4}. The bubble and the item in it are two entities: bubble points to the
// first, and its FollowComponent leads to the second.
class BubbleTest : public SaleTest {
 protected:
  void SetUp() override {
    SaleTest::SetUp();
    levelUp(10);
    // The player has just opened one with a blossom in it, so the next merge of it makes another.
    board->bonusItemManager()->RegisterPurchase(*definition("blossom"));
    GameEntity& dragged = put("blossom", {0, 0});
    put("blossom", {3, 3});
    frame();
    drop(dragged, {3, 3});
    frame(3);
    // A fatal failure in SetUp keeps the test body from running, so no test goes on with a null
    // bubble.
    ASSERT_EQ(at({3, 4}), "bubbles+tulip");
    for (GameEntity* item : contexts->game().GetEntities()) {
      if (item->has<BonusItemComponent>()) bubble = item;
    }
  }
  // Not owned. It must not be used any more once the bubble has burst or been sold.
  GameEntity* bubble = nullptr;
};

TEST_F(BubbleTest, AnOpenedBubbleLeavesItsItem) {
  bubble->set<TriggerComponent>(TriggerFlags::Unlock);
  frame(3);
  EXPECT_EQ(at({3, 4}), "tulip");
}

TEST_F(BubbleTest, NothingMergesOutOfABubble) {
  // Drags the tulip out of its bubble onto the loose one. Two of a kind would merge otherwise, so
  // both still being there shows that the drop was refused.
  drop(*bubble->get<FollowComponent>().entity, {3, 3});
  frame(3);
  EXPECT_EQ(census()["tulip"], 2);
}

TEST_F(BubbleTest, ASoldBubbleLeavesACoin) {
  // Unlike Unlock, this takes the tulip along with the bubble.
  bubble->set<TriggerComponent>(TriggerFlags::BubbleSold);
  frame(3);
  EXPECT_EQ(at({3, 4}), "coin");
}

TEST_F(BubbleTest, TheItemInItIsBoughtOnceOrSold) {
  GameEntity& item = *bubble->get<FollowComponent>().entity;
  const std::vector<ItemOffer> offers = ItemActions::GetOffers(item);
  ASSERT_EQ(offers.size(), 2u);
  EXPECT_EQ(offers[0].action, ItemAction::BurstBubble);
  EXPECT_EQ(offers[1].action, ItemAction::SellBubble);
  EXPECT_EQ(offers[1].price, 1) << "what the coin that it leaves is worth";
  int32_t told = 0;
  metaBus->Add<GameEvents::BubbleItemPurchased>(*clock, [&](const auto& event) { told = event.cost; });
  setBalance(CurrencyId::Gems, 100);
  // All three come before the next frame. Only the first may count: the gems are taken once, and
  // the sale that follows must not turn the paid item into a coin.
  for (const ItemAction action : {ItemAction::BurstBubble, ItemAction::BurstBubble, ItemAction::SellBubble}) {
    ItemActions::Execute(action, item);
  }
  pass(TimeSpan::fromSeconds(100));  // its time ends with the payment
  frame(3);
  EXPECT_EQ(at({3, 4}), "tulip");
  EXPECT_EQ(balance(CurrencyId::Gems), 100 - float(offers[0].price));
  EXPECT_EQ(told, offers[0].price);
}

class BubbleAdTest : public BubbleTest {
 protected:
  // The service is a member built with the fixture, so it is there when this runs. It is entered
  // in services before AdsManager is added, and its SDK is started after that.
  void makeManagers() override {
    BubbleTest::makeManagers();
    services->ads = service.get();
    add<AdsManager>();
    service->InitialiseSdk();
  }
  const Ref<EndlessAds> service = make<EndlessAds>();
};

TEST_F(BubbleAdTest, AnAdPaysForASmallBubbleAndNothingElseDoesMeanwhile) {
  GameEntity& item = *bubble->get<FollowComponent>().entity;
  setBalance(CurrencyId::Gems, 100);
  put("peach", {6, 6});
  put("bubbles", {6, 6});
  frame();
  // The first round closes the ad early: the bubble stays and the ad is offered again. The second
  // earns the reward and frees the tulip. Trying to burst the bubble with gems while the ad runs
  // has no effect, which is why all 100 are left.
  for (const RewardedAdEndState end : {RewardedAdEndState::Dismissed, RewardedAdEndState::RewardGiven}) {
    EXPECT_EQ(at({3, 4}), "bubbles+tulip");
    ASSERT_EQ(ItemActions::GetOffers(item).at(1).action, ItemAction::WatchAd);
    ItemActions::Execute(ItemAction::WatchAd, item);
    ItemActions::Execute(ItemAction::BurstBubble, item);
    pass(TimeSpan::fromSeconds(40));  // the second time none has any left
    frame();
    service->end(end);
    frame(3);
  }
  EXPECT_EQ(at({3, 4}), "tulip");
  EXPECT_EQ(at({6, 6}), "bubbles+peach") << "nobody could look after it";
  EXPECT_EQ(balance(CurrencyId::Gems), 100);
}

TEST_F(BubbleTest, ABubbleBurstsUnlessThePlayerIsAtIt) {
  GameEntity& item = *bubble->get<FollowComponent>().entity;
  // A selected item counts as being attended to, so its bubble outlasts its time. As soon as the
  // selection goes, the overdue bubble bursts and takes the tulip with it.
  item.set<SelectedComponent>();
  pass(TimeSpan::fromSeconds(100));
  frame(3);
  EXPECT_EQ(at({3, 4}), "bubbles+tulip");
  item.remove<SelectedComponent>();
  frame(3);
  EXPECT_EQ(at({3, 4}), "");
}

}  // namespace
}  // namespace mirrowen
