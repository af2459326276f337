/*
 * Follows customers from an order to the card that shows it: who stands first, what a tap serves,
 * how the row scrolls, and which guest stands where. Most tests add orders to the board's order
 * manager and let frames pass until the goals controller has built or moved the cards. Many set an
 * order ready by hand instead of producing its items. The layout tests then measure rectangles on
 * the screen, and a few fill a card from its template without using the row at all.
 */
#include <gtest/gtest.h>

#include <set>

#include "board/GameEntityDtoUtil.h"
#include "board/hud/CoreDeeplinkController.h"
#include "board/hud/MergerUIGoalTargetItem.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/managers/ItemQueueManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/NarrativeOrderManager.h"
#include "board/orders/OrderEvents.h"
#include "board/screen/GameplayScreenController.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/orders/ProgressionDatabase.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/ScrollView.h"
#include "meta/cutscenes/CutsceneQueueItem.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "meta/story/ProgressionHandlingTask.h"
#include "support/ConsoleRecorder.h"
#include "support/FakeLiveOps.h"
#include "support/OpenBoard.h"
#include "ui/input/UILayerUtil.h"

namespace mirrowen {
namespace {

class CustomersTest : public OpenBoard {
 protected:
  void SetUp() override {
    OpenBoard::SetUp();
    // Subscribed before waiting for the customers, so a report sent while they arrive would be
    // counted too.
    shellBus->Add<CustomerOrderUpdated>(*world, [this](const CustomerOrderUpdated&) { ++reports; });
    // Waits for two cards but gives up after 600 frames, so that a board without customers fails
    // its test instead of hanging. The further 60 frames let the cards settle.
    for (int i = 0; i < 600 && cards().itemsByOrder().size() < 2; ++i) frame();
    frame(60);
  }
  MergerUIGoalsController& cards() const { return *screen->goalsController(); }
  std::vector<Ref<GameplayOrder>> orders() const { return board().orders()->GetCurrentActiveOrders(); }

  // A cell rather than an item: what lies there changes as the tests merge into it.
  static constexpr Vector2Int buriedHerb{5, 4};
  int reports = 0;
};

TEST_F(CustomersTest, WhoCanBeServedComesFirstAndIsServedByATap) {
  ASSERT_GE(orders().size(), 2u);
  EXPECT_EQ(cards().GetFirstReadyCustomer(), nullptr);
  // The first lesson goes on with the herb, so nobody may want it. What comes of it is for Tilda.
  drag(seedling, otherSeedling);
  frame(90);
  EXPECT_EQ(cards().GetFirstReadyCustomer(), nullptr);
  drag(otherSeedling, buriedHerb);
  frame(90);
  MergerUIGoalsCustomerItem* const ready = cards().GetFirstReadyCustomer();
  ASSERT_TRUE(ready);
  EXPECT_EQ(ready->object().siblingIndex(), 0u);
  EXPECT_EQ(reports, 1);
  EXPECT_FALSE(ready->m_thanks->activeSelf());
  // Holds the order beyond its completion, since it is still asked about after the card is gone.
  const Ref<GameplayOrder> order(ready->gameplayOrder());
  EXPECT_EQ(cards().GetGoalItemForObject(order.get()), ready);

  const float before = currencies->GetCurrency(CurrencyId::Coins)->GetValue();
  ready->AttemptCompletion();
  frame(20);
  EXPECT_TRUE(order->isCompleted());
  EXPECT_GT(currencies->GetCurrency(CurrencyId::Coins)->GetValue(), before);
  EXPECT_EQ(cards().GetCustomerForOrder(*order), ready);  // stays to say thanks
  EXPECT_EQ(cards().GetFirstReadyCustomer(), nullptr) << "no lesson points at them any more";
  // The thanks are over after this wait: the card leaves, and the second report comes.
  frame(120);
  EXPECT_EQ(cards().GetCustomerForOrder(*order), nullptr);
  EXPECT_EQ(reports, 2);
  EXPECT_EQ(at(buriedHerb), nullptr);
}

TEST_F(CustomersTest, AQuickFingerIsServedThoughTheThingStillFliesToItsCell) {
  drag(seedling, otherSeedling);
  frame(90);
  drag(otherSeedling, buriedHerb);
  frame(90);
  MergerUIGoalsCustomerItem* const ready = cards().GetFirstReadyCustomer();
  ASSERT_TRUE(ready);
  const Ref<GameplayOrder> order(ready->gameplayOrder());
  drag(Vector2Int{3, 3}, buriedHerb);  // the two change places
  // Makes sure that the wanted thing is still on its way when the customer is tapped. Had it
  // already landed, the test would prove nothing.
  ASSERT_TRUE(at({3, 3})->has<LockedComponent>());
  ready->AttemptCompletion();
  frame(60);
  EXPECT_TRUE(order->isCompleted());
}

TEST_F(CustomersTest, ATapAnywhereOnAReadyCardServesHoweverMuchIsWanted) {
  const auto& things = orders()[0]->GetCollectedGameEntityDefinitions();
  // The same thing three times, to make a card with several wishes on it.
  const auto order = make<TimedProceduralGameplayOrder>(
      std::vector{things[0], things[0], things[0]}, DateTime(), TimeSpan());
  board().orders()->AddActiveOrder(order, board().orders()->narrativeOrderManager()->narrativeSlot());
  frame(60);
  // Set by hand, so the three things needn't lie on the board.
  order->SetIsOrderReady(true);
  frame(60);
  stage->layOut();
  // Brings the card into view first, as a card scrolled out of the row couldn't be touched.
  cards().ScrollToOrder(*order);
  frame(60);
  const MergerUIGoalsCustomerItem& card = *cards().GetCustomerForOrder(*order);
  // The scroll has moved the card, so it is laid out again before it is measured.
  stage->layOut();
  const Rect area = UILayerUtil::CalculateScreenRect(card.object());
  // Touches the card near its left edge, in the middle and near its right edge, a fifth of its
  // height along. On a card 300 wide that is 30, 150 and 270 from its left side.
  for (const float across : {0.1f, 0.5f, 0.9f}) {
    const auto touched = stage->graphicsAt({area.x + area.width * across, area.y + area.height * 0.2f});
    ASSERT_FALSE(touched.empty());
    // What counts is the nearest button above the topmost graphic, since that is the one a finger
    // would press.
    const auto* button = touched.front()->object().findAbove<Button>();
    EXPECT_TRUE(button && &button->object() == card.m_orderReadyContainer.get()) << across;
  }
}

TEST_F(CustomersTest, WhateverTheyPayFitsTheirButtonsWhichCoverNobodyElses) {
  for (const Ref<GameplayOrder>& order : orders()) {
    // Two long amounts side by side, to make the payment wide.
    order->SetOverwriteRewards(
        {CreateCurrencyReward(CurrencyId::Coins, 1499), CreateCurrencyReward(CurrencyId::Gems, 100)});
    order->SetIsOrderReady(true);
    cards().GetCustomerForOrder(*order)->UpdateTargetsAndRewards();
  }
  frame(60);
  stage->layOut();
  // The right edge of the button before, so each button must begin where the last one ended or
  // further on. Starting from 0 also keeps the first one from beginning left of the screen.
  float end = 0;
  for (const Ref<SceneObject>& guest : cards().m_customerItemsContainer->children()) {
    const auto& card = *guest->find<MergerUIGoalsCustomerItem>();
    const Rect button = UILayerUtil::CalculateScreenRect(*card.m_orderReadyContainer);
    const Rect paid = UILayerUtil::CalculateScreenRect(*card.m_rewardsContainer);
    EXPECT_GE(button.x, end);
    // Together with the check of the right edge below, this keeps the payment within its own
    // button.
    EXPECT_GE(paid.x, button.x);
    end = button.x + button.width;
    EXPECT_LE(paid.x + paid.width, end);
  }
}

TEST_F(CustomersTest, TheirRowScrollsAndFadesOnlyWhereSomebodyIsHidden) {
  const ScrollView& row = *cards().m_goalItemsScrollRect;
  // Resizes the screen, scrolls to whoever is last in the row just then, and returns how far the
  // mask fades, where 0 means no fade.
  const auto scrollToLast = [&](Vector2 screen) {
    stage->setSize(screen);
    stage->layOut();
    const SceneObject& last = *cards().m_customerItemsContainer->children().back();
    cards().ScrollToOrder(*last.find<MergerUIGoalsCustomerItem>()->gameplayOrder());
    frame(30);
    return row.object().find<Mask>()->m_fadeIn;
  };
  // On a screen this wide everybody fits, so there is neither a fade nor anything to scroll.
  EXPECT_EQ(scrollToLast({4000, 1920}), 0);
  EXPECT_NEAR(row.m_content->m_anchoredPosition.x, 0, 0.01f);

  // Higher levels bring more customers, enough to overflow a narrow screen.
  for (int i = 0; i < 8; ++i) levelUp();
  for (int i = 0; i < 600 && cards().itemsByOrder().size() < 5; ++i) frame();
  EXPECT_GT(scrollToLast({1080, 1920}), 0);
  EXPECT_LT(row.m_content->m_anchoredPosition.x, 0);

  // Who is looked for stays in view, though somebody in a hurry comes, and leaves.
  const auto hurried = make<TimedProceduralGameplayOrder>(
      orders()[0]->GetCollectedGameEntityDefinitions(), DateTime(), TimeSpan());
  const float before = row.m_content->m_anchoredPosition.x;
  board().orders()->AddActiveOrder(hurried, board().orders()->narrativeOrderManager()->narrativeSlot());
  frame(60);
  // The content moves further to the left to make up for the card that came in before the one
  // looked for.
  EXPECT_LT(row.m_content->m_anchoredPosition.x, before - 1);
  scrollToLast({1080, 1920});
  // Sent by hand rather than waiting for the order to run out. The row must still be scrolled
  // afterwards and not jump back to its start.
  metaBus->Dispatch(OrderTimedOutEvent(*board().orders(), *hurried));
  frame(30);
  EXPECT_LT(row.m_content->m_anchoredPosition.x, -1);

  // Once he can be served he comes forward, and the row with him.
  const SceneObject& last = *cards().m_customerItemsContainer->children().back();
  last.find<MergerUIGoalsCustomerItem>()->gameplayOrder()->SetIsOrderReady(true);
  frame(30);
  EXPECT_NEAR(row.m_content->m_anchoredPosition.x, 0, 0.01f);

  // When many can be served at once, it stays with the first of them.
  frame(180);
  for (const Ref<GameplayOrder>& order : orders()) order->SetIsOrderReady(true);
  frame(30);
  EXPECT_NEAR(row.m_content->m_anchoredPosition.x, 0, 0.01f);
  for (const bool isReady : {false, true}) {
    // Looked up again in each round, since a change of readiness can reorder the cards.
    const SceneObject& hidden = *cards().m_customerItemsContainer->children().back();
    hidden.find<MergerUIGoalsCustomerItem>()->gameplayOrder()->SetIsOrderReady(isReady);
    frame(30);
    EXPECT_NEAR(row.m_content->m_anchoredPosition.x, 0, 0.01f) << "nor does it leave them for one more";
  }

  // It doesn't move away below a finger.
  cards().m_goalItemsScrollRect->dragBegin({.position = {500, 300}, .pressPosition = {540, 300}});
  scrollToLast({1080, 1920});
  EXPECT_NEAR(row.m_content->m_anchoredPosition.x, 0, 0.01f);
}

TEST_F(CustomersTest, WhoIsReadyAsTheBoardOpensStaysInSight) {
  stage->setSize({1080, 1920});
  const ScrollView& row = *cards().m_goalItemsScrollRect;
  // Stands for a row that hasn't been laid out yet. A scroll worked out from this size would be
  // far off, so the content must be back at its start once frames have passed.
  needRect(row.object()).m_sizeDelta = {100, 100};  // before its first frame
  cards().ScrollToOrder(*orders()[0]);
  frame(60);
  EXPECT_NEAR(row.m_content->m_anchoredPosition.x, 0, 0.01f);
}

TEST_F(CustomersTest, ManyShortcutsDontHideThemAndWhoLeavesMovesNobodyOutOfSight) {
  const ScrollView& row = *cards().m_goalItemsScrollRect;
  // The content moves to the left as the row scrolls, so the sign is turned to make the offset
  // grow with it.
  const auto offset = [&] { return -row.m_content->m_anchoredPosition.x; };
  for (int i = 0; i < 8; ++i) levelUp();
  for (int i = 0; i < 600 && cards().itemsByOrder().size() < 5; ++i) frame();
  // One wide block in place of many shortcuts, which pushes the customers to the right within the
  // same row.
  SceneObject& events = cards().m_deeplinkController->m_deeplinkContainer->createChild("events");
  events.add<RectTransform>();
  events.add<LayoutElement>().m_preferredWidth = 800;
  // Lays the stage out before each frame, so that the scrolling works with current sizes all the
  // way.
  const auto wait = [&](int frames) {
    for (int i = 0; i < frames; ++i) {
      stage->layOut();
      frame();
    }
  };
  stage->setSize({1080, 1920});
  cards().ScrollToTarget(nullptr, 0, 0);
  wait(60);
  const RectTransform& customers = needRect(*cards().m_customerItemsContainer);
  // In a view 1000 wide, the customers begin beyond 600 within the content, and the scroll must
  // bring their beginning to the left of 600 on the screen. The first check makes sure that the
  // shortcuts really are in the way.
  EXPECT_GT(customers.offsetMin().x, row.viewport().size().x * 0.6f);
  EXPECT_LT(customers.offsetMin().x - offset(), row.viewport().size().x * 0.6f);

  cards().ScrollToValue(0.5f);
  wait(60);
  const float before = offset();
  // The first customer leaves while the row stands half way, and it must rest where it was, give
  // or take one unit.
  board().orders()->CompleteOrder(*orders()[0]);
  wait(180);
  EXPECT_NEAR(offset(), before, 1);
}

TEST_F(CustomersTest, NobodyStandsBesideThemselvesWhenTheStorySendsThem) {
  const auto definition = make<StoryCustomerOrderDefinition>();
  definition->m_items = CMS::progression()->m_orders->GetById("firstPot")->m_items;
  const auto story = make<PredefinedNarrativeGameplayOrder>(*definition, CurrencyId::Coins);
  const Ref<GameplayOrder> other = orders()[0];
  // The story asks for somebody who already stands in the row, so one of the two orders has to
  // change its customer.
  story->customerDefinition = other->customerDefinition;
  EXPECT_TRUE(
      board().orders()->AddActiveOrder(story, board().orders()->narrativeOrderManager()->narrativeSlot()));
  frame(5);
  // The other order must get somebody else, not be left with nobody.
  ASSERT_TRUE(other->customerDefinition);
  EXPECT_NE(other->customerDefinition, story->customerDefinition);
  // The cards have to follow the orders, or the old face would stay on the screen.
  EXPECT_EQ(cards().GetCustomerForOrder(*other)->customer, other->customerDefinition);
  EXPECT_EQ(cards().GetCustomerForOrder(*story)->customer, story->customerDefinition);
  EXPECT_TRUE(cards().GetCustomerForOrder(*story)->m_thanks->activeSelf());
}

TEST_F(CustomersTest, AStoryCustomersPrizesAreSeenAfterTheFarewell) {
  const auto todo = make<ProgressionHandlingQueue>();
  const auto flights = make<MergerUIRewardController>();
  Injection::Map<ProgressionHandlingQueue>(todo);
  // One controller is mapped under both of its types, so that whoever asks for either gets the
  // same object.
  Injection::Map<MergerUIRewardController>(flights);
  Injection::Map<IRewardPresenter>(flights);
  // Cast as a reference, so an order of another kind throws here instead of giving null.
  auto& supper =
      dynamic_cast<StoryCustomerOrderDefinition&>(*CMS::progression()->m_orders->GetById("ferrySupper"));
  const auto story = make<PredefinedNarrativeGameplayOrder>(supper, CurrencyId::Coins);
  board().orders()->AddActiveOrder(story, board().orders()->narrativeOrderManager()->narrativeSlot());
  frame(5);
  story->SetCompleted();
  cards().GetCustomerForOrder(*story)->UpdateTargetsAndRewards();  // brings no second farewell
  // The order in the queue is what matters: first the farewell, then the prizes.
  ASSERT_EQ(todo->GetItems().size(), 2u);
  EXPECT_TRUE(dynamic_cast<CutsceneQueueItem*>(todo->GetItems()[0].get()));
  const auto* prizes = dynamic_cast<MergerRewardUISequenceQueue*>(todo->GetItems()[1].get());
  ASSERT_TRUE(prizes);
  EXPECT_EQ(prizes->RewardItems(), supper.m_additionalReward);
}

TEST_F(CustomersTest, WithoutCriticsTheOthersKeepComing) {
  const auto liveOps = make<FakeLiveOps>();
  liveOps->event->isAtEndOfContent = true;
  Injection::Map<ILiveOpsManager>(liveOps);
  // Leaves no critic to choose from, while the event has no more content of its own to offer.
  CMS::gameplay()->m_criticCustomers->Clear();
  const auto order = make<ProceduralGameplayOrder>(orders()[0]->GetCollectedGameEntityDefinitions());
  board().orders()->AddActiveOrder(order, board().orders()->narrativeOrderManager()->narrativeSlot());
  frame(5);
  // Each order must have a card, including those that were there before.
  EXPECT_EQ(cards().itemsByOrder().size(), orders().size());
  EXPECT_TRUE(cards().GetCustomerForOrder(*order));
}

TEST_F(CustomersTest, ABoardThatNamesNoCurrencyHasCustomersAllTheSame) {
  // The order names no currency to pay in, and must get its card nevertheless.
  const auto order =
      make<ProceduralGameplayOrder>(orders()[0]->GetCollectedGameEntityDefinitions(), CurrencyId::None);
  board().orders()->AddActiveOrder(order, board().orders()->narrativeOrderManager()->narrativeSlot());
  frame(5);
  EXPECT_TRUE(cards().GetCustomerForOrder(*order));
}

TEST_F(CustomersTest, NoCriticStandsThereTwice) {
  const auto liveOps = make<FakeLiveOps>();
  liveOps->event->isAtEndOfContent = true;
  Injection::Map<ILiveOpsManager>(liveOps);
  for (int i = 0; i < 8; ++i) levelUp();
  for (int i = 0; i < 600 && cards().itemsByOrder().size() < 5; ++i) frame();
  // Those behind move up, and somebody new comes to the last place.
  const auto last = make<ProceduralGameplayOrder>(orders()[0]->GetCollectedGameEntityDefinitions());
  board().orders()->CompleteOrder(*orders()[0]);
  frame(120);
  board().orders()->AddActiveOrder(last, board().orders()->narrativeOrderManager()->narrativeSlot());
  frame(5);
  std::set<const CoreCustomerDefinition*> guests;
  // A guest who stood there twice would enter the set once, so five cards would give only four
  // guests and the sizes would differ.
  for (const auto& [order, card] : cards().itemsByOrder()) guests.insert(card->guest.get());
  // Keeps the comparison below from passing on a row that is nearly empty.
  EXPECT_GE(guests.size(), 4u);
  EXPECT_EQ(guests.size(), cards().itemsByOrder().size());
}

TEST_F(CustomersTest, AGuestsCardInTownHasRoomForAllTheyWant) {
  const Ref<Object> source = Injection::Get<Assets>()->loadNow(guidOfPath("templates/board/WishCard"));
  // A place of its own on the screen, apart from the row of customers.
  SceneObject& place = screen->object().createChild("place");
  place.add<RectTransform>();
  auto& card = *dynamic_cast<const Template&>(*source).instantiate(place).find<MergerUIGoalsCustomerItem>();
  const auto& things = orders()[0]->GetCollectedGameEntityDefinitions();
  card.SetCustomerOrderForPopupVisuals(
      make<ProceduralGameplayOrder>(std::vector{things[0], things[0], things[0]}));
  stage->layOut();
  // Carries the right edge of the last picture, so that the next must not overlap it.
  float end = 0;
  for (const Ref<SceneObject>& wish : card.m_targetItemsContainer->children()) {
    const SceneObject* picture = wish->child("picture");
    // Children without a picture are passed over, as they are no wish to be measured.
    if (!picture) continue;
    const Rect area = UILayerUtil::CalculateScreenRect(*picture);
    EXPECT_GE(area.x, end);
    end = area.x + area.width;
  }
  // Fails if no picture was found, in which case the loop would have checked nothing.
  EXPECT_GT(end, 0);
}

TEST_F(CustomersTest, AGuestsCardInTheShopTicksEachThingThatWaitsBesideTheBoard) {
  const Ref<Object> source = Injection::Get<Assets>()->loadNow(guidOfPath("templates/board/WishCard"));
  auto& card =
      *dynamic_cast<const Template&>(*source).instantiate(screen->object()).find<MergerUIGoalsCustomerItem>();
  GameEntityDefinition* const rose = CMS::gameplay()->m_gameEntities->GetById("rose");
  // One rose waits in the queue while the card asks for two, so it may tick only one of them and
  // not both.
  board().itemQueue()->AddItems({GameEntityDtoUtil::CreateGameEntityDto(*rose)}, false);
  card.SetCustomerOrderForPopupVisuals(make<ProceduralGameplayOrder>(std::vector{rose, rose}));
  int ticks = 0;
  for (const Ref<SceneObject>& wish : card.m_targetItemsContainer->children()) {
    const auto* target = wish->find<MergerUIGoalTargetItem>();
    // Children that aren't a target have no tick, so they are skipped.
    if (target && target->m_tick->activeSelf()) ++ticks;
  }
  EXPECT_EQ(ticks, 1);
}

TEST_F(CustomersTest, AStillPictureOfAnOrderTellsNobody) {
  const Ref<Object> source = Injection::Get<Assets>()->loadNow(guidOfPath("templates/board/CustomerCard"));
  // Put below the root of the world, not into the row that the goals controller looks after.
  SceneObject& shown = dynamic_cast<const Template&>(*source).instantiate(world->root());
  auto& card = *shown.find<MergerUIGoalsCustomerItem>();
  const Ref<GameplayOrder> order =
      make<ProceduralGameplayOrder>(orders()[0]->GetCollectedGameEntityDefinitions());
  card.SetCustomerOrderForPopupVisuals(order);
  // A card in the row would report this change; the picture must leave the count at 0.
  order->SetIsOrderReady(true);
  frame();
  EXPECT_EQ(reports, 0);
  // Begins only here, so that the one error counted is that of the lookup below, which asks for an
  // object that no card stands for.
  const ConsoleRecorder console;
  EXPECT_EQ(cards().GetGoalItemForObject(world.get()), nullptr);
  EXPECT_EQ(console.errors.size(), 1u);
}

}  // namespace
}  // namespace mirrowen
