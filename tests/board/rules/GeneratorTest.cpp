/*
 * Plays generators, the items that turn energy into new items, together with the timers, buffers,
 * queues and weights that decide what they give and when. A test usually places a full generator
 * with putGenerator(), taps it, lets frames pass and then reads the board, the stock and the
 * energy. SetUp() grants 50 energy, so a balance of 49 later on means that exactly one tap was
 * paid for. Further tests cover the price of skipping a timer, chests that open and are used up,
 * and cats that want a fish.
 */
#include <gtest/gtest.h>

#include "board/GameEvents.h"
#include "board/GameplayItemQueueItem.h"
#include "board/rules/GameplayEvents.h"
#include "board/rules/SpeedupSolver.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/SpawnDefinitions.h"
#include "content/data/settings/TimerDefinitions.h"
#include "support/BoardGame.h"
#include "support/OngoingLesson.h"

namespace mirrowen {
namespace {

class GeneratorTest : public BoardGame {
 protected:
  void SetUp() override {
    BoardGame::SetUp();
    setBalance(CurrencyId::Energy, 50);
  }
  GameEntity& putGenerator(const std::string& id, Vector2Int cell) {
    GameEntity& generator = put(id, cell);
    // Filled before the first frame, because an empty generator would begin to charge in it. The
    // frames afterwards let the moves of the filling finish.
    generators->FillInventoryAndBuffer(generator);
    frame(4);
    return generator;
  }
  // A generator without an inventory component counts as empty, so 0 doesn't tell the two cases
  // apart.
  static int32_t itemsIn(const GameEntity& generator) {
    const auto* inventory = generator.find<GeneratorInventoryComponent>();
    return inventory ? inventory->items : 0;
  }
  // Leaves only these cells free.
  void fillBoardExcept(std::initializer_list<Vector2Int> free) {
    for (GameGridNode* node : handler->grid()->GetNodes()) {
      const bool isFree = std::find(free.begin(), free.end(), node->position) != free.end();
      // Occupied cells are left as they are, so the generator under test keeps its place and no
      // second item is laid on it.
      if (!isFree && node->entitiesCount() == 0) put("luggage", node->position);
    }
    frame(2);
  }
};

TEST_F(GeneratorTest, ATapMakesAnItemOnTheNearestFreeCellForEnergy) {
  GameEntity& bucket = putGenerator("bucket", {3, 3});
  const int32_t full = itemsIn(bucket);
  // Exactly the price of one tap, so the balance must end at 0.
  setBalance(CurrencyId::Energy, 1);
  tap(bucket);
  EXPECT_EQ(contexts->game().count(), 4u);  // with the marks that keep both cells
  EXPECT_NE(at({3, 4}), "");
  EXPECT_EQ(balance(CurrencyId::Energy), 0);
  EXPECT_EQ(itemsIn(bucket), full - 1);
  // The charge timer starts with the first missing item, not when the stock runs out.
  EXPECT_TRUE(bucket.has<ChargeTimerComponent>());
  frame(3);
  EXPECT_EQ(contexts->game().count(), 2u);
  EXPECT_EQ(contexts->playerMove().count(), 0u);
}

TEST_F(GeneratorTest, NothingIsTakenForNothing) {
  GameEntity& bucket = putGenerator("bucket", {3, 3});
  const int32_t full = itemsIn(bucket);
  setBalance(CurrencyId::Energy, 0);
  tap(bucket);
  EXPECT_EQ(itemsIn(bucket), full);
  setBalance(CurrencyId::Energy, 5);
  // No cell is left free. The tap now fails for want of room, and neither the stock nor the 5
  // energy may change.
  fillBoardExcept({});
  tap(bucket);
  EXPECT_EQ(itemsIn(bucket), full);
  EXPECT_EQ(balance(CurrencyId::Energy), 5);
}

TEST_F(GeneratorTest, UnlimitedEnergyIsUnlimited) {
  GameEntity& bucket = putGenerator("bucket", {3, 3});
  setBalance(CurrencyId::Energy, 0);
  // While this timer runs a tap works with no energy at all, and energy that is there isn't
  // touched either: 5 stays 5.
  timers->StartTimer(*CMS::settings()->m_timerDefinitions->GetById("pictureOfHealth"));
  tap(bucket);
  EXPECT_NE(at({3, 4}), "");
  EXPECT_EQ(balance(CurrencyId::Energy), 0);
  setBalance(CurrencyId::Energy, 5);
  frame(3);
  tap(bucket);
  EXPECT_EQ(balance(CurrencyId::Energy), 5);
}

TEST_F(GeneratorTest, NoLessonEndsForWantOfEnergy) {
  // Mapped before the tap, so that the board finds a lesson under way. The tap then gives an item
  // although the balance is 0.
  Injection::Map<ITutorialManager, OngoingLesson>();
  GameEntity& bucket = putGenerator("bucket", {3, 3});
  setBalance(CurrencyId::Energy, 0);
  tap(bucket);
  EXPECT_NE(at({3, 4}), "");
}

TEST_F(GeneratorTest, WhatFindsNoRoomWaitsBesideTheBoard) {
  GameEntity& bucket = putGenerator("bucket", {3, 3});
  // Three items come from one tap and one cell is free, so one lands on the board and two go to
  // the queue. The tap still costs 1 energy, not 3.
  bucket.get<GeneratorComponent>().spawnCount = 3;
  bucket.get<GeneratorComponent>().excessItemsToQueue = true;
  fillBoardExcept({{0, 0}});
  tap(bucket);
  EXPECT_NE(at({0, 0}), "");
  EXPECT_EQ(board->itemQueue()->GetAllItems().size(), 2u);
  EXPECT_EQ(balance(CurrencyId::Energy), 49);
}

TEST_F(GeneratorTest, WhatComesTogetherFindsRoomOfItsOwn) {
  GameEntity& bucket = putGenerator("bucket", {3, 3});
  // The three items form one group and come out together. Two cells are free, so two items must
  // take different cells and the third waits in the queue.
  const auto group = make<SpawnDefinitionItem>();
  for (const char* id : {"herb", "seedling", "seedling"}) {
    const auto item = make<GameEntityLevelLayoutItem>();
    item->m_entity.setValue(definition(id));
    group->m_items.push_back(item);
  }
  const auto groups = make<SpawnDefinition>();
  groups->m_items = {group};
  bucket.get<GeneratorSpawnList>().generatorSpawn = groups;
  fillBoardExcept({{0, 0}, {6, 8}});
  tap(bucket);
  frame(3);
  // Compared as a set, because it doesn't matter which of the two lands in which cell. Since a
  // herb and a seedling are on the board, the one in the queue is the other seedling.
  EXPECT_EQ((std::set{at({0, 0}), at({6, 8})}), (std::set<std::string>{"herb", "seedling"}));
  EXPECT_EQ(board->itemQueue()->GetAllItems().size(), 1u);
}

TEST_F(GeneratorTest, OneThatHasOnlyAQueueEndsEvenIfThatIsShort) {
  const Weak<GameEntity> sack(&putGenerator("bucket", {3, 3}));
  const auto item = make<GameEntityLevelLayoutItem>();
  item->m_entity.setValue(definition("herb"));
  const auto group = make<SpawnDefinitionItem>();
  group->m_items = {item};
  const auto queue = make<SpawnQueueDefinition>();
  queue->m_queueSpawn = make<QueueDefinition>();
  queue->m_queueSpawn->m_items = {group};
  // Without its spawn list the sack has nothing but the queue to draw from.
  sack->remove<GeneratorSpawnList>();
  sack->add<QueueComponent>();
  sack->get<QueueComponent>().spawnQueueReference = queue;
  sack->get<QueueComponent>().type = QueueType::Instance;
  sack->add<GeneratorTemporary>();
  sack->get<GeneratorTemporary>().limitType = GeneratorTemporaryLimit::Items;
  // The limit allows two items but the queue holds one. The first tap gives the herb and costs 1
  // energy. The second finds the queue empty, so the sack goes without reaching its limit and
  // without taking energy.
  sack->get<GeneratorTemporary>().limit = 2;
  tap(*sack);
  frame(3);
  EXPECT_EQ(census()["herb"], 1);
  EXPECT_EQ(balance(CurrencyId::Energy), 49);
  ASSERT_TRUE(sack);
  tap(*sack);
  frame(3);
  EXPECT_FALSE(sack);
  EXPECT_EQ(balance(CurrencyId::Energy), 49);
}

// Beginners are sure of a fish. Later on, chance decides.
TEST_F(GeneratorTest, TheFirstCastsGoWellOnceForAllRods) {
  // The first rod catches one fish in eight casts. The second, new rod adds none in its own eight,
  // which shows that the sure catch is counted for the player and not for the rod.
  for (const Vector2Int cell : {Vector2Int{3, 3}, Vector2Int{0, 0}}) {
    GameEntity& rod = putGenerator("fishing-rod", cell);
    for (int i = 0; i < 8; ++i) {
      tap(rod);
      frame(3);
    }
    EXPECT_EQ(census()["fish"], 1);
  }
  // Two rods and the sixteen items of their casts.
  EXPECT_EQ(contexts->game().count(), 2u + 16u);
}

TEST_F(GeneratorTest, ABetterToolIsReadyAtOnce) {
  GameEntity& bucket = put("bucket", {0, 0});
  put("bucket", {3, 3});
  frame();
  drop(bucket, {3, 3});
  frame(3);
  EXPECT_EQ(at({3, 3}), "basket");
  // Neither bucket was filled here, so the stock can't have been carried over from a full one. It
  // comes with the merge.
  EXPECT_GT(itemsIn(*handler->grid()->GetEntity({3, 3})), 0);
}

TEST_F(GeneratorTest, ChanceKeepsToTheWeights) {
  GameEntity& bucket = putGenerator("bucket", {3, 3});
  // Eight of ten are seedlings, and two are a level further.
  for (int round = 0; round < 2; ++round) {
    // Ten draws must match the weights exactly, in both rounds. Independent draws would merely
    // come close on average, so the solver has to work through the weights before it starts again.
    std::map<std::string, int> made;
    for (int i = 0; i < 10; ++i) {
      // Calls the solver directly, which leaves out the tap and picks the cell. The rows run from
      // 0 to 8, and the tenth call returns to row 0.
      const PlayerMoveEntity* move = generators->Generate(bucket, handler->grid()->GetNode({0, i % 9}));
      ASSERT_TRUE(move);
      ++made[move->get<GenerateAction>().entities.entities().front()->definition()->id()];
      frame(3);
    }
    EXPECT_EQ(made, (std::map<std::string, int>{{"herb", 2}, {"seedling", 8}}));
  }
}

TEST_F(GeneratorTest, ATutorialSaysWhatComesNext) {
  // Holds one item to be generated next. Peek shows it without using it up, while Pop hands it out
  // and leaves null, after which the restriction has no say any more.
  struct Next final : AbstractBoardRestriction {
    explicit Next(GameEntityDefinition* item) : item(item) {}
    bool confinesInput() const override { return false; }
    RestrictionResult IsGeneratorRestricted(GameEntity&) const override {
      return item ? RestrictionResult::Allow : RestrictionResult::None;
    }
    GameEntityDefinition* PeekNextGenerationRestriction(GameEntity&) const override { return item; }
    GameEntityDefinition* PopNextGenerationRestriction(GameEntity&) override {
      return std::exchange(item, nullptr);
    }
    GameEntityDefinition* item;
  };
  GameEntity& bucket = putGenerator("bucket", {3, 3});
  restrictions->AddBoardRestriction(make<Next>(definition("herb")));
  tap(bucket);
  EXPECT_EQ(at({3, 4}), "herb");
}

TEST_F(GeneratorTest, AUsedUpGeneratorRechargesAlsoWhileNobodyLooks) {
  int cooldowns = 0;
  metaBus->Add<GameEvents::GeneratorCooldown>(*clock, [&](const auto& event) {
    ++cooldowns;
    EXPECT_EQ(event.context, "cmpt");
  });
  GameEntity& bucket = putGenerator("bucket", {3, 3});
  const int32_t full = itemsIn(bucket);
  // One item is missing, which is enough to start the timer. After 5 minutes nothing has come
  // back, and after 7 the bucket is full.
  bucket.set<GeneratorInventoryComponent>(full - 1);
  frame();
  pass(TimeSpan::fromMinutes(5));
  frame();
  EXPECT_EQ(itemsIn(bucket), full - 1);
  pass(TimeSpan::fromMinutes(2));
  frame(2);
  EXPECT_EQ(itemsIn(bucket), full);
  EXPECT_FALSE(bucket.has<ChargeTimerComponent>());
  // The bucket was never empty, so its recharge doesn't count as the end of a cooldown. Further
  // down it has no stock at all, and then the event comes once.
  EXPECT_EQ(cooldowns, 0);

  bucket.remove<GeneratorInventoryComponent>();
  frame();
  // The device's clock is put back: the timer begins anew instead of running for days.
  pass(TimeSpan::fromDays(-3));
  frame();
  pass(TimeSpan::fromMinutes(7));
  frame();
  EXPECT_EQ(itemsIn(bucket), full);
  EXPECT_EQ(cooldowns, 1);
}

TEST_F(GeneratorTest, APriceFallsWithTheTimeThatIsLeft) {
  GameEntity& luggage = put("luggage", {0, 0});
  const auto* solver = Injection::Get<ISpeedupSolver>();
  // Without a running timer there is nothing to skip, and so no price.
  EXPECT_FALSE(solver->GetSpeedUpCostForEntity(luggage));
  luggage.set<ChargeTimerComponent>(boardNow(), TimeSpan());
  EXPECT_EQ(solver->GetSpeedUpCostForEntity(luggage)->cost, 8);
  luggage.get<ChargeTimerComponent>().timeSinceStart = TimeSpan::fromMinutes(30);
  // Half an hour brings the price down from 8 to 4.
  EXPECT_EQ(solver->GetSpeedUpCostForEntity(luggage)->cost, 4);
  EXPECT_EQ(solver->GetSpeedUpCostForEntity(luggage)->currency, CurrencyId::Gems);

  // The skip is requested as a move of its own, without a tap or a payment. One frame is enough to
  // fill the luggage and end its price.
  PlayerMoveEntity& move = contexts->playerMove().entityFactory().CreateAction<TimerSkipAction>(nullptr);
  move.get<TimerSkipAction>().entity = &luggage;
  frame();
  EXPECT_EQ(itemsIn(luggage), 8);
  EXPECT_FALSE(solver->GetSpeedUpCostForEntity(luggage));
}

TEST_F(GeneratorTest, AChestOpensInItsTimeAndIsUsedUp) {
  std::vector<std::string> told;
  int32_t activated = 0;  // lessons wait for it
  metaBus->Add<ActivateEvent>(*clock, [&](const auto&) { ++activated; });
  metaBus->Add<GameEvents::ChestOpened>(*clock, [&](const auto&) { told.push_back("opened"); });
  metaBus->Add<GameEvents::ChestDepleted>(*clock, [&](const auto&) { told.push_back("used up"); });
  GameEntity& chest = put("backpack", {3, 3});
  GameEntity& other = put("luggage", {5, 5});
  const Weak<GameEntity> kept(&chest);
  frame();
  tap(chest);
  frame();
  EXPECT_TRUE(chest.has<ChargeTimerComponent>());
  // While one chest is opening, a tap on another doesn't start its timer, and no second activation
  // is told.
  tap(other);
  frame();
  EXPECT_FALSE(other.has<ChargeTimerComponent>());
  EXPECT_EQ(activated, 1);
  pass(TimeSpan::fromMinutes(16));
  frame();
  EXPECT_EQ(itemsIn(chest), 5);
  // The chest holds five items and must live until the last is taken, so the weak handle is
  // checked before each tap.
  for (int i = 0; i < 5; ++i) {
    ASSERT_TRUE(kept) << i;
    tap(chest);
    frame(4);
  }
  EXPECT_FALSE(kept);
  EXPECT_EQ(told, (std::vector<std::string>{"opened", "used up"}));
  // The five items from the chest and the luggage that never opened.
  EXPECT_EQ(contexts->game().count(), 6u);
}

TEST_F(GeneratorTest, NoChestMergesWithWhatIsLeftInAnother) {
  GameEntity& opened = putGenerator("backpack", {3, 3});
  tap(opened);
  frame(4);
  GameEntity& closed = put("backpack", {0, 0});
  frame();
  drop(closed, {3, 3});
  frame(3);
  EXPECT_EQ(at({3, 3}), "backpack");
}

TEST_F(GeneratorTest, ACatGoesForAFish) {
  put("rose", {3, 3});
  GameEntity& cat = put("cat-standing", {3, 3});
  frame();
  tap(cat);
  frame(3);
  // No fish is on the board yet, so the tap changes nothing.
  EXPECT_EQ(at({3, 3}), "cat-standing+rose");
  GameEntity& brought = put("fish", {0, 0});
  put("fish", {6, 0});
  GameEntity& shrimp = put("shrimp", {6, 6});
  frame();
  drop(shrimp, {3, 3});
  frame(4);
  // A shrimp isn't accepted, and goes back to the cell it came from.
  ASSERT_EQ(at({3, 3}) + " " + at({6, 6}), "cat-standing+rose shrimp");
  shrimp.Destroy();
  drop(brought, {3, 3});
  frame(4);
  EXPECT_EQ(at({3, 3}), "rose");
  // The fish that was brought is eaten along with the cat's departure, and the one at {6, 0} is
  // left alone.
  EXPECT_EQ(at({0, 0}) + at({6, 0}), "fish");

  GameEntity& second = put("cat-standing", {3, 3});
  put("fish", {6, 6});
  frame();
  tap(second);
  frame(4);
  // A tap lets the cat fetch a fish by itself. Two were on the board, so one remains.
  EXPECT_EQ(census(), (std::map<std::string, int>{{"fish", 1}, {"rose", 1}}));
}

TEST_F(GeneratorTest, ACatGetsNoFishThatIsYetToBePaidFor) {
  put("rose", {3, 3});
  GameEntity& cat = put("cat-standing", {3, 3});
  GameEntity& fish = put("fish", {0, 0});
  // The bubbles lie on the fish, which puts it out of the cat's reach both by tap and by drop.
  put("bubbles", {0, 0});
  frame();
  tap(cat);
  frame(4);
  ASSERT_EQ(at({3, 3}), "cat-standing+rose");
  drop(fish, {3, 3});
  frame(4);
  EXPECT_EQ(at({3, 3}), "cat-standing+rose");
}

TEST_F(GeneratorTest, ABufferRefillsItsGenerator) {
  GeneratorSolver withBuffers;
  GameEntity& bucket = put("bucket", {3, 3});
  bucket.set<GeneratorBuffer>();
  auto& buffer = bucket.get<GeneratorBuffer>();
  buffer.capacity = 3;
  buffer.rechargeTime = TimeSpan::fromHours(1);
  buffer.rechargeType = BufferRechargeType::PartiallyFull;
  bucket.get<GeneratorComponent>().inventoryCapacity = 6;
  bucket.set<GeneratorInventoryComponent>(2);
  // The bucket has room for 6 - 2 = 4 items but the buffer holds 3, so 3 are moved. The stock
  // rises to 5, and the empty buffer starts its own timer.
  PlayerMoveEntity* move = withBuffers.FillInventory(bucket, false);
  ASSERT_TRUE(move);
  EXPECT_EQ(move->get<GeneratorInventoryFillAction>().itemsAdded, 3);
  // The total in the action is the stock before the new items were added.
  EXPECT_EQ(move->get<GeneratorInventoryFillAction>().itemsTotal, 2);
  EXPECT_EQ(itemsIn(bucket), 5);
  EXPECT_EQ(bucket.get<GeneratorBufferInventoryComponent>().bufferItems, 0);
  EXPECT_TRUE(bucket.has<BufferChargeTimerComponent>());
  withBuffers.FillInventory(bucket, true);
  // With true the bucket is filled to its capacity although the buffer has nothing left.
  EXPECT_EQ(itemsIn(bucket), 6);
}

}  // namespace
}  // namespace mirrowen
