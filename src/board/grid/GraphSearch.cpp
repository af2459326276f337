/*
 * Finds paths, groups of cells and the entities on them across the board. The path searches and
 * the connected searches spread from a start along the graph's neighbours; the radius and axis
 * searches read the grid by position and take no notice of the graph's directions. Path searches
 * keep costs and back links in a Journey, which turns them into a path at the goal. The entity
 * searches hand the cells they meet to a Collection, which applies a filter and keeps each entity
 * once.
 */
#include "board/grid/GraphSearch.h"

#include <algorithm>
#include <cstdlib>
#include <limits>

#include "board/entities/GameComponents.h"
#include "board/grid/PriorityQueue.h"
#include "foundation/CollectionUtil.h"

namespace mirrowen {
namespace {

using Nodes = GraphSearch::Nodes;
using Entities = GraphSearch::Entities;

// What a path search knows so far of each cell.
class Journey {
 public:
  Journey(const GameGrid& grid, GameGridNode& start)
      : m_grid(grid), m_start(start), m_cells(grid.GetNodes().size()) {
    // The start is its own predecessor, so it counts as reached at cost 0, and a way back to it
    // that costs as much or more is turned down.
    reach(start, start, 0);
    frontier.Enqueue(&start, 0);
  }

  PriorityQueue<GameGridNode*> frontier;

  bool isReached(const GameGridNode& node) const { return cell(node).cameFrom; }
  double cost(const GameGridNode& node) const { return cell(node).cost; }
  void reach(GameGridNode& node, GameGridNode& from, double cost) {
    // A later way replaces both the link and the cost of an earlier one; callers decide beforehand
    // whether it may.
    m_cells[m_grid.indexOf(node.position)] = {&from, cost};
  }
  // Follows the links back from the goal and turns them round: for a way from A over B to C it
  // gathers C, B, A. The goal must have been reached, or its null link would end up in the path.
  // If the goal is the start, the path is that one cell.
  AStarPath finish(GameGridNode& goal) const {
    AStarPath found{&m_start, &goal, {&goal}, true};
    while (found.path.back() != &m_start) found.path.push_back(cell(*found.path.back()).cameFrom);
    std::ranges::reverse(found.path);
    return found;
  }

 private:
  struct Cell {
    GameGridNode* cameFrom = nullptr;
    double cost = 0;
  };
  // Cells are looked up by position, so a node must belong to the grid the journey was made for.
  const Cell& cell(const GameGridNode& node) const { return m_cells[m_grid.indexOf(node.position)]; }

  const GameGrid& m_grid;
  GameGridNode& m_start;
  std::vector<Cell> m_cells;
};

// Collects what a filter finds on each cell that a search meets.
class Collection {
 public:
  Collection(const GameNodeFilter& filter, NodeFilterSearch search, const GraphSearch::EntityTest& isAccepted)
      : m_filter(filter), m_search(search), m_isAccepted(isAccepted) {}

  Entities found;

  // True when the cell had something new.
  bool fetch(const GameGridNode& node) {
    // The size before and after tells whether this cell added anything. A second look at the same
    // cell finds only known entities and gives false, which is what brings FindEntitiesConnected
    // to an end.
    const size_t before = found.size();
    for (GameEntity* entity : m_filter.Filter(node, m_search)) {
      if ((!m_isAccepted || m_isAccepted(*entity)) && !contains(found, entity)) found.push_back(entity);
    }
    return found.size() > before;
  }

 private:
  const GameNodeFilter& m_filter;
  const NodeFilterSearch m_search;
  const GraphSearch::EntityTest& m_isAccepted;
};

}  // namespace

// A path from (0, 0) to (1, 0) reads "AStarPath start: 0, 0 path:(0,0)(1,0)". After a failed
// search nothing follows "path:".
std::string AStarPath::ToString() const {
  const auto x = [](const GameGridNode& node) { return std::to_string(node.position.x); };
  const auto y = [](const GameGridNode& node) { return std::to_string(node.position.y); };
  std::string text = "AStarPath start: " + x(*start) + ", " + y(*start) + " path:";
  for (const GameGridNode* node : path) text += "(" + x(*node) + "," + y(*node) + ")";
  return text;
}

AStarPath GraphSearch::FindNodesPath(GameGridNode& start,
                                     GameGridNode& goal,
                                     const StepTest& isAllowed,
                                     const StepCost& stepCost) const {
  Journey journey(m_graph.grid(), start);
  while (journey.frontier.Count()) {
    GameGridNode& current = *journey.frontier.Dequeue();
    // The goal is recognised when it leaves the frontier, not when it is first reached, so a
    // cheaper way found in between can still replace its link.
    if (&current == &goal) return journey.finish(goal);
    for (GameGridNode* next : m_graph.GetNeighbours(current)) {
      if (isAllowed && !isAllowed(current, *next)) continue;
      const double cost = journey.cost(current) + (stepCost ? stepCost(current, *next) : 1);
      // A reached cell is entered again only by a strictly cheaper way. Its older entry stays in
      // the frontier, but costs are read from the journey, so that entry too works with the newest
      // one.
      if (journey.isReached(*next) && cost >= journey.cost(*next)) continue;
      const Vector2Int left = goal.position - next->position;
      journey.reach(*next, current, cost);
      // The priority is the cost so far plus the horizontal and vertical distance left. A cell at
      // (1, 0) reached at cost 1, with the goal at (3, 1), gets 1 + 2 + 1 = 4.
      journey.frontier.Enqueue(next, cost + std::abs(left.x) + std::abs(left.y));
    }
  }
  return {&start, &goal, {}, false};
}

AStarPath GraphSearch::FindNodesPath(GameGridNode& start,
                                     const NodeTest& isGoal,
                                     const StepTest& isAllowed,
                                     const StepCost& stepCost) const {
  Journey journey(m_graph.grid(), start);
  while (journey.frontier.Count()) {
    GameGridNode& current = *journey.frontier.Dequeue();
    if (isGoal(current)) return journey.finish(current);
    for (GameGridNode* next : m_graph.GetNeighbours(current)) {
      if (isAllowed && !isAllowed(current, *next)) continue;
      // Steps are free without a step cost, unlike in the search for a known goal, where they
      // count 1. A cell once reached at 0 is then never entered again, and the search merely
      // spreads until a cell passes the test.
      const double cost = journey.cost(current) + (stepCost ? stepCost(current, *next) : 0);
      if (journey.isReached(*next) && cost >= journey.cost(*next)) continue;
      journey.reach(*next, current, cost);
      journey.frontier.Enqueue(next, cost);
    }
  }
  return {&start, nullptr, {}, false};
}

// Weighs goals against each other: a goal's total is the cost of the way there plus its own
// goalCost, and reaching one doesn't end the search. All three callbacks are called unchecked, so
// they must be set.
AStarPath GraphSearch::FindLowestCostNodesPath(GameGridNode& start,
                                               const NodeCost& goalCost,
                                               const StepCost& stepCost,
                                               const NodeTest& isGoal) const {
  constexpr double impassable = std::numeric_limits<double>::max();
  Journey journey(m_graph.grid(), start);
  GameGridNode* goal = nullptr;
  double best = impassable;
  while (journey.frontier.Count()) {
    GameGridNode& current = *journey.frontier.Dequeue();
    const double cost = journey.cost(current);
    if (cost > best) continue;
    if (isGoal(current)) {
      const double total = cost + goalCost(current);
      // The null test lets the first goal in even if its total is the largest double, which isn't
      // below the starting value of best.
      if (!goal || total < best) goal = &current;
      best = std::min(best, total);
    }
    for (GameGridNode* next : m_graph.GetNeighbours(current)) {
      if (journey.isReached(*next)) continue;
      const double step = stepCost(current, *next);
      // A step at the largest double is closed. One that brings the cost up to the best total is
      // dropped as well, which relies on costs not being negative. With a goal found at 2 + 3 = 5,
      // a cell at cost 4 can be left by a step of 0.5 but not by one of 1.
      if (step == impassable || cost + step >= best) continue;
      journey.reach(*next, current, cost + step);
      journey.frontier.Enqueue(next, cost + step);
    }
  }
  return goal ? journey.finish(*goal) : AStarPath{&start, nullptr, {}, false};
}

// The start belongs to the result without being tested.
Nodes GraphSearch::FindNodesConnected(GameGridNode& start, const StepTest& isAllowed) const {
  PriorityQueue<GameGridNode*> frontier;
  frontier.Enqueue(&start, 0);
  Nodes visited;
  while (frontier.Count()) {
    GameGridNode& current = *frontier.Dequeue();
    // A cell can wait in the frontier more than once, since only visited ones are held back below,
    // so repeats are dropped here.
    if (!contains(visited, &current)) visited.push_back(&current);
    for (GameGridNode* next : m_graph.GetNeighbours(current)) {
      // The test comes before the look at visited, so it also runs for cells already visited; a
      // test with side effects must cope with that.
      if (isAllowed && !isAllowed(current, *next)) continue;
      // The number of cells waiting serves as the priority: the start's admitted neighbours get 0,
      // 1, 2 and so on.
      if (!contains(visited, next)) frontier.Enqueue(next, double(frontier.Count()));
    }
  }
  return visited;
}

Nodes GraphSearch::FindNodesInRadius(const GameGridNode& start,
                                     int32_t startRadius,
                                     int32_t radius,
                                     const NodeTest& isAccepted) const {
  // From the lower left corner of each ring, once around.
  constexpr Vector2Int ways[] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}};
  Nodes found;
  // A start radius below 1 is raised to 1, so the start cell is never included. Rings are square,
  // and a radius smaller than the first ring gives nothing.
  for (int32_t ring = std::max(startRadius, 1); ring <= radius; ++ring) {
    Vector2Int at = start.position - Vector2Int{ring, ring};
    for (int32_t step = 0; step < 8 * ring; ++step) {
      // Each side takes 2 * ring steps, and the step is made before the look, so the lower left
      // corner comes last. Ring 1 around (0, 0) gives (0, -1), (1, -1), (1, 0), (1, 1), (0, 1),
      // (-1, 1), (-1, 0), (-1, -1).
      at = at + ways[step / (2 * ring)];
      GameGridNode* const node = m_graph.grid().GetNode(at);
      if (node && (!isAccepted || isAccepted(*node))) found.push_back(node);
    }
  }
  return found;
}

Nodes GraphSearch::FindNodesInAxis(const GameGridNode& start,
                                   GraphSearchAxis axis,
                                   const NodeTest& isAccepted) const {
  const bool isVertical = axis == GraphSearchAxis::Vertical;
  Nodes found;
  // First up or right, then down or left, each from the nearest cell outwards and without the
  // start.
  for (const int32_t sign : {1, -1}) {
    const Vector2Int way = isVertical ? Vector2Int{0, sign} : Vector2Int{sign, 0};
    Vector2Int at = start.position + way;
    // The walk ends at the first position without a node. A cell that the test refuses is left out
    // but doesn't stop it.
    while (GameGridNode* node = m_graph.grid().GetNode(at)) {
      if (!isAccepted || isAccepted(*node)) found.push_back(node);
      at = at + way;
    }
  }
  return found;
}

Nodes GraphSearch::FindNodeNeighbours(const Nodes& sources, const StepTest& isAllowed) const {
  Nodes excluded = sources, found;
  for (GameGridNode* source : sources) {
    for (GameGridNode* neighbour : m_graph.GetNeighbours(*source)) {
      // Only sources and refused cells are held back, so a cell beside two sources that both admit
      // it is listed twice. Once refused, it is skipped for the sources that follow.
      if (contains(excluded, neighbour)) continue;
      const bool isRefused = isAllowed && !isAllowed(*source, *neighbour);
      (isRefused ? excluded : found).push_back(neighbour);
    }
  }
  return found;
}

// Each accepted cell beside the sources is listed once, and the sources themselves never, even
// where they touch each other.
Nodes GraphSearch::FindNodesSurrounding(const Nodes& sources, const NodeTest& isAccepted) const {
  Nodes found;
  for (const GameGridNode* source : sources) {
    for (GameGridNode* neighbour : m_graph.GetNeighbours(*source)) {
      if (contains(sources, neighbour) || contains(found, neighbour)) continue;
      if (!isAccepted || isAccepted(*neighbour)) found.push_back(neighbour);
    }
  }
  return found;
}

Nodes GraphSearch::FindNodesSurrounding(const Entities& entities, const NodeTest& isAccepted) const {
  return FindNodesSurrounding(GetEntityNodes(entities), isAccepted);
}

// Null entities, those without a position and those whose position has no cell are passed over;
// several on one cell give it once.
Nodes GraphSearch::GetEntityNodes(const Entities& entities) const {
  Nodes nodes;
  for (const GameEntity* entity : entities) {
    const auto* place = entity ? entity->find<GridPositionComponent>() : nullptr;
    GameGridNode* const node = place ? m_graph.grid().GetNode(place->position) : nullptr;
    if (node && !contains(nodes, node)) nodes.push_back(node);
  }
  return nodes;
}

Entities GraphSearch::FindEntitiesConnected(GameGridNode& start,
                                            const GameNodeFilter& filter,
                                            NodeFilterSearch search,
                                            const EntityTest& isAccepted) const {
  Collection collection(filter, search, isAccepted);
  if (!collection.fetch(start)) return {};
  // Fetching doubles as the step test: a cell joins only if it adds an entity, so the search can't
  // cross cells without a match. With matches at x = 0, 1, 2 and 4 in a single row, a search from
  // 0 stops at the gap and never meets the one at 4.
  FindNodesConnected(start, [&](GameGridNode&, GameGridNode& next) { return collection.fetch(next); });
  return collection.found;
}

Entities GraphSearch::FindEntitiesConnected(Vector2Int position,
                                            const GameNodeFilter& filter,
                                            NodeFilterSearch search,
                                            const EntityTest& isAccepted) const {
  GameGridNode* const start = m_graph.grid().GetNode(position);
  return start ? FindEntitiesConnected(*start, filter, search, isAccepted) : Entities();
}

Entities GraphSearch::FindEntitiesInRadius(const GameGridNode& start,
                                           int32_t startRadius,
                                           int32_t radius,
                                           const GameNodeFilter& filter,
                                           NodeFilterSearch search,
                                           const EntityTest& isAccepted) const {
  Collection collection(filter, search, isAccepted);
  // What stands on the start cell isn't collected, and nearer rings come first in the result.
  for (const GameGridNode* node : FindNodesInRadius(start, startRadius, radius)) collection.fetch(*node);
  return collection.found;
}

Entities GraphSearch::FindEntitiesInAxis(const GameGridNode& start,
                                         GraphSearchAxis axis,
                                         const GameNodeFilter& filter,
                                         NodeFilterSearch search,
                                         const EntityTest& isAccepted) const {
  Collection collection(filter, search, isAccepted);
  // Cells where nothing is found don't end the line, so entities beyond a gap are collected too.
  for (const GameGridNode* node : FindNodesInAxis(start, axis)) collection.fetch(*node);
  return collection.found;
}

Entities GraphSearch::FindEntitiesSurrounding(const Entities& sources,
                                              const GameNodeFilter& filter,
                                              NodeFilterSearch search,
                                              const EntityTest& isAccepted) const {
  Collection collection(filter, search, isAccepted);
  // The sources' own cells aren't searched, so other entities that share a cell with a source are
  // left out as well.
  for (const GameGridNode* node : FindNodesSurrounding(sources)) collection.fetch(*node);
  return collection.found;
}

}  // namespace mirrowen
