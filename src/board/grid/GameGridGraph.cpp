#include "board/grid/GameGridGraph.h"

#include <algorithm>

#include "board/entities/GameComponents.h"
#include "content/data/gameplay/ItemBasicComponents.h"

namespace mirrowen {

static constexpr Vector2Int sides[] = {{0, 1}, {-1, 0}, {1, 0}, {0, -1}};

GameGraph::GameGraph(GameGrid& grid, std::span<const Vector2Int> directions) : m_grid(grid) {
  for (const GameGridNode* node : grid.GetNodes()) {
    std::vector<GameGridNode*>& neighbours = m_neighbours.emplace_back();
    for (const Vector2Int direction : directions) {
      if (GameGridNode* neighbour = grid.GetNode(node->position + direction)) neighbours.push_back(neighbour);
    }
  }
}

EmptyNodesGroup::EmptyNodesGroup(GameGrid& grid) {
  for (GameGridNode* node : grid.GetNodes()) OnNodeChanged(*node);
  grid.onNodeChanged.add(*this, [this](GameGridNode& node) { OnNodeChanged(node); });
}

void EmptyNodesGroup::OnNodeChanged(GameGridNode& node) {
  const bool hasChanged = node.entitiesCount() == 0 ? m_items.insert(&node) : m_items.erase(&node);
  if (hasChanged) onNodeChanged.raise(node);
}

GameGridGraph::GameGridGraph(GameGrid& grid)
    : GameGraph(grid, sides),
      m_filterOccupier(GameMatcher()
                           .AnyOf<GridOccupierComponent, BlockerComponent>()
                           .NoneOf<DeadComponent, PlaceholderComponent>()),
      m_emptyNodes(grid),
      m_search(*this) {}

GameGridNode* GameGridGraph::FindClosestEmptyGameNode(GameGridNode& source,
                                                      const std::vector<GameGridNode*>& exclude) const {
  return m_search
      .FindNodesPath(source,
                     [&](GameGridNode& node) {
                       return std::ranges::find(exclude, &node) == exclude.end() &&
                              !m_filterOccupier.First(node);
                     })
      .goal;
}

std::vector<GameGridNode*> GameGridGraph::FindClosestEmptyGameNodes(GameGridNode& source,
                                                                    int32_t count) const {
  std::vector<GameGridNode*> found;
  while (int32_t(found.size()) < count) {
    GameGridNode* const next = FindClosestEmptyGameNode(source, found);
    if (!next) break;
    found.push_back(next);
  }
  return found;
}

}  // namespace mirrowen
