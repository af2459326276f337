/*
 * Checks the board's grid on a field of 3 by 3 cells, from the placing of items up to searches
 * across cells. Entities enter and leave cells through their position component; the grid reports
 * the changed cells, and graphs, collectors and filters build on that. Much of what is expected
 * here is an order, such as that of neighbours, which decides between equally good results in
 * searches. The last tests cover small helpers that need no grid: a priority queue, the conversion
 * between cells and places, and directions.
 */
#include <gtest/gtest.h>

#include "board/entities/GameComponents.h"
#include "board/grid/DirectionUtil.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GridLayoutController.h"
#include "board/grid/PriorityQueue.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {
namespace {

using Cells = std::vector<std::pair<int32_t, int32_t>>;

// Turns nodes into plain pairs, which can be compared and printed on failure, and keeps their
// order, since the tests check it.
Cells cellsOf(const std::vector<GameGridNode*>& nodes) {
  Cells cells;
  for (const Vector2Int position : ToPositionArray(nodes)) cells.emplace_back(position.x, position.y);
  return cells;
}

class GameGridTest : public testing::Test {
 protected:
  GameEntity& put(Vector2Int cell) {
    GameEntity& item = game.CreateEntity();
    item.add<GridOccupierComponent>();
    item.add<SelectableComponent>();
    // The position comes last, so the item already has its other components when it enters a cell.
    item.add<GridPositionComponent>(cell);
    return item;
  }
  // Withholds that an item is selected.
  GameEntity& bury(Vector2Int cell) {
    GameEntity& sand = game.CreateEntity();
    auto blocker = std::make_unique<ComponentBox<BlockerComponent>>();
    blocker->SetDefinition(&withholding);
    sand.set(std::move(blocker));
    // The depth must be there before the position, so that the sand enters its cell already above
    // the item.
    lift(sand, above);
    sand.add<GridPositionComponent>(cell);
    return sand;
  }
  void lift(GameEntity& item, EntityLayer& layer) {
    auto depth = std::make_unique<ComponentBox<DepthComponent>>();
    // The item just points to the layer, so the layer has to outlive it.
    depth->layer = &layer;
    depth->offset = 0;
    item.set(std::move(depth));
  }
  GameGridNode& at(int32_t x, int32_t y) { return *grid.GetNode({x, y}); }

  // The order of the members matters: entities point to this layer and to the definition below,
  // and the grid and the graphs refer to the game. As members are destroyed in reverse, each
  // outlives what uses it.
  EntityLayer above;
  BlockerComponent::Definition withholding;
  GameContext game;
  GameGrid grid{{3, 3}, game};
  GameGridGraph graph{grid};
  GameMergeGraph mergeGraph{grid};

  GameGridTest() {
    above.m_order = 1;
    withholding.m_blockedComponents = {9};  // Selectable
  }
};

TEST_F(GameGridTest, AnItemStandsOnTheCellOfItsPosition) {
  Cells changes;
  grid.onNodeChanged.add(game,
                         [&](GameGridNode& node) { changes.emplace_back(node.position.x, node.position.y); });
  GameEntity& item = put({1, 1});
  item.set<GridPositionComponent>(Vector2Int{2, 1});
  EXPECT_EQ(at(2, 1).GetEntities(), std::vector{&item});
  item.set<GridPositionComponent>(Vector2Int{3, 1});  // beside the grid
  item.set<GridPositionComponent>(Vector2Int{0, 2});
  item.Destroy();
  // A move reports the cell left and then the cell reached. {2, 1} is there twice, for the arrival
  // and for leaving to {3, 1}, which lies outside and is not reported itself.
  EXPECT_EQ(changes, (Cells{{1, 1}, {1, 1}, {2, 1}, {2, 1}, {0, 2}, {0, 2}}));
  EXPECT_EQ(graph.emptyNodes().count(), 9u);
}

TEST_F(GameGridTest, AGridCanBeForSomeThingsOnly) {
  const auto blocker = GameMatcher().AllOf<BlockerComponent, GridPositionComponent>();
  // Built over a group of entities instead of a whole context, so the item put on the same cell
  // does not appear in it.
  const GameGrid sands({3, 3}, std::vector{&game.GetGroup(blocker)});
  put({1, 1});
  GameEntity& sand = bury({1, 1});
  EXPECT_EQ(sands.GetEntities({1, 1}), std::vector{&sand});
  sand.set<GridPositionComponent>(Vector2Int{2, 1});
  EXPECT_EQ(sands.GetEntities({2, 1}), std::vector{&sand});
  EXPECT_TRUE(sands.GetEntities({1, 1}).empty());
  // The sand still has its position; losing a component that the group asks for is enough to take
  // it off this grid.
  sand.remove<BlockerComponent>();
  EXPECT_TRUE(sands.GetEntities({2, 1}).empty()) << "it is none of them any more";
}

TEST_F(GameGridTest, ChangedCellsAreCollectedUntilSomebodyHasLooked) {
  NodeChangeCollector changes(grid);
  GameEntity& item = put({1, 1});
  item.set<GridPositionComponent>(Vector2Int{2, 1});
  // A second activation neither forgets what was collected nor counts it twice. The grid reports
  // five changes here, {1, 1} three times and {2, 1} twice, and each cell is kept once, in the
  // order of its first change.
  changes.Activate();  // once more
  item.set<GridPositionComponent>(Vector2Int{1, 1});
  EXPECT_EQ(cellsOf(changes.GetCollectedNodes()), (Cells{{1, 1}, {2, 1}}));
  changes.ClearCollectedNodes();
  EXPECT_EQ(changes.count(), 0u);
  changes.Deactivate();
  // This changes a cell too, but the collector has stopped listening.
  item.Destroy();
  EXPECT_EQ(changes.count(), 0u);
}

TEST_F(GameGridTest, ANewEmptyCellTakesThePlaceThatWasLeftLast) {
  GameEntity& first = put({1, 0});
  put({0, 1});
  EXPECT_EQ(cellsOf(graph.emptyNodes().nodes()),
            (Cells{{0, 0}, {2, 0}, {1, 1}, {2, 1}, {0, 2}, {1, 2}, {2, 2}}));
  // Without {1, 0} and {0, 1} the list had its last gap at index 2, where {0, 1} was. The freed
  // {1, 0} goes there, not back to index 1 where it began, and {2, 2} drops off the end.
  first.set<GridPositionComponent>(Vector2Int{2, 2});
  EXPECT_EQ(cellsOf(graph.emptyNodes().nodes()),
            (Cells{{0, 0}, {2, 0}, {1, 0}, {1, 1}, {2, 1}, {0, 2}, {1, 2}}));
}

TEST_F(GameGridTest, NeighboursComeInTheOrderOfTheGraph) {
  // The order is up, left, right, down; a neighbour outside the grid is left out and the rest keep
  // their order.
  EXPECT_EQ(cellsOf(graph.GetNeighbours(at(1, 1))), (Cells{{1, 2}, {0, 1}, {2, 1}, {1, 0}}));
  EXPECT_EQ(cellsOf(graph.GetNeighbours(at(0, 0))), (Cells{{0, 1}, {1, 0}}));
  // Merging also reaches across corners, so {1, 1} is a neighbour of {0, 0} here.
  EXPECT_EQ(cellsOf(mergeGraph.GetNeighbours(at(0, 0))), (Cells{{0, 1}, {1, 1}, {1, 0}}));
}

TEST_F(GameGridTest, AConnectionCanLeadElsewhere) {
  GameGravityGraph ways(grid);
  constexpr Vector2Int down{0, -1}, up{0, 1};
  EXPECT_EQ(ways.GetNeighbour(at(1, 2), down), &at(1, 1));
  // The second connection has no effect, as this graph knows no way up; an overwrite changes where
  // a way leads but adds none.
  ways.SetOverwriteConnections({{&at(1, 2), down, &at(0, 0)}, {&at(1, 2), up, &at(2, 2)}});
  EXPECT_EQ(ways.GetNeighbour(at(1, 2), down), &at(0, 0));
  EXPECT_EQ(ways.GetNeighbour(at(1, 2), up), nullptr) << "nothing falls up";
  // The two diagonals down stay as they are. Only the way straight down leads to {0, 0} instead of
  // {1, 1}.
  EXPECT_EQ(cellsOf(ways.GetNeighbours(at(1, 2))), (Cells{{0, 1}, {2, 1}, {0, 0}}));
}

TEST_F(GameGridTest, AFilterCanAskForCellsWithoutSomething) {
  // Asks for nothing but the absence of a blocker, so an empty cell matches too. The next filter
  // needs an entity that can be selected, so an empty cell does not.
  const GameNodeFilter free = GameNodeFilter(GameMatcher()).NoneOf(GameMatcher().AllOf<BlockerComponent>());
  const GameNodeFilter loose = GameNodeFilter(GameMatcher().AllOf<SelectableComponent>())
                                   .NoneOf(GameMatcher().AllOf<BlockerComponent>());
  GameEntity& item = put({0, 0});
  EXPECT_TRUE(free.Matches(at(1, 1)) && free.Matches(at(0, 0)) && !loose.Matches(at(1, 1)));
  EXPECT_EQ(loose.First(at(0, 0)), &item);
  bury({0, 0});
  // The item is still on the cell, but one blocker there is enough to rule the whole cell out.
  EXPECT_FALSE(free.Matches(at(0, 0)) || loose.Matches(at(0, 0)) || loose.First(at(0, 0)));
}

TEST_F(GameGridTest, TheClosestEmptyCellIsTheSourceOrTheFirstFoundAroundIt) {
  put({1, 1});
  put({1, 2});
  EXPECT_EQ(graph.FindClosestEmptyGameNode(at(2, 2)), &at(2, 2));
  // {1, 1} and {1, 2} are taken, so the cells found are the other neighbours, in the graph's
  // order.
  EXPECT_EQ(cellsOf(graph.FindClosestEmptyGameNodes(at(1, 1), 3)), (Cells{{0, 1}, {2, 1}, {1, 0}}));
  // Asking for more than there are gives what there is: 9 cells less 2 items.
  EXPECT_EQ(graph.FindClosestEmptyGameNodes(at(1, 1), 20).size(), 7u);
  // What is dead fills its cell no longer, though it still lies there.
  grid.GetEntity({1, 1})->add<DeadComponent>();
  EXPECT_EQ(graph.FindClosestEmptyGameNode(at(1, 1)), &at(1, 1));
}

TEST_F(GameGridTest, ABlockerHidesWhatLiesBelowIt) {
  // The two filters differ in what the sand withholds: it blocks the component the first asks for,
  // but not the one the second asks for.
  const GameBlockerNodeFilter selectable(GameMatcher().AllOf<SelectableComponent>());
  const GameBlockerNodeFilter occupying(GameMatcher().AllOf<GridOccupierComponent>());
  GameEntity& item = put({0, 0});
  GameEntity& sand = bury({0, 0});
  EXPECT_EQ(at(0, 0).GetEntitiesDepthSorted(), (std::vector{&sand, &item}));

  // Tells two failures apart: nothing found because something hides it, or because nothing is
  // there.
  const auto found = selectable.FirstOrBlock(at(0, 0));
  EXPECT_TRUE(!found.first && found.blocked && selectable.Blocks(at(0, 0)));
  EXPECT_EQ(occupying.First(at(0, 0)), &item);
  // An item above the sand is found, though there is a blocker on the cell.
  lift(item, above);
  auto high = make<EntityLayer>();
  high->m_order = 2;
  lift(item, *high);
  // The position is set again after the depth has changed, so that the item is placed in the cell
  // with its new depth before the cell is asked.
  item.set<GridPositionComponent>(Vector2Int{0, 0});
  EXPECT_EQ(selectable.First(at(0, 0)), &item);
  // Blocks speaks of the cell and First of an item: both hold here, with the item on order 2 and
  // the sand on order 1.
  EXPECT_TRUE(selectable.Blocks(at(0, 0)));
  lift(item, above);
  item.remove<DepthComponent>();
  item.set<GridPositionComponent>(Vector2Int{0, 0});

  // Dead sand hides nothing, unless a customer still waits for it.
  sand.add<DeadComponent>();
  EXPECT_EQ(selectable.First(at(0, 0)), &item);
  sand.add<GoalTargetComponent>();
  EXPECT_EQ(selectable.First(at(0, 0)), nullptr);
  // Once the goal has collected it, the dead sand stops hiding the item.
  sand.add<CollectedComponent>();
  EXPECT_EQ(selectable.First(at(0, 0)), &item);
}

TEST_F(GameGridTest, AFilterFindsWhatCoversTheRestButNothingBelow) {
  GameEntity& a = put({0, 0});
  GameEntity& b = put({0, 0});
  b.add<PlaceholderComponent>();
  GameEntity& c = put({0, 0});
  c.add<MatchableComponent>();
  GameNodeFilter matchable(GameMatcher().AllOf<MatchableComponent>());
  // The search ends at the first entity with a placeholder, here b, so c behind it is not reached
  // although it matches.
  matchable.Until(GameMatcher().AllOf<PlaceholderComponent>());
  EXPECT_EQ(matchable.First(at(0, 0)), nullptr);
  b.add<MatchableComponent>();
  // The entity that ends the search is itself still looked at: b is found, c is not.
  EXPECT_EQ(matchable.All(at(0, 0)), std::vector{&b});
  // b is a grid occupier as well, so it is now ignored as an end and the search goes on to c. It
  // is still found, since ignoring does not touch the match itself.
  matchable.Ignore(GameMatcher().AllOf<GridOccupierComponent>());
  EXPECT_EQ(matchable.All(at(0, 0)), (std::vector{&b, &c}));
  EXPECT_EQ(matchable.Last(at(0, 0)), &c);
  EXPECT_FALSE(a.has<MatchableComponent>());
}

TEST_F(GameGridTest, SearchesGoTheirWaysInTheStatedOrder) {
  const GraphSearch& search = graph.search();
  // A path counts its cells, both ends included: four steps make five cells, and a way from a cell
  // to itself has one.
  EXPECT_EQ(search.FindNodesPath(at(0, 0), at(2, 2)).path.size(), 5u);
  EXPECT_EQ(search.FindNodesPath(at(0, 0), at(0, 0)).path.size(), 1u);
  const auto closed = [](GameGridNode&, GameGridNode&) { return false; };
  EXPECT_FALSE(search.FindNodesPath(at(0, 0), at(2, 2), closed).completed);

  EXPECT_EQ(search.FindNodesPath(at(0, 1), at(2, 1)).ToString(),
            "AStarPath start: 0, 1 path:(0,1)(1,1)(2,1)");
  const auto dear = [](GameGridNode&, GameGridNode& to) {
    return to.position == Vector2Int{1, 1} ? 4.0 : 1.0;
  };
  // Straight through the middle costs 4 + 1 = 5, the way around four steps of 1. The length is
  // again in cells, so 5 means the way around.
  EXPECT_EQ(search.FindNodesPath(at(0, 1), at(2, 1), {}, dear).length(), 5u) << "around it";

  const auto isAtSide = [](GameGridNode& node) { return node.position.y == 1 && node.position.x != 1; };
  // {0, 1} and {2, 1} are equally near; the left one wins because it comes first among the
  // neighbours.
  EXPECT_EQ(cellsOf(search.FindNodesPath(at(1, 1), isAtSide).path), (Cells{{1, 1}, {0, 1}}));

  // Near but dear, or far and free.
  const auto corner = [](GameGridNode& node) { return node.position.y == 0 && node.position.x != 0; };
  const auto price = [](GameGridNode& node) { return node.position.x == 1 ? 5.0 : 0.0; };
  const auto step = [](GameGridNode&, GameGridNode&) { return 1.0; };
  // The price of the goal is added to that of the way: {1, 0} costs 1 + 5 = 6, {2, 0} just 2 + 0 =
  // 2.
  EXPECT_EQ(search.FindLowestCostNodesPath(at(0, 0), price, step, corner).goal, &at(2, 0));

  // The ring starts below the centre and runs counterclockwise, corners included. The centre is
  // left out, even for a least radius of 0 as in the next check.
  EXPECT_EQ(cellsOf(search.FindNodesInRadius(at(1, 1), 1, 1)),
            (Cells{{1, 0}, {2, 0}, {2, 1}, {2, 2}, {1, 2}, {0, 2}, {0, 1}, {0, 0}}));
  EXPECT_EQ(cellsOf(search.FindNodesInRadius(at(0, 0), 0, 1)), (Cells{{1, 0}, {1, 1}, {0, 1}}));
  EXPECT_EQ(cellsOf(search.FindNodesInAxis(at(1, 1), GraphSearchAxis::Vertical)), (Cells{{1, 2}, {1, 0}}));
  // Surrounding cells come once each and without the given ones. The neighbours asked for next are
  // simply joined: {1, 0} lies between both cells and comes twice.
  EXPECT_EQ(cellsOf(search.FindNodesSurrounding(GraphSearch::Nodes{&at(0, 0), &at(1, 0)})),
            (Cells{{0, 1}, {1, 1}, {2, 0}}));
  EXPECT_EQ(cellsOf(search.FindNodeNeighbours({&at(0, 0), &at(2, 0)})),
            (Cells{{0, 1}, {1, 0}, {2, 1}, {1, 0}}));
  EXPECT_EQ(search.FindNodesConnected(at(1, 1)).size(), 9u);
}

TEST_F(GameGridTest, ConnectedItemsAreThoseThatTouchAtTheirSides) {
  GameEntity& a = put({0, 0});
  GameEntity& b = put({1, 0});
  put({2, 1});
  const GameNodeFilter anything{GameMatcher().AllOf<GridOccupierComponent>()};
  // The item on {2, 1} touches b at a corner only, so it is not connected.
  EXPECT_EQ(graph.search().FindEntitiesConnected(at(0, 0), anything), (std::vector{&a, &b}));
  // The search needs a match where it starts: {2, 2} is empty, so its neighbour on {2, 1} does not
  // count.
  EXPECT_TRUE(graph.search().FindEntitiesConnected(at(2, 2), anything).empty());
  EXPECT_EQ(graph.search().FindEntitiesConnected(Vector2Int{1, 0}, anything), (std::vector{&b, &a}));
  // A start beside the grid gives an empty result.
  EXPECT_TRUE(graph.search().FindEntitiesConnected(Vector2Int{3, 0}, anything).empty());
  EXPECT_EQ(graph.search().FindEntitiesSurrounding({&a}, anything), std::vector{&b});
}

TEST(PriorityQueueTest, TheFirstOfEqualsComesFirst) {
  PriorityQueue<int> queue;
  queue.Enqueue(1, 2);
  queue.Enqueue(std::vector{2, 3}, 1);
  std::vector<int> order;
  // Copies in the order of adding and takes nothing out, so the queue below still gives all three:
  // 2 and 3 with the lower number first, then 1.
  queue.CopyTo(order);
  while (queue.Count()) order.push_back(queue.Dequeue());
  EXPECT_EQ(order, (std::vector{1, 2, 3, 2, 3, 1}));
}

TEST(GridLayoutTest, APlaceLeadsBackToItsCell) {
  GridLayoutController layout;
  // Neither offset is zero, so one that is applied in just one of the two conversions would show.
  layout.m_corner = {30, -20};
  layout.m_tileCenterOffset = {67, 67};
  const Vector2 cell = layout.ContainerToGrid(layout.GridToContainer({2, 5}));
  EXPECT_FLOAT_EQ(cell.x, 2);
  EXPECT_FLOAT_EQ(cell.y, 5);
}

TEST(DirectionUtilTest, Directions) {
  // Eighths of a circle, counted counterclockwise from the right: 2 is up, 5 down and left, 7 down
  // and right.
  EXPECT_EQ(DirectionUtil::Round({1, 0}), 0);
  EXPECT_EQ(DirectionUtil::Round({0, 1}), 2);
  EXPECT_EQ(DirectionUtil::Round({1, -1}), 7);
  EXPECT_EQ(DirectionUtil::Round({-1, -1}), 5);
  EXPECT_EQ(DirectionUtil::CalculateCardinalDirection({2, 3}, {2, 7}), Directions::Up);
  EXPECT_EQ(DirectionUtil::CalculateCardinalDirection({5, 1}, {1, 1}), Directions::Left);
  EXPECT_EQ(DirectionUtil::GetDirection({1, -1}), Directions::DownRight);
  ConsoleRecorder console;
  // Not a step to a neighbouring cell, so there is no direction for it, and no error either.
  EXPECT_EQ(DirectionUtil::GetDirection({2, 0}), Directions::None);
  EXPECT_TRUE(console.errors.empty());
  // Two cells that share neither row nor column have no cardinal direction. This is reported, as
  // is the next question, where Up is not a corner, which makes the two errors.
  EXPECT_EQ(DirectionUtil::CalculateCardinalDirection({0, 0}, {1, 1}), Directions::None);
  EXPECT_TRUE(DirectionUtil::GetCornerNeighboursForDirection(Directions::Up).empty());
  EXPECT_EQ(console.errors.size(), 2u);
}

}  // namespace
}  // namespace mirrowen
