/*
 * Implements the neighbour graph over a grid, the group of empty cells, the collector of changed
 * cells, and the graph for the board that joins them with a search. Neighbour lists are worked out
 * once at construction and altered only by overwritten connections. The group and the collector
 * follow the grid's onNodeChanged, while the search for a free cell checks the occupants at the
 * moment of the call.
 */
#include "board/grid/GameGridGraph.h"

#include <algorithm>

#include "board/entities/GameComponents.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "foundation/CollectionUtil.h"

namespace mirrowen {

// Up, left, right, down: the order in which neighbours are listed for a search.
static constexpr Vector2Int sides[] = {{0, 1}, {-1, 0}, {1, 0}, {0, -1}};

// The directions are kept as a view, so the array behind them must outlive the graph.
GameGraph::GameGraph(GameGrid& grid, std::span<const Vector2Int> directions)
    : m_grid(grid), m_directions(directions) {
  for (const GameGridNode* node : grid.GetNodes()) {
    // One entry per node in the grid's own order, which lets indexOf serve as the index here too.
    Neighbours& neighbours = m_neighbours.emplace_back();
    for (const Vector2Int direction : directions) {
      GameGridNode* const neighbour = grid.GetNode(node->position + direction);
      // Cells at the edge get shorter lists: (0, 0) has only its upper and right neighbours, if
      // the grid reaches that far.
      if (neighbour) neighbours.add(*neighbour, direction);
    }
  }
}

void GameGraph::Neighbours::add(GameGridNode& node, Vector2Int direction) {
  nodes.push_back(&node);
  directions.push_back(direction);
}

void GameGraph::Neighbours::remove(Vector2Int direction) {
  const auto found = std::ranges::find(directions, direction);
  if (found == directions.end()) return;
  // The two lists run in parallel and must lose the same index. The node goes first, because
  // erasing the direction makes the iterator invalid.
  nodes.erase(nodes.begin() + (found - directions.begin()));
  directions.erase(found);
}

GameGridNode* GameGraph::GetNeighbour(const GameGridNode& node, Vector2Int direction) const {
  const Neighbours& neighbours = m_neighbours[m_grid.indexOf(node.position)];
  const auto found = std::ranges::find(neighbours.directions, direction);
  return found == neighbours.directions.end()
             ? nullptr
             : neighbours.nodes[size_t(found - neighbours.directions.begin())];
}

bool GameGraph::IsNeighbour(const GameGridNode& source, const GameGridNode& target) const {
  // Looks in one direction only; an overwritten connection may lead from source to target and not
  // back.
  return contains(GetNeighbours(source), &target);
}

void GameGraph::SetOverwriteConnections(const std::vector<Connection>& connections) {
  for (const Connection& connection : connections) {
    if (!contains(m_directions, connection.direction)) continue;
    Neighbours& neighbours = m_neighbours[m_grid.indexOf(connection.source->position)];
    // Removing first keeps one neighbour per direction. Overwriting left on an inner cell turns
    // the order into up, right, down, left.
    neighbours.remove(connection.direction);
    neighbours.add(*connection.target, connection.direction);
  }
}

EmptyNodesGroup::EmptyNodesGroup(GameGrid& grid) {
  // Takes in the cells that are empty already, before listening for changes.
  for (GameGridNode* node : grid.GetNodes()) OnNodeChanged(*node);
  grid.onNodeChanged.add(*this, [this](GameGridNode& node) { OnNodeChanged(node); });
}

void EmptyNodesGroup::OnNodeChanged(GameGridNode& node) {
  // Both calls tell whether the set changed, so a second item on an occupied cell raises nothing;
  // only the step between empty and occupied does.
  const bool hasChanged = node.entitiesCount() == 0 ? m_items.insert(&node) : m_items.erase(&node);
  if (hasChanged) onNodeChanged.raise(node);
}

void NodeChangeCollector::Activate() {
  // Without this, a second activation would listen twice.
  stopListening();
  m_grid.onNodeChanged.add(*this, [this](GameGridNode& node) { AddNode(node); });
}

void NodeChangeCollector::Deactivate() {
  stopListening();
  ClearCollectedNodes();
}

bool IsFree(const GameGridNode& node) {
  // The dead no longer occupy a cell, even while they still stand on it. The filter is built once,
  // on the first call.
  static const GameNodeFilter occupier(
      GameMatcher().AnyOf<GridOccupierComponent, BlockerComponent>().NoneOf<DeadComponent>());
  return !occupier.Matches(node);
}

GameGridGraph::GameGridGraph(GameGrid& grid)
    : GameGraph(grid, sides),
      m_filterOccupier(GameMatcher()
                           .AnyOf<GridOccupierComponent, BlockerComponent>()
                           .NoneOf<DeadComponent, PlaceholderComponent>()),
      m_emptyNodes(grid),
      m_changedNodes(grid),
      m_search(*this) {}

GameGridNode* GameGridGraph::FindClosestEmptyGameNode(GameGridNode& source,
                                                      const std::vector<GameGridNode*>& exclude) const {
  return m_search
      .FindNodesPath(
          source,
          [&](GameGridNode& node) { return !contains(exclude, &node) && !m_filterOccupier.First(node); })
      .goal;
}

std::vector<GameGridNode*> GameGridGraph::FindClosestEmptyGameNodes(GameGridNode& source,
                                                                    int32_t count) const {
  std::vector<GameGridNode*> found;
  // Each round starts again from the source and shuts out the cells found so far, so the result
  // runs in the order found, without duplicates. It is shorter than count when no free cell can be
  // reached any more, and empty for a count of 0 or less.
  while (int32_t(found.size()) < count) {
    GameGridNode* const next = FindClosestEmptyGameNode(source, found);
    if (!next) break;
    found.push_back(next);
  }
  return found;
}

}  // namespace mirrowen
