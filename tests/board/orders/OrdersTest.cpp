/*
 * Checks who comes to the board with an order, what they want, how they are served and paid, and
 * what survives closing and opening the game. The fixture lays out a small board, and its helpers
 * drive the orders manager: come() runs the solver and may bring new customers, slots() and
 * wants() turn orders into comparable text, and serve() only asks for a delivery that later frames
 * carry out. Tests that need no board items call CompleteOrder directly. reopen() passes the model
 * through its save record and replaces the manager, so managers and orders must be fetched anew
 * after it.
 */
#include <gtest/gtest.h>

#include "board/BoardRewards.h"
#include "board/GameEntityDtoUtil.h"
#include "board/GameplayItemQueueItem.h"
#include "board/frame/GameplayOrdersTask.h"
#include "board/managers/InventoryManager.h"
#include "board/orders/NarrativeOrderManager.h"
#include "board/orders/OrderEvents.h"
#include "board/orders/OrderSolver2.h"
#include "board/orders/OrdersManager2.h"
#include "content/data/conditions/BoardAndOrderConditions.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/ItemEffortSettings.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/orders/OrderGenerationSettings.h"
#include "content/data/orders/PlayerLevels.h"
#include "content/data/orders/ProgressionDatabase.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "meta/popups/IBoardQuestions.h"
#include "save/records/board/OrderSaveRecords.h"
#include "state/conditions/DataConditionalResolver.h"
#include "support/BoardGame.h"
#include "support/ConsoleRecorder.h"
#include "support/NoFiles.h"

namespace mirrowen {
namespace {

class OrdersTest : public BoardGame {
 protected:
  void SetUp() override {
    BoardGame::SetUp();
    // Orders are for what the player can make, and at most a step further than what was made before.
    put("bucket", {3, 3});
    // Several tests count on this plant lying at {4, 3}: it fulfils the first order, and they look
    // at that place to see whether it was taken.
    put("potted-plant", {4, 3});
    frame();
  }

  OrdersManager2& orders() { return dynamic_cast<OrdersManager2&>(*board->orders()); }
  // This does more than look: the solver runs first, so a free place may be filled by the call
  // itself. To inspect the counter without changing it, use slots() or GetCurrentActiveOrders().
  std::vector<Ref<GameplayOrder>> come() {
    orders().solver().Evaluate();
    return orders().GetCurrentActiveOrders();
  }
  // Nothing is delivered yet when this returns. The action waits in the entity context, so a test
  // has to run frames before it looks at the result.
  void serve(GameplayOrder& order) {
    contexts->playerMove()
        .entityFactory()
        .CreateAction<CollectionAttemptAction>(nullptr)
        .get<CollectionAttemptAction>()
        .targetOrder = Ref(&order);
  }
  // Joins the ids in the order's own sequence and keeps duplicates, so two shells read
  // "shell+shell" and an order without items gives an empty string.
  static std::string wants(const GameplayOrder& order) {
    std::string names;
    for (const GameEntityDefinition* item : order.GetCollectedGameEntityDefinitions()) {
      names += (names.empty() ? "" : "+") + item->id();
    }
    return names;
  }
  // One line for each active order, with slot, customer, items and order id. Comparing two such
  // lists shows a change in any of these, and also in their sequence.
  std::vector<std::string> slots() {
    std::vector<std::string> slots;
    for (const Ref<GameplayOrder>& order : orders().GetCurrentActiveOrders()) {
      slots.push_back(order->orderSlot->id() + ": " + order->customerDefinition->id() + " wants " +
                      wants(*order) + ", " + order->orderId);
    }
    return slots;
  }
  // The game is closed and opened again.
  void reopen() {
    // Going through the save record means that only what is written there reaches the new manager.
    // The model has to be saved before Destroy(), and model and owner have to be set before
    // Initialize().
    const Ref<BoardModel> saved = make<BoardModel>();
    saved->LoadFromDto(board->model()->SaveToDto().get());
    board->Destroy();
    again = make<BoardManager>(*board->definition());
    again->SetModel(*saved);
    again->SetBoardOwner(*Injection::Get<DefaultBoardOwner>());
    again->Initialize();
    board = again.get();
  }
  // Builds a condition that refers to this single order and has the resolver answer it, so the
  // tests ask the same way as conditions in content do.
  template <class Condition>
  static bool holds(const char* order) {
    const auto reference = make<CustomerOrderReferenceDefinition>();
    reference->m_orderReference.setValue(CMS::progression()->m_orders->GetById(order));
    Condition condition;
    condition.m_orders.push_back(reference);
    return DataConditionalResolver::Instance().Resolve(condition);
  }

  // Keeps the reopened manager alive, because board is only a plain pointer to it. It stays empty
  // until the first reopen().
  Ref<BoardManager> again;
};

TEST_F(OrdersTest, CustomersComeByThemselves) {
  // The task alone has to bring both customers here. The test does not call come(), which would
  // run the solver itself.
  GameplayOrdersTask task;
  task.SecondaryConstruct();
  for (int i = 0; i < 2; ++i) pass(TimeSpan::fromSeconds(1));
  EXPECT_EQ(orders().GetCurrentActiveOrders().size(), 2u);
}

// A story customer's last words take the player away from the board.
TEST_F(OrdersTest, NobodySaysFarewellBeforeTheThingsAreTheirs) {
  const Ref<GameplayOrder> order = come()[0];
  // The starting text differs from the expected empty string, so the test also fails if the
  // listener below never sees the order completed and released.
  std::string left = "no word";
  order->onUpdate.add(*clock, [&](GameplayOrder& served) {
    // By the time the last retain is gone, the plant must have left {4, 3}. Then at() gives an
    // empty string.
    if (served.isCompleted() && served.retainCount() == 0) left = at({4, 3});
  });
  frame();
  serve(*order);
  frame(5);
  EXPECT_EQ(left, "");
}

// Follows the two opening orders: both are announced by an event, the second is paid once, and its
// place is filled again only after it is released.
TEST_F(OrdersTest, TheFirstCustomersComeWithTheOrdersOfTheLevelAndPayOnce) {
  int changes = 0;
  metaBus->Add<ActiveOrdersChangedEvent>(*clock, [&](const auto&) { ++changes; });
  const auto first = come();
  ASSERT_EQ(first.size(), 2u);
  EXPECT_EQ(wants(*first[0]), "potted-plant");
  EXPECT_EQ(wants(*first[1]), "shell+shell");
  EXPECT_EQ(changes, 2);
  EXPECT_TRUE(holds<CustomerOrderStartedCondition>("firstShells"));
  EXPECT_FALSE(holds<CustomerOrderCompletedCondition>("firstShells"));

  const float coins = balance(CurrencyId::Coins);
  // The retain stands for a delivery that is still being shown. Completing the order pays its 6
  // coins at once, but the place stays blocked until the release further down.
  first[1]->Retain(*clock);
  EXPECT_TRUE(orders().CompleteOrder(*first[1]));
  EXPECT_EQ(balance(CurrencyId::Coins), coins + 6);
  EXPECT_TRUE(holds<CustomerOrderCompletedCondition>("firstShells"));
  // Recording starts after the first, successful completion, so the single error counted below
  // belongs to the refused second one, which must not pay another 6 coins.
  ConsoleRecorder console;
  EXPECT_FALSE(orders().CompleteOrder(*first[1]));
  EXPECT_EQ(balance(CurrencyId::Coins), coins + 6);
  EXPECT_EQ(console.errors.size(), 1u);

  // Nobody comes while it is still to be seen how the last one is served.
  EXPECT_EQ(come().size(), 1u);
  // With the release the count goes from one back to two: the first customer was there all along,
  // and the solver may now fill the other place.
  first[1]->Release(*clock);
  EXPECT_EQ(come().size(), 2u);

  levelUp();
  come();
  EXPECT_TRUE(holds<CustomerOrderStartedCondition>("soup")) << "the first of the next level";
}

TEST_F(OrdersTest, ALevelThatContentLostTakesNobodysCustomers) {
  auto* levels = dynamic_cast<PlayerLevelCollectionDefinition*>(
      CMS::progression()->m_playerLevelProgression->GetById("mirrowen"));
  // Puts a reference without a definition in front of the real levels. Looking up the player's
  // level has to pass over it and still find the first order.
  levels->m_levels.insert(levels->m_levels.begin(), VeskItemReference<PlayerLevelDefinition>());
  EXPECT_EQ(wants(*come()[0]), "potted-plant");
}

// Content may move an order to a list that the player comes to later.
TEST_F(OrdersTest, WhoWasHereBeforeHoldsUpNobody) {
  // Marks the order as started although it stands in no slot. The solver must go on to the next
  // order of the list and not wait for this one to be completed.
  orders().narrativeOrderManager()->StartOrder("firstPot");
  EXPECT_EQ(wants(*come().at(0)), "shell+shell");
}

// They could never be served, and would keep their place for good.
TEST_F(OrdersTest, NobodyStandsThereForNothing) {
  // This empties the definition in the content itself, so orders that already refer to it are
  // affected as well as those still to come.
  const auto empty = [](const char* order) { CMS::progression()->m_orders->GetById(order)->m_items.clear(); };
  empty("firstPot");
  EXPECT_EQ(wants(*come()[0]), "shell+shell");
  // The shells order is already at the counter at this point. After reopening, its saved record
  // leads to a definition without items, and such an order must not be handed out again.
  empty("firstShells");
  reopen();
  for (const Ref<GameplayOrder>& order : come()) EXPECT_NE(wants(*order), "");
}

// Serves the first customer in each round where two are present, and compares the next first
// customer with the one just served as well as with the neighbour.
TEST_F(OrdersTest, NobodyComesTwiceInARow) {
  const CoreCustomerDefinition* last = nullptr;
  for (int i = 0; i < 40; ++i) {
    clock->advance(TimeSpan::fromMinutes(5));
    const auto here = come();
    // A round with fewer than two customers serves nobody and leaves last as it was, so the next
    // comparison is still with the customer served most recently.
    if (here.size() < 2) continue;
    // Who brings the first orders is written in content.
    if (i > 2) {
      EXPECT_NE(here[0]->customerDefinition, last);
      EXPECT_NE(here[0]->customerDefinition, here[1]->customerDefinition);
    }
    last = here[0]->customerDefinition.get();
    EXPECT_TRUE(orders().CompleteOrder(*here[0]));
  }
}

TEST_F(OrdersTest, TheSameCustomersStandThereAfterARestart) {
  // Serving the opening pair first means that the restart is tested with the customers who come
  // after them.
  for (const Ref<GameplayOrder>& order : come()) orders().CompleteOrder(*order);
  come();
  const std::vector<std::string> before = slots();
  EXPECT_EQ(before.size(), 2u);
  reopen();
  // slots() is compared before come() is called again, so the solver cannot hide a lost customer
  // by bringing another.
  EXPECT_EQ(slots(), before);
  EXPECT_EQ(come().size(), 2u);
  for (const Ref<GameplayOrder>& order : come()) EXPECT_TRUE(orders().CompleteOrder(*order));
  reopen();
  // The solver has not run since the reopening, so an empty counter shows that completed orders
  // were not restored. That they were completed must still be remembered.
  EXPECT_TRUE(slots().empty());
  EXPECT_TRUE(orders().narrativeOrderManager()->IsIdentifiedOrderCompleted("firstPot"));
}

// Sets the clock back by 30 days twice, once while a timed customer is present and once during the
// pause after one. Times saved under the later date must not keep the customer there, or the place
// empty, for a month.
TEST_F(OrdersTest, NobodyRestsUntilADayThatAWrongClockHasShown) {
  gameplay->itemDiscovery().SetItemCreated(
      *Injection::Get<GameMergeModel>()->GetPath(*definition("herb"))->definition, 3);
  frame();
  levelUp(2);
  // Evaluates the timed manager first, so the call may bring a customer. The pointer is fetched
  // anew each time because reopen() replaces both the manager and its orders.
  const auto guestInAHurry = [this] {
    orders().timedOrderManager()->OnEvaluate();
    const GameplayOrderSlot& slot = *orders().timedOrderManager()->timedSlot();
    return slot.hasOpenOrder() ? dynamic_cast<TimedProceduralGameplayOrder*>(slot.order()) : nullptr;
  };
  // The local clock and the server time have to move together and before the reopening, so that
  // the saved times lie 30 days ahead when they are loaded.
  const auto putBackAndReopen = [this] {
    clock->utc = clock->utc - TimeSpan::fromDays(30);
    services->serverTime = clock->utc;
    reopen();
  };
  ASSERT_TRUE(guestInAHurry());
  guestInAHurry()->rewardPoolItem = make<GameEntityRewardDto>();
  orders().RegisterChange();
  putBackAndReopen();
  ASSERT_TRUE(guestInAHurry());
  EXPECT_TRUE(guestInAHurry()->rewardPoolItem) << "brings what was promised";
  // A start that lies in the future is moved to the present, so the customer's waiting time begins
  // again from here.
  EXPECT_EQ(guestInAHurry()->startTime, clock->utc);
  EXPECT_TRUE(orders().CompleteOrder(*guestInAHurry()));
  // The pause began under the later date. It must still hold right after the reopening, but be
  // over six hours from the corrected time and not 30 days later.
  putBackAndReopen();
  EXPECT_FALSE(guestInAHurry());
  pass(TimeSpan::fromHours(6));
  EXPECT_TRUE(guestInAHurry());
}

TEST_F(OrdersTest, AStoryCustomerWaitsUntilThereIsAPlace) {
  // This reference belongs to the manager from before the first reopen(). After that the test goes
  // through orders() again.
  NarrativeOrderManager& story = *orders().narrativeOrderManager();
  int changes = 0;
  metaBus->Add<PendingOrdersChangedEvent>(*clock, [&](const auto&) { ++changes; });
  levelUp(8);
  // Reaching the level makes the story order pending and sends one event. It takes no place by
  // itself: the counter is still empty after the next level has added a second one.
  EXPECT_EQ(changes, 1);
  ASSERT_EQ(story.GetCurrentPendingOrders().size(), 1u);
  levelUp();
  const auto waiting = story.GetCurrentPendingOrders();
  ASSERT_EQ(waiting.size(), 2u);
  EXPECT_TRUE(orders().GetCurrentActiveOrders().empty());

  EXPECT_TRUE(orders().AddActiveOrder(waiting[0], story.narrativeSlot()));
  // The narrative slot holds one order at a time. The refused order must stay in the pending list,
  // while the accepted one leaves it.
  EXPECT_FALSE(orders().AddActiveOrder(waiting[1], story.narrativeSlot()));
  EXPECT_EQ(story.GetActiveStoryCustomer(), waiting[0].get());
  EXPECT_EQ(story.GetCurrentPendingOrders(), std::vector{waiting[1]});
  const std::vector<std::string> before = slots();
  reopen();
  EXPECT_EQ(slots(), before);
  EXPECT_EQ(orders().narrativeOrderManager()->GetCurrentPendingOrders().size(), 1u);

  // Newer content sends somebody else, who stands at the counter already.
  const auto isThere = [&](const CoreCustomerDefinition* customer) {
    return std::ranges::count(orders().GetCurrentActiveOrders(), customer, [](const auto& order) {
      return order->customerDefinition.get();
    });
  };
  const auto guests = come();
  ASSERT_GT(guests.size(), 1u);
  // If the first guest is not the story customer, that guest is the other one, otherwise the
  // second is. Picking by customer avoids relying on the sequence of the slots.
  const bool isFirst = guests[0]->customerDefinition != waiting[0]->customerDefinition;
  CoreCustomerDefinition* const other = guests[isFirst ? 0 : 1]->customerDefinition.get();
  // Changes the story order's definition, so that after reopening its customer is the same person
  // as a guest who was saved at the counter. The story keeps that customer, who must be found
  // there exactly once.
  dynamic_cast<PredefinedGameplayOrder&>(*waiting[0]).definition->m_customer.setValue(other);
  reopen();
  GameplayOrder& order = *orders().narrativeOrderManager()->GetActiveStoryCustomer();
  EXPECT_EQ(order.customerDefinition, other);
  EXPECT_EQ(isThere(other), 1);
  EXPECT_TRUE(orders().CompleteOrder(order));
  EXPECT_TRUE(orders().AddActiveOrder(orders().narrativeOrderManager()->GetCurrentPendingOrders()[0],
                                      orders().narrativeOrderManager()->narrativeSlot()));
}

// Pia comes once both of those before her were served, and at once.
TEST_F(OrdersTest, AStoryCustomerMakesWayForTheNext) {
  NarrativeOrderManager& story = *orders().narrativeOrderManager();
  levelUp(12);
  ASSERT_EQ(story.GetCurrentPendingOrders().size(), 2u);
  // Two orders wait at first. Round one takes one and leaves one. Round two takes that one, which
  // empties the list, and completing it must bring the next at once, so the count is one again.
  for (int i = 0; i < 2; ++i) {
    const Ref<GameplayOrder> next = story.GetCurrentPendingOrders()[0];
    EXPECT_TRUE(orders().AddActiveOrder(next, story.narrativeSlot()));
    EXPECT_TRUE(orders().CompleteOrder(*next));
    ASSERT_EQ(story.GetCurrentPendingOrders().size(), 1u);
  }
}

TEST_F(OrdersTest, WhatTheStoryRemembersIsAskedForByName) {
  NarrativeOrderManager& story = *orders().narrativeOrderManager();
  ConsoleRecorder console;
  story.StartOrder("visit");
  EXPECT_FALSE(story.IsIdentifiedOrderCompleted("visit"));
  // Starting an order without an id is silently ignored, whereas asking about one below is
  // reported as an error.
  story.StartOrder("");
  EXPECT_TRUE(console.errors.empty());
  story.StartOrder("visit");
  // Both questions are really asked: the first has to answer false, so the second is evaluated too
  // and leaves its own message.
  EXPECT_FALSE(story.IsIdentifiedOrderStarted("") || story.IsIdentifiedOrderCompleted(""));
  // An ordinary customer from the solver is passed here, which the narrative manager must refuse
  // with the last of the four messages.
  story.RemovePendingOrder(*come()[0]);
  EXPECT_EQ(
      console.errors,
      (std::vector<std::string>{"Cannot start order with id=visit as it was already started or completed.",
                                "Trying to check if a null identified order is started!",
                                "Trying to check if a null identified order is completed!",
                                "Not a narrative order"}));
}

TEST_F(OrdersTest, WhoWaitsToBeCalledIsNotAtTheCounterMeanwhile) {
  levelUp(8);
  const auto waiting = [this] { return orders().narrativeOrderManager()->GetCurrentPendingOrders().at(0); };
  const Weak<CoreCustomerDefinition> guest = waiting()->customerDefinition;
  // Gives an ordinary order the customer of a pending story order by hand. Reopening has to settle
  // the clash in favour of the story.
  come()[0]->customerDefinition = guest;
  orders().RegisterChange();
  reopen();
  EXPECT_EQ(waiting()->customerDefinition, guest);
  // The clash is settled by now, so a second restart must change nothing.
  const std::vector<std::string> before = slots();
  reopen();
  EXPECT_EQ(slots(), before);
  for (int i = 0; i < 40; ++i) {
    // Over 40 rounds with new customers, the solver must keep passing over the guest who still
    // waits in the pending list.
    for (const Ref<GameplayOrder>& order : come()) EXPECT_NE(order->customerDefinition, guest);
    if (!come().empty()) orders().CompleteOrder(*come()[0]);
    clock->advance(TimeSpan::fromMinutes(5));
  }
}

TEST_F(OrdersTest, AStoryCustomerAsksForWhatHasToBeDownloaded) {
  ConsoleRecorder console;
  const auto files = make<NoFiles>();
  // Has to be in place before levelUp(), which is when the story order is tried and its package is
  // asked for.
  Injection::Map<IPackageDownloadManager>(files);
  levelUp(8);
  EXPECT_TRUE(orders().narrativeOrderManager()->GetCurrentPendingOrders().empty());
  // The cast gives null if nothing was asked for or if it was something other than a story order.
  const auto* wanted = dynamic_cast<const StoryCustomerOrderDefinition*>(files->wanted);
  ASSERT_TRUE(wanted);
  EXPECT_TRUE(
      std::ranges::count(console.messages, "Story order " + wanted->id() + " requires package download."));
}

// ---- Serving them

TEST_F(OrdersTest, ACustomerIsServedWithWhatIsOnTheBoardAndInTheStorage) {
  // Serving the shells first brings the customer who wants a herb, next to the one who wants the
  // potted plant.
  orders().CompleteOrder(*come()[1]);
  const auto waiting = come();
  GameplayOrder &pot = *waiting[0], &herb = *waiting[1];
  frame(2);
  EXPECT_TRUE(pot.isOrderReady());
  EXPECT_FALSE(herb.isOrderReady());
  GameEntity& stored = put("herb", {0, 0});
  frame(2);
  EXPECT_TRUE(herb.isOrderReady());
  EXPECT_TRUE(herb.GetOrderItems()[0]->isOnBoard);
  board->inventory()->StoreGameEntity(stored);
  // The entity on the board is marked dead as well, so the storage is the only place left from
  // which the herb can be taken.
  stored.set<DeadComponent>();
  frame(2);
  EXPECT_TRUE(herb.GetOrderItems()[0]->isInStorage);
  EXPECT_TRUE(herb.isOrderReady());

  const float coins = balance(CurrencyId::Coins);
  serve(pot);
  // The same order is asked for twice on purpose. The 10 coins expected below are for both
  // customers together, with the pot paid once.
  serve(pot);
  serve(herb);
  frame();
  // One frame after the request the orders are still retained. Two frames later they are released,
  // paid, and their items are gone from board and storage.
  EXPECT_TRUE(orders().HasRetainedOrders());
  frame(2);
  EXPECT_EQ(balance(CurrencyId::Coins), coins + 10);
  EXPECT_EQ(census(), (std::map<std::string, int>{{"bucket", 1}}));
  EXPECT_FALSE(board->inventory()->HasGameEntityDefinition(*definition("herb")));
  EXPECT_FALSE(orders().HasRetainedOrders());
}

TEST_F(OrdersTest, NothingLeavesTheStorageUnasked) {
  struct Question final : IBoardQuestions {
    void ShowOutOfEnergy(CurrencyId) override {}
    bool ShowChestWarning(GameEntity&) override { return false; }
    void ShowChoiceChest(GameEntity&) override {}
    // Answering true holds the delivery back: the order is ready, yet it must remain uncompleted
    // after serving.
    bool ConfirmOrderFromStorage(GameplayOrder&) override { return true; }
  };
  Injection::Map<IBoardQuestions, Question>();
  GameplayOrder& pot = *come()[0];
  GameEntity& stored = *handler->grid()->GetEntity({4, 3});
  board->inventory()->StoreGameEntity(stored);
  stored.set<DeadComponent>();
  frame(2);
  ASSERT_TRUE(pot.isOrderReady());
  serve(pot);
  frame(3);
  EXPECT_FALSE(pot.isCompleted());
}

TEST_F(OrdersTest, WhatIsCoveredOrMissingIsNotServed) {
  const auto waiting = come();
  // One shell does not fulfil an order for two, whether it lies on the board or, as below, in the
  // storage.
  GameEntity& shell = put("shell", {0, 0});  // of two that are wanted
  frame(2);
  EXPECT_FALSE(waiting[1]->isOrderReady());
  board->inventory()->StoreGameEntity(shell);
  shell.set<DeadComponent>();
  // The sand lies on top of the plant that the first customer wants. The item is present but
  // covered, so serving must leave both the stack and the order alone.
  put("sand", {4, 3});
  frame(2);
  EXPECT_FALSE(waiting[1]->isOrderReady());
  serve(*waiting[0]);
  serve(*waiting[1]);
  frame(2);
  EXPECT_EQ(orders().GetCurrentActiveOrders().size(), 2u);
  EXPECT_EQ(at({4, 3}), "potted-plant+sand");
}

TEST_F(OrdersTest, AStoryCustomerLeavesTheirThanksOnTheBoardOrBesideIt) {
  const auto definition = make<StoryCustomerOrderDefinition>();
  const CustomerOrderDefinition& pot = *CMS::progression()->m_orders->GetById("firstPot");
  // Borrows the items and the additional reward of the first order, so the plant from SetUp is
  // enough to serve this customer.
  definition->m_items = pot.m_items;
  definition->m_additionalReward = pot.m_additionalReward;
  definition->m_coinReward = 27;
  addBoardRewards(*rewards);
  // Fills the free places outside the row at y = 0, so that only part of the reward finds room on
  // the board.
  for (const GameGridNode* node : handler->grid()->GetNodes()) {
    if (node->position.y > 0 && node->entitiesCount() == 0) put("rose", node->position);
  }
  const auto order = make<PredefinedNarrativeGameplayOrder>(*definition, CurrencyId::Coins);
  EXPECT_TRUE(orders().AddActiveOrder(order, orders().narrativeOrderManager()->narrativeSlot()));
  const float coins = balance(CurrencyId::Coins);
  frame(2);
  serve(*order);
  frame(2);
  // The coins of this order come as items and are not added to the balance directly.
  EXPECT_EQ(balance(CurrencyId::Coins), coins);
  std::map<std::string, int> left = census();
  // erase() returns one for each kind found. With bucket and roses taken out, and the plant handed
  // over, only the reward remains in the map.
  EXPECT_EQ(left.erase("bucket") + left.erase("rose"), 2u);
  // What finds no room there waits.
  const auto waiting = board->itemQueue()->GetPlaceableItems();
  EXPECT_GT(waiting.size(), 1u);
  for (const auto* entry : waiting)
    ++left[GameEntityDtoUtil::FindGameEntityDefinition(entry->gameEntityDto()[0].get())->id()];
  EXPECT_EQ(left.erase("hook"), 1u);
  int32_t sum = 0;
  for (const auto& [item, count] : left) {
    // Each kind counts with its number of pieces times the coins one piece gives. Board and queue
    // together must make up the 27 coins. The class name is needed because the local definition
    // hides the helper.
    const auto* reward = BoardGame::definition(item)->GetComponentDefinition<RewardComponent::Definition>();
    sum += count * reward->m_rewardDefinition->m_rewardItems.at(0)->m_rewardAmount;
  }
  EXPECT_EQ(sum, 27);
}

TEST_F(OrdersTest, WhoCantPayTakesNothing) {
  // Replaces the handling of item rewards with one that throws, so both the start items and the
  // additional reward of this order fail.
  rewards->AddKind<RewardItemGameEntity>(
      nullptr, [](auto&, const auto&, auto&) { throw std::runtime_error("no such board"); });
  const auto definition = make<StoryCustomerOrderDefinition>();
  const CustomerOrderDefinition& pot = *CMS::progression()->m_orders->GetById("firstPot");
  definition->m_items = pot.m_items;
  definition->m_startItems = definition->m_additionalReward = pot.m_additionalReward;
  const auto order = make<PredefinedNarrativeGameplayOrder>(*definition, CurrencyId::Coins);
  GameplayOrderSlot& seat = orders().narrativeOrderManager()->narrativeSlot();
  ConsoleRecorder console;
  EXPECT_FALSE(orders().AddActiveOrder(order, seat)) << "nor comes without what they bring";
  // Without start items the customer can come. The additional reward still fails on delivery, and
  // then the order must stay open and the plant stay on the board.
  definition->m_startItems.clear();
  ASSERT_TRUE(orders().AddActiveOrder(order, seat));
  frame(2);
  serve(*order);
  frame(3);
  EXPECT_FALSE(order->isCompleted());
  EXPECT_EQ(at({4, 3}), "potted-plant");
}

// The player goes up through the levels, with a new generator at every other one, and makes whatever is
// ordered.
TEST_F(OrdersTest, WhatIsMadeUpTakesTheEffortThatItShouldAndCanBeMade) {
  constexpr int rounds = 10;  // with 130 there are 10,000 orders
  const auto* paths = Injection::Get<GameMergeModel>();
  const auto& limits = CMS::gameplay()->m_itemEffortSettings->m_generatorLimits;
  GameplayItemDiscoveryModel& discovery = gameplay->itemDiscovery();
  int32_t ordersMadeUp = 0;
  for (int level = 0; level < 20; ++level) {
    // Levels 0, 2 and so on up to 18 use the limits 0 to 9, so content needs at least ten of them.
    // The place is counted in rows of seven: level 8 gives {1, 1}.
    if (level % 2 == 0) {
      const MergePath* tools = paths->GetPath(*limits[size_t(level / 2)]->m_genPath.value());
      put(tools->GetDefinitionAtLevel(1)->id(), {level % 7, level / 7});
      frame();
    }
    for (int round = 0; round < rounds; ++round) {
      clock->advance(TimeSpan::fromMinutes(5));
      for (const Ref<GameplayOrder>& order : come()) {
        // This is null for slots without generation settings. Orders there are completed too, but
        // their level and effort are not checked.
        const OrderGenerationItem* kind =
            orders().queueManager().GetGenerationItemForSlotId(order->orderSlot->id());
        for (const GameEntityDefinition* item : order->GetCollectedGameEntityDefinitions()) {
          const MergePath& path = *paths->GetPath(*item);
          const int32_t itemLevel = path.GetLevelNumber(*item);
          if (kind) {
            // An order may go one step beyond what was made: with a highest level of 3, an item of
            // level 4 passes and one of level 5 does not.
            ASSERT_LE(itemLevel, discovery.HighestLevelCreatedItemForPath(*path.definition) + 1);
          }
          // Must follow the check above. Recorded earlier, the item itself would raise the limit
          // and the check could not fail.
          discovery.SetItemCreated(*path.definition, itemLevel);
        }
        if (kind) {
          ++ordersMadeUp;
          ASSERT_GE(order->GetEnergyEffort(), kind->settings->m_lowerEffortValue);
          ASSERT_LE(order->GetEnergyEffort(), kind->settings->m_upperEffortValue);
        }
        EXPECT_TRUE(orders().CompleteOrder(*order));
      }
    }
    levelUp();
  }
  // Guards against a run that checks next to nothing. With 10 rounds at each of 20 levels, more
  // than 300 orders in 200 rounds have to be made up.
  EXPECT_GT(ordersMadeUp, 30 * rounds);
}

}  // namespace
}  // namespace mirrowen
