/*
 * Plays the whole game without a screen, as a simple player would, to see whether the story can be
 * finished and how long it takes. A sitting is a row of rounds: each takes a fresh list of the
 * items on the board and makes the first move that works, from the next story task down to selling
 * something. Moves go through the same actions, taps and drops that a player causes, and did()
 * then lets frames and time pass. The test strings sittings together with breaks between them and
 * prints what was tallied in today whenever the story day has changed.
 */
#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>

#include "board/BoardRewards.h"
#include "board/GameEvents.h"
#include "board/grid/GameMatcherCache.h"
#include "board/hud/ItemActions.h"
#include "board/items/MergePath.h"
#include "board/managers/InventoryManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/orders/GameplayOrder.h"
#include "board/orders/NarrativeOrderManager.h"
#include "board/rules/MergeUtils.h"
#include "content/data/currency/CurrencyDatabase.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "content/data/rewards/RewardItems.h"
#include "meta/popups/IBoardQuestions.h"
#include "meta/story/EndOfContentManager.h"
#include "meta/story/ItemShopManager.h"
#include "meta/story/ProgressionHandlingTask.h"
#include "meta/story/StoryEvents.h"
#include "support/BoardGame.h"

namespace mirrowen {
namespace {

// Takes the first thing out of every chest.
class QuickChoices final : public IBoardQuestions {
 public:
  void ShowOutOfEnergy(CurrencyId) override {}
  bool ShowChestWarning(GameEntity&) override { return false; }
  // The reward gets its own reference before the chest is marked dead, so it does not depend on
  // the chest any more when it is applied.
  void ShowChoiceChest(GameEntity& chest) override {
    const Ref<RewardItem> first(chest.get<ChoiceChestComponent>().itemChoices()[0]);
    chest.set<DeadComponent>();
    Injection::Get<RewardsManager>()->ApplyReward(ApplyRewardData({first}));
  }
};

// Somebody who plays the market for the story's sake: serves customers, merges towards what they want, and
// spends the coins on the next task. Four times a day, for as long as there is energy.
//
//   WHOLE_GAME=1 build/release/mirrowen_tests --gtest_filter=WholeGameTest.*
//
// plays to the last day and shows how each went; another number plays another game. A usual player is to have
// two to three weeks.
class WholeGameTest : public BoardGame {
 protected:
  // With the questions mapped to QuickChoices, nothing waits for a popup that nobody would answer.
  void makeManagers() override {
    BoardGame::makeManagers();
    add<EndOfContentManager>();
    addBoardRewards(*rewards);
    addStoryRewards(*rewards);
    Injection::Map<IBoardQuestions, QuickChoices>();
  }
  void SetUp() override {
    BoardGame::SetUp();
    layOutBoard();
    story = make<ProgressionHandlingTask>();
    story->Initialise();
    story->SecondaryConstruct();
    // Coins and energy are counted from events, because the balances also rise through rewards and
    // gifts and would not show what was spent. The two events travel on different buses.
    shellBus->Add<CoinsSpentEvent>(*clock,
                                   [this](const CoinsSpentEvent& event) { today.asked += event.cost; });
    metaBus->Add<GameEvents::EnergyUsed>(
        *clock, [this](const GameEvents::EnergyUsed& event) { today.energy += event.amount; });
    frame(3);
  }

  // Tallies since the last printed row. The time is the sum of what did() was given, so the breaks
  // between sittings are not in it.
  struct Day {
    int32_t asked = 0, energy = 0, orders = 0;
    TimeSpan played;
  };

  // A move, and the time that it takes.
  void did(double seconds) {
    // The frames come first, so that the move is carried out before its time passes. The orders
    // are then solved again before the next move is chosen.
    frame(3);
    const TimeSpan time = TimeSpan::fromSeconds(seconds);
    pass(time);
    board->orders()->solver().Evaluate();
    today.played = today.played + time;
    frame();
  }

  // Describes the board at one moment. A move may remove the item behind the pointer, which is why
  // sit() asks for a new list in each round.
  struct Place {
    GameEntity* item;
    Vector2Int cell;
    bool isFree;  // nothing lies over it or holds it
  };
  std::vector<Place> places() const {
    static const GameBlockerNodeFilter free(GameMatcher()
                                                .AllOf<SelectableComponent, DraggableComponent>()
                                                .NoneOf<DeadComponent, LockedComponent>());
    std::vector<Place> places;
    for (const GameGridNode* node : handler->grid()->GetNodes()) {
      GameEntity* item = GameMatcherCache::SelectableFilter().First(*node);
      // A cell can hold more than one entity. The item is free only if the first entity that may
      // be dragged is this very item; something else on top, or a lock, makes it false.
      if (item) places.push_back({item, node->position, free.First(*node) == item});
    }
    return places;
  }
  std::map<const GameEntityDefinition*, int> wanted() const {
    std::map<const GameEntityDefinition*, int> wanted;
    for (const Ref<GameplayOrder>& order : board->orders()->GetCurrentActiveOrders()) {
      // Counts over all active orders together: two orders that ask for one cup each make two
      // cups.
      for (const GameEntityDefinition* item : order->GetCollectedGameEntityDefinitions()) ++wanted[item];
    }
    return wanted;
  }

  bool serve() {
    for (const Ref<GameplayOrder>& order : board->orders()->GetCurrentActiveOrders()) {
      if (!order->isOrderReady() || order->isCompleted()) continue;
      // Serving is a request in the player's move context, carried out during the frames of did().
      contexts->playerMove()
          .entityFactory()
          .CreateAction<CollectionAttemptAction>(nullptr)
          .get<CollectionAttemptAction>()
          .targetOrder = order;
      did(3);
      // The order itself tells whether the attempt worked. If it did not, the next one is tried,
      // though the three seconds are gone.
      if (!order->isCompleted()) continue;
      ++today.orders;
      return true;
    }
    return false;
  }
  // What customers want is kept, unless there is more of it.
  bool merge(const std::vector<Place>& places) {
    const auto needed = wanted();
    std::map<const GameEntityDefinition*, int> there;
    // Adding the flag counts free items alone, as a held one cannot be handed over.
    for (const Place& place : places) there[place.item->definition()] += place.isFree;
    for (const Place& a : places) {
      const GameEntityDefinition* kind = a.item->definition();
      const auto need = needed.find(kind);
      if (!a.isFree) continue;
      for (const Place& b : places) {
        if (a.item == b.item) continue;
        if (MergeUtils::CanEntitiesNormalMerge(*a.item, *b.item)) {
          // Merging two free items uses up two of the counted ones, merging into a held item just
          // one. If two are wanted and three are free, 3 - 2 = 1 is too few and a free pair is
          // left alone, but 3 - 1 = 2 allows a merge into a held one.
          if (need != needed.end() && there[kind] - (b.isFree ? 2 : 1) < need->second) continue;
        } else if (!b.isFree || !MergeUtils::CanEntitiesRecipeMerge(*a.item, *b.item)) {
          // A recipe needs both items free, while a normal merge may go into one that is still
          // held. The dragged item has to be free in both cases.
          continue;
        }
        drop(*a.item, b.cell);
        did(1.2);
        return true;
      }
    }
    return false;
  }
  bool feed(const std::vector<Place>& places) {
    for (GameEntity* hungry : contexts->game().GetEntities()) {
      const auto* consume = hungry->find<ConsumeComponent>();
      if (!consume || hungry->has<LockedComponent>() || !hungry->has<GridPositionComponent>()) continue;
      const Vector2Int cell = hungry->get<GridPositionComponent>().position;
      for (const Place& place : places) {
        for (const auto& food : consume->requiredItems()) {
          // The hungry item stands in the list of places too and must not be fed to itself.
          if (!place.isFree || place.cell == cell ||
              food->GetGameEntityDefinition() != place.item->definition())
            continue;
          const size_t before = contexts->game().count();
          drop(*place.item, cell);
          did(1.2);
          // Food that was eaten changes the number of entities. If the number is the same, the
          // food was refused and the search goes on.
          if (contexts->game().count() != before) return true;
        }
      }
    }
    return false;
  }
  bool placeWaiting() {
    // Without an empty cell the waiting item could not be put down, and the round would be lost.
    if (!board->itemQueue()->GetNextItem() || handler->gridGraph()->emptyNodes().count() == 0) return false;
    contexts->playerMove().entityFactory().CreateAction<QueuedItemPlaceAttemptAction>(nullptr);
    did(0.8);
    return true;
  }
  // Coins, gems, energy and gifts lie about; tools make what customers want, or else anything.
  bool tapSomething(const std::vector<Place>& places) {
    const bool hasRoom = handler->gridGraph()->emptyNodes().count() > 0;
    std::vector<GameEntity*> useful, others;
    for (const Place& place : places) {
      const auto* method = place.item->find<ActivationMethodComponent>();
      if (!place.isFree || !method || !method->triggerOnTap()) continue;
      if (!place.item->has<GeneratorComponent>()) {
        if (place.item->has<BoosterTypeComponent>()) continue;
        // The weak reference turns empty once the item has gone, which is how a successful tap is
        // known. An item that is still there did not react, and the next one gets its turn.
        const Weak<GameEntity> kept(place.item);
        tap(*place.item);
        did(0.6);
        if (!kept) return true;
        continue;
      }
      // A timer without a stock is a chest that is still closed. Opening it is asked for in
      // passing and does not count as a move, so a chest that has to wait cannot keep the sitting
      // going.
      if (place.item->has<TimerLockComponent>() && !place.item->has<GeneratorInventoryComponent>()) {
        ItemActions::Execute(ItemAction::OpenChest, *place.item);
        continue;
      }
      const auto* stock = place.item->find<GeneratorInventoryComponent>();
      // Tools are left alone while the board is full or their stock is empty, since a tap would
      // bring nothing.
      if (!hasRoom || !stock || stock->items < 1) continue;
      if (place.item->has<TimerLockComponent>()) {  // an opened chest costs nothing
        tap(*place.item);
        did(0.7);
        return true;
      }
      (leadsToWanted(*place.item) ? useful : others).push_back(place.item);
    }
    std::vector<GameEntity*>& tools = useful.empty() ? others : useful;
    if (tools.empty()) return false;
    // Energy and the number of entities are noted before the tap. If both are the same afterwards,
    // nothing happened, and the round goes on to makeRoom() instead of repeating the tap without
    // end.
    const float before = balance(CurrencyId::Energy);
    const size_t items = contexts->game().count();
    tap(*tools[size_t(random.between(0, int32_t(tools.size())))]);
    did(0.7);
    return balance(CurrencyId::Energy) != before || contexts->game().count() != items;
  }
  bool leadsToWanted(const GameEntity& tool) const {
    const GameMergeModel* paths = Injection::Get<GameMergeModel>();
    const auto made = paths->GetMergePathsFromGameEntityDefinition(*tool.definition());
    for (const auto& [item, count] : wanted()) {
      // Merge paths are compared, not single items. A tool that makes the first item of a path is
      // therefore useful for an order that wants a much later one, as merging leads there.
      if (std::find(made.begin(), made.end(), paths->GetPath(*item)) != made.end()) return true;
    }
    return false;
  }
  // Boosters go into the storage. What is worth least is sold, and nothing that a customer wants.
  bool makeRoom(const std::vector<Place>& places) {
    if (handler->gridGraph()->emptyNodes().count() > 0) return false;
    for (const Place& place : places) {
      if (!place.isFree || !place.item->has<BoosterTypeComponent>()) continue;
      // Only after the storage has taken the booster is the one on the board removed. When the
      // storage refuses, it stays where it is.
      if (board->inventory()->StoreGameEntity(*place.item) != InvalidStorageReason::None) continue;
      place.item->set<DeadComponent>();
      did(1.5);
      return true;
    }
    const auto needed = wanted();
    std::map<const GameEntityDefinition*, int> there;
    for (const Place& place : places) ++there[place.item->definition()];
    GameEntity* least = nullptr;
    // The starting price is the highest there is, so any cheaper offer replaces it. Among equal
    // prices the first found is kept.
    ItemOffer lowest{.action = ItemAction::Sell, .price = INT32_MAX};
    for (const Place& place : places) {
      const GameEntityDefinition* kind = place.item->definition();
      if (!place.isFree || place.item->has<GeneratorComponent>() || needed.contains(kind)) continue;
      for (ItemOffer offer : ItemActions::GetOffers(*place.item)) {
        if (offer.action != ItemAction::Sell && offer.action != ItemAction::Delete) continue;
        const auto* level = place.item->find<MergeLevelComponent>();
        // The second of two items at their highest level is priced at -1 and so goes before one
        // that sells for 1. The offer is a copy and only its action is used later, so this price
        // decides the choice and not the payment.
        if (level && level->IsMaxLevel() && there[kind] > 1) offer.price = -1;  // nothing more becomes of it
        if (offer.price >= lowest.price) continue;
        least = place.item;
        lowest = offer;
      }
    }
    if (!least) return false;
    ItemActions::Execute(lowest.action, *least);
    did(1.5);
    return true;
  }
  bool doTask() {
    const AbstractStoryProgressionNode* node = progression->storyProgressionPath()->path().currentNode();
    if (EndOfContentManager::IsAtEndOfContent() || balance(CurrencyId::Coins) < float(node->coinCost()))
      return false;
    metaBus->Dispatch(StartStoryProgressionNodeEvent{});
    // The task that handles progression is not run by the frames here; sit() and this loop update
    // it by hand.
    for (int i = 0; i < 3; ++i) story->Update();
    did(20);
    // A changed node means the task is done. If it is still the same, the round falls through to
    // the other moves.
    return progression->storyProgressionPath()->path().currentNode() != node;
  }
  void welcomeCustomers() {
    NarrativeOrderManager& customers = *board->orders()->narrativeOrderManager();
    for (const Ref<GameplayOrder>& order : customers.GetCurrentPendingOrders()) {
      const GameplayOrder* there = customers.GetActiveStoryCustomer();
      // One story customer is served at a time. Once a pending order has been moved to the slot,
      // the next pass finds it there and stops.
      if (there && !there->isCompleted()) return;
      customers.RemovePendingOrder(*order);
      board->orders()->AddActiveOrder(order, customers.narrativeSlot());
    }
  }
  // Once a day, for the lowest price.
  bool buyEnergy() {
    const Ref<CurrencyAmount> cost = currencies->GetEnergyRefillCost(CurrencyId::Energy);
    if (!cost || cost->m_amount > 15 || balance(CurrencyId::Gems) < float(cost->m_amount)) return false;
    const auto* refill = CMS::currency()->GetEnergyRefillCostSettings(CurrencyId::Energy);
    // The purchase is put together by hand: the energy is given, the gems are taken, and the
    // refill is counted. Leaving out one of the last two would give energy for nothing or hide the
    // refill from the count.
    rewards->ApplyReward(
        ApplyRewardData(refill->m_energyRefillReward, {}, {}, {}, {}, RewardSource::EnergyRefill));
    currencies->SpendCurrency(cost->m_currency, float(cost->m_amount), false, "energy");
    currencies->IncrementEnergyRefillCount(CurrencyId::Energy);
    return true;
  }

  // Until there is nothing left to do.
  void sit(bool mayBuy) {
    // A move that reports success without changing anything would repeat forever. The limit turns
    // that into a failed test.
    for (int moves = 0; moves < 5000; ++moves) {
      for (int i = 0; i < 3; ++i) story->Update();
      welcomeCustomers();
      const std::vector<Place> now = places();
      // The first move that works ends the round, so the order is the player's strategy: tasks and
      // customers first, and selling last, when nothing else is possible. The room it makes lets
      // the tools work again in the next round.
      if (doTask() || serve() || placeWaiting() || merge(now) || feed(now) || tapSomething(now) ||
          makeRoom(now))
        continue;
      if (!mayBuy || !buyEnergy()) return;
      // One purchase per sitting; the next time nothing works, the sitting is over.
      mayBuy = false;
    }
    ADD_FAILURE() << "A sitting that never ends";
  }
  int32_t storyDay() const { return progression->storyProgressionPath()->path().currentNode()->gameDay(); }

  Day today;
  Ref<ProgressionHandlingTask> story;
  // The fixed seed makes the short run choose the same way each time.
  Random random{7};
};

TEST_F(WholeGameTest, TheStoryCanBePlayedFromTheFirstToTheLastDay) {
  const char* const isWhole = std::getenv("WHOLE_GAME");
  // The number becomes the seed. Text that is no number counts as 0 and still plays the whole
  // game.
  if (isWhole) random = Random(uint64_t(std::atoi(isWhole)));
  const DateTime began = clock->utc;
  int32_t day = storyDay();
  float coins = balance(CurrencyId::Coins);
  if (isWhole) std::printf("story day  done after  played  orders  coins earned  asked  energy  level\n");
  // Four sittings make a day, so 240 are sixty days at most. The short run ends after two.
  for (int sitting = 0; sitting < (isWhole ? 240 : 2) && !EndOfContentManager::IsAtEndOfContent();
       ++sitting) {
    if (isWhole && sitting % 4 == 0) {
      // What an ad and the day's quests bring.
      setBalance(CurrencyId::Gems, balance(CurrencyId::Gems) + 13);
      setBalance(CurrencyId::Energy, balance(CurrencyId::Energy) + 20);
    }
    // Only the last sitting of the day may buy energy.
    sit(sitting % 4 == 3);
    // Three breaks of 4.5 hours and one of 10.5 make 24. A quarter of an hour less for each of the
    // four leaves an hour a day for the playing itself, whose time passes in did().
    pass(TimeSpan::fromHours(sitting % 4 == 3 ? 10.5 : 4.5) - TimeSpan::fromMinutes(15));
    frame(5);
    // A row is due once the story has left the day or reached its end. If one sitting finishes two
    // days, they share a row under the first of them.
    if (!isWhole || (storyDay() == day && !EndOfContentManager::IsAtEndOfContent())) continue;
    // Earned coins are the change of the balance plus what was spent: from 100 down to 60 with 90
    // spent makes -40 + 90 = 50.
    std::printf("%6d%14.1f d%6.0f min%6d%12d%9d%8d%6d\n",
                day,
                (clock->utc - began).totalDays(),
                today.played.totalSeconds() / 60,
                today.orders,
                int(balance(CurrencyId::Coins) - coins) + today.asked,
                today.asked,
                today.energy,
                player->CurrentPlayerLevel());
    // A whole game runs long, and flushing shows each row as soon as it is known.
    std::fflush(stdout);
    day = storyDay();
    coins = balance(CurrencyId::Coins);
    today = {};
  }
  // The whole game has to reach the end; the short one has to leave the first day within its two
  // sittings.
  EXPECT_TRUE(isWhole ? EndOfContentManager::IsAtEndOfContent() : storyDay() > 1) << storyDay();
}

}  // namespace
}  // namespace mirrowen
