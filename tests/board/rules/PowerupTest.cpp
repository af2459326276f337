/*
 * Puts power-ups, blockers and plain items on a board in memory, makes merges beside them and
 * checks what is left on the cells. The common path is put, then mergeAt, which runs enough frames
 * for the merge and whatever it sets off, then at or census to read the result as text. In that
 * text a cover comes before what it covers, so a crate on a rose reads as crate+rose. Most tests
 * of firing call litterCorner first, so that the board never counts as cleared in the middle of
 * the test.
 */
#include <gtest/gtest.h>

#include "board/GameEntityDtoUtil.h"
#include "board/GameEvents.h"
#include "board/rules/BoardEffectSolver.h"
#include "content/data/gameplay/BoardEffects.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "support/BoardGame.h"

namespace mirrowen {
namespace {

class PowerupTest : public BoardGame {
 protected:
  // Two keys become a medal on this cell.
  void mergeAt(Vector2Int cell) {
    // The first key waits on the target and the second starts at {0, 0}, so both cells must be
    // free when this is called. The frame before the drop lets the new keys settle in; the eight
    // after it let neighbours charge, fire and finish.
    put("key-old", cell);
    GameEntity& other = put("key-old", {0, 0});
    frame();
    drop(other, cell);
    frame(8);
  }
  // Without anything in the way there would be a party, and nothing left to fire.
  void litterCorner() {
    put("rose", {6, 8});
    coverWith("crate", {6, 8}, 1);
  }
  // Covers whatever already lies on the cell, so the item below is put first. The health is set
  // straight after the spawn, before a frame runs, and says how many hits the cover takes: 1
  // breaks at the first, 2 survives one.
  GameEntity& coverWith(const std::string& id, Vector2Int cell, int32_t health) {
    GameEntity& blocker = put(id, cell);
    blocker.get<HealthComponent>().startingHealth = health;
    return blocker;
  }
};

TEST_F(PowerupTest, AnAreaCoversItsCells) {
  // Draws the part of the board from x 0 to 6 and y 7 down to 1, top row first, with a slash
  // between rows. The trigger cell {3, 4} is therefore the middle of the middle row.
  const auto drawn = [&](const BoardArea* area) {
    const auto cells = CellsOf(area, *handler->grid()->GetNode({3, 4}), *handler->grid());
    std::string picture;
    for (int32_t y = 7; y >= 1; --y) {
      for (int32_t x = 0; x < 7; ++x) {
        picture += std::ranges::count(cells, handler->grid()->GetNode({x, y})) ? '#' : '.';
      }
      picture += y > 1 ? "/" : "";
    }
    return picture;
  };
  CrossBlastBoardArea cross;
  // Three cells high means one above and one below the centre. The horizontal length keeps its
  // default, which reaches across all seven columns drawn.
  cross.m_verticalLength = 3;
  EXPECT_EQ(drawn(&cross), "......./......./...#.../#######/...#.../......./.......");
  LineBlastBoardArea line;
  line.m_direction = LineBlastDirection::Vertical;
  line.m_width = 3;
  line.m_length = 5;
  // Five long and three wide covers y 2 to 6 and x 2 to 4; without the trigger tile a hole stays
  // at {3, 4}.
  line.m_includeTriggerTile = false;
  EXPECT_EQ(drawn(&line), "......./..###../..###../..#.#../..###../..###../.......");
  RadiusBoardArea round;
  // One step aside and one up is inside, two aside and one up is not, which makes a diamond of 13
  // cells: 1 + 3 + 5 + 3 + 1.
  round.m_radius = 2;
  EXPECT_EQ(drawn(&round), "......./...#.../..###../.#####./..###../...#.../.......");
  // No area at all still means the trigger cell itself.
  EXPECT_EQ(drawn(nullptr), "......./......./......./...#.../......./......./.......");
}

TEST_F(PowerupTest, AHitMeetsWhatLiesOnTop) {
  const GameGridNode& node = *handler->grid()->GetNode({2, 2});
  // The flags choose what a hit is meant for. A bare rose is no blocker, so the first check fails
  // until the crate lies on top of it; the crate then counts for blockers but not for power-ups.
  const IHitDefinition onBlockers{true, false}, onPowerups{false, true};
  put("rose", {2, 2});
  EXPECT_FALSE(HitSolver::EvaluateNode(onBlockers, node));
  coverWith("crate", {2, 2}, 1);
  EXPECT_TRUE(HitSolver::EvaluateNode(onBlockers, node));
  EXPECT_FALSE(HitSolver::EvaluateNode(onPowerups, node));
}

TEST_F(PowerupTest, WhatChargesWithEachMergeBesideItFiresAtTheThird) {
  litterCorner();
  put("volcano", {3, 3});
  put("scroll", {3, 1});
  put("pick", {3, 5});
  put("compass", {1, 3});
  put("rose", {5, 3});
  coverWith("crate", {5, 3}, 1);
  // Each of these cells touches the volcano at {3, 3}. The check at the head of the loop runs
  // before every merge, so it also proves that two merges have changed nothing yet.
  for (const Vector2Int cell : {Vector2Int{3, 4}, Vector2Int{2, 3}, Vector2Int{3, 2}}) {
    EXPECT_EQ(at({3, 1}) + " " + at({5, 3}), "scroll crate+rose");
    mergeAt(cell);
  }
  // It breaks crates, burns the least of its own and throws the rest up. All that comes after the merge.
  EXPECT_EQ(census()["scroll"], 0);
  EXPECT_EQ(census()["pick"], 1) << "nothing else brings new things";
  EXPECT_EQ(at({5, 3}), "rose");
  EXPECT_EQ(at({1, 3}), "");
  // Thrown from {1, 3} up its own column.
  EXPECT_EQ(at({1, 8}), "compass");
  EXPECT_EQ(at({3, 3}), "volcano");
  EXPECT_EQ(contexts->playerMove().count(), 0u);
}

// One merge beside the coconut sets it off. It falls down column 3 into the burrow at {3, 5},
// comes out at {6, 4} and falls on to {6, 2}, where the rock stops it. That blow takes one of the
// rock's two health, and the merge at {5, 2} brings the second, which frees the rose.
TEST_F(PowerupTest, ACoconutFallsThroughBurrowsOntoWhatLiesBelow) {
  litterCorner();
  put("coconut", {3, 7});
  put("burrow", {3, 5});
  put("burrow-out", {6, 4});
  put("rose", {6, 1});
  coverWith("rock", {6, 1}, 2);
  mergeAt({2, 7});
  EXPECT_EQ(at({6, 2}), "coconut");
  EXPECT_EQ(at({6, 1}), "rock+rose");
  mergeAt({5, 2});
  EXPECT_EQ(at({6, 1}), "rose");
  // What can't be hit makes room.
  mergeAt({6, 3});
  EXPECT_EQ(at({6, 2}) + " " + at({6, 1}), "rose coconut");
}

// The exit at {6, 4} has the covered rose right below it, so there is no cell for the coconut to
// come out on and it stays at {3, 7}. The crate still takes the hit.
TEST_F(PowerupTest, NothingFallsIntoABurrowThatIsStoppedUp) {
  litterCorner();
  put("coconut", {3, 7});
  put("burrow", {3, 6});
  put("burrow-out", {6, 4});
  put("rose", {6, 3});
  coverWith("crate", {6, 3}, 1);
  mergeAt({2, 7});
  EXPECT_EQ(at({3, 7}), "coconut");
  EXPECT_EQ(at({6, 4}), "burrow-out");
  EXPECT_EQ(at({6, 3}), "rose") << "the blow comes through all the same";
}

TEST_F(PowerupTest, WhatFiresWaitsUntilNoFingerHoldsAnything) {
  litterCorner();
  put("coconut", {3, 7});
  // An input entity stands for a finger on the screen. While it exists the charged coconut waits
  // through all eight frames of the merge; once it is destroyed, three frames are enough for the
  // fall from {3, 7} to {3, 0}.
  InputEntity& finger = contexts->input().CreateEntity();
  finger.add<InputIdComponent>(0);
  mergeAt({2, 7});
  EXPECT_EQ(at({3, 7}), "coconut");
  finger.Destroy();
  frame(3);
  EXPECT_EQ(at({3, 0}), "coconut");
}

TEST_F(PowerupTest, WhatGoesOffTogetherLeavesEachOtherAlone) {
  litterCorner();
  GameEntity& one = put("volcano", {3, 3});
  GameEntity& other = put("volcano", {4, 3});
  // With two charges already, the merge at {2, 3} is the third and fires this volcano, whose count
  // then starts again at 0. The other one touches it but not the merge, and must not be charged by
  // its neighbour's blast.
  one.get<CounterComponent>().setCurrentCount(2);
  mergeAt({2, 3});
  EXPECT_EQ(one.get<CounterComponent>().currentCount(), 0);
  EXPECT_EQ(other.get<CounterComponent>().currentCount(), 0);
  EXPECT_EQ(contexts->aggregate().count(), 0u) << "forgotten once the board rests";
}

TEST_F(PowerupTest, RainLetsThingsGrowOnceADay) {
  GameEntity& cloud = put("rain", {3, 3});
  put("scroll", {4, 4});
  put("trophy", {2, 3});  // the last of its path
  put("scroll", {3, 5});  // too far away
  put("scroll", {3, 2});
  coverWith("crate", {3, 2}, 1);
  generators->FillInventoryAndBuffer(cloud);
  frame(8);
  // The cells in the order that garden reads them. Only the scroll at {4, 4}, diagonal to the
  // cloud, has become a world-map: the trophy has nothing to grow into, {3, 5} is two cells off,
  // and a crate shields the last.
  const std::string grown = "world-map trophy scroll crate+scroll";
  const auto garden = [&] { return at({4, 4}) + " " + at({2, 3}) + " " + at({3, 5}) + " " + at({3, 2}); };
  EXPECT_EQ(garden(), grown);
  pass(TimeSpan::fromHours(23));
  frame(8);
  EXPECT_EQ(garden(), grown);
  // Together with the 23 hours before, 25 have passed, so the world-map may grow once more.
  pass(TimeSpan::fromHours(2));
  frame(8);
  EXPECT_EQ(at({4, 4}), "compass");
}

TEST_F(PowerupTest, AJarScattersWhatItHolds) {
  litterCorner();
  put("jar", {3, 3});
  mergeAt({2, 3});
  EXPECT_EQ(at({3, 3}), "jar");
  mergeAt({4, 3});
  // A jar needs two merges. The medals of those merges hold {2, 3} and {4, 3}, so the contents
  // land above, below and on the jar's own cell. Which of the three items lands where is left
  // open.
  for (const Vector2Int cell : {Vector2Int{3, 4}, {3, 2}, {3, 3}}) {
    EXPECT_TRUE(at(cell) == "coin" || at(cell) == "scroll" || at(cell) == "ticket-found") << at(cell);
  }
  EXPECT_EQ(at({2, 3}), "medal-gold");
}

TEST_F(PowerupTest, WhatCouldStillFireBecomesACoinOnceNothingLiesInTheWay) {
  int cleared = 0;
  metaBus->Add<GameEvents::AllWreckageCleared>(*clock, [&](const auto&) { ++cleared; });
  litterCorner();
  put("volcano", {1, 1});
  frame(2);
  EXPECT_EQ(cleared, 0);
  // This merge touches {6, 8} and breaks the crate, the last thing in the way. The volcano at {1,
  // 1} had no merge beside it and is turned into a purse instead of firing.
  mergeAt({5, 8});
  EXPECT_EQ(cleared, 1);
  EXPECT_EQ(at({1, 1}), "purse");
}

TEST_F(PowerupTest, WhatAnItemHasTakenLasts) {
  put("rose", {3, 3});
  GameEntity& rock = coverWith("rock", {3, 3}, 3);
  GameEntity& volcano = put("volcano", {1, 3});
  // The merge lies between both items: it takes the rock from 3 health to 2 and gives the volcano
  // its first charge.
  mergeAt({2, 3});
  volcano.set<ActivationCountComponent>(7);
  const DateTime anHourAgo = boardNow() - TimeSpan::fromHours(1);
  volcano.set<ChargeTimerComponent>(anHourAgo, TimeSpan());
  // Each item goes through its saved record and is spawned anew. State that it had must come back,
  // and a component that it never had must not appear, which is why the rock is checked for having
  // no activation count.
  for (const GameEntity* item : {&rock, &volcano}) {
    const Ref<GameEntityDto> record = GameEntityDtoUtil::CreateGameEntityDto(*item);
    const GameEntity* again = SpawnSolver::SpawnGameEntityDto(*record, {6, 6});
    EXPECT_EQ(again->has<ActivationCountComponent>(), item == &volcano);
    if (item == &rock) EXPECT_EQ(again->get<HealthComponent>().currentHealth(), 2);
    if (item == &volcano) {
      EXPECT_EQ(again->get<CounterComponent>().currentCount(), 1);
      EXPECT_EQ(again->get<ActivationCountComponent>().count, 7);
      EXPECT_EQ(again->get<ChargeTimerComponent>().startTime, anHourAgo);
    }
  }
}

TEST_F(PowerupTest, MergesInARowAreCounted) {
  const auto chain = [&] {
    for (const GameEntity* item : contexts->game().GetEntities()) {
      if (const auto* count = item->find<MatchChainCountComponent>()) return count->chainCount;
    }
    return 0;
  };
  std::vector<GameEntity*> ended;
  contexts->playerMove()
      .GetGroup(PlayerMoveMatcher().AllOf<MatchChainEndAction>())
      .onEntityRemoved.add(*clock, [&](PlayerMoveEntity&, const ComponentChange& change) {
        if (const auto* end = change.previous<MatchChainEndAction>()) ended.push_back(end->entity.get());
      });
  put("scroll", {3, 3});
  put("world-map", {4, 4});
  put("compass", {5, 5});
  // Moving this one away also frees {0, 0}, which mergeAt needs later.
  GameEntity& first = put("scroll", {0, 0});
  frame();
  drop(first, {3, 3});
  EXPECT_EQ(chain(), 1);
  frame(3);
  drop(*handler->grid()->GetEntity({3, 3}), {4, 4});
  EXPECT_EQ(chain(), 2);
  frame(3);
  drop(*handler->grid()->GetEntity({4, 4}), {5, 5});
  EXPECT_EQ(chain(), 3);
  frame(3);
  // Keys have nothing to do with the scroll's chain, so this merge starts a new one at 1 and ends
  // the old one, reported with the item it had reached at {5, 5}.
  mergeAt({1, 1});
  EXPECT_EQ(chain(), 1);
  EXPECT_EQ(ended, std::vector{handler->grid()->GetEntity({5, 5})});
  mergeAt({2, 2});
  EXPECT_EQ(ended.size(), 1u) << "one merge is no chain";
}

}  // namespace
}  // namespace mirrowen
