#pragma once

#include <span>
#include <vector>

#include "board/grid/GameGrid.h"
#include "board/grid/GameNodeFilter.h"
#include "board/grid/GraphSearch.h"

namespace mirrowen {

// The cells without anything on them, always up to date.
class EmptyNodesGroup : public Object {
 public:
  explicit EmptyNodesGroup(GameGrid& grid);

  // A cell that has joined or left.
  Event<GameGridNode&> onNodeChanged;

  size_t count() const { return m_items.size(); }
  std::vector<GameGridNode*> nodes() const { return m_items.members(); }

 private:
  void OnNodeChanged(GameGridNode& node);

  SlotSet<GameGridNode> m_items;
};

// The cells on which something has come or gone since somebody last looked.
class NodeChangeCollector : public Object {
 public:
  explicit NodeChangeCollector(GameGrid& grid) : m_grid(grid) { Activate(); }

  void Activate();
  void Deactivate();  // forgets them as well

  size_t count() const { return m_collectedNodes.size(); }
  std::vector<GameGridNode*> GetCollectedNodes() const { return m_collectedNodes.members(); }
  void AddNode(GameGridNode& node) { m_collectedNodes.insert(&node); }
  void ClearCollectedNodes() { m_collectedNodes = {}; }

 private:
  GameGrid& m_grid;
  SlotSet<GameGridNode> m_collectedNodes;
};

// Nothing stands there, and nobody has been promised the cell.
bool IsFree(const GameGridNode& node);

// The graph of cells that lie side by side, and the searches that find places on the board.
class GameGridGraph : public GameGraph {
 public:
  explicit GameGridGraph(GameGrid& grid);

  EmptyNodesGroup& emptyNodes() { return m_emptyNodes; }
  const EmptyNodesGroup& emptyNodes() const { return m_emptyNodes; }
  NodeChangeCollector& changedNodes() { return m_changedNodes; }
  const GraphSearch& search() const { return m_search; }

  // The source itself first. Dead items and marks don't fill a cell. Null when all are taken.
  GameGridNode* FindClosestEmptyGameNode(GameGridNode& source,
                                         const std::vector<GameGridNode*>& exclude = {}) const;
  // As many as there are, at most; the nearest first.
  std::vector<GameGridNode*> FindClosestEmptyGameNodes(GameGridNode& source, int32_t count) const;

 private:
  const GameNodeFilter m_filterOccupier;
  EmptyNodesGroup m_emptyNodes;
  NodeChangeCollector m_changedNodes;
  const GraphSearch m_search;
};

// The graph of cells that touch, also at their corners: where an item can merge with its neighbours.
class GameMergeGraph : public GameGraph {
 public:
  explicit GameMergeGraph(GameGrid& grid) : GameGraph(grid, NeighbourDirections) {}

  // Row by row from the upper left.
  static constexpr Vector2Int NeighbourDirections[] = {
      {-1, 1}, {0, 1}, {1, 1}, {-1, 0}, {1, 0}, {-1, -1}, {0, -1}, {1, -1}};
};

// The graph by which things fall.
class GameGravityGraph : public GameGraph {
 public:
  explicit GameGravityGraph(GameGrid& grid) : GameGravityGraph(grid, Down) {}

  const GraphSearch& search() const { return m_search; }

 protected:
  GameGravityGraph(GameGrid& grid, std::span<const Vector2Int> directions)
      : GameGraph(grid, directions), m_search(*this) {}

 private:
  static constexpr Vector2Int Down[] = {{0, -1}, {-1, -1}, {1, -1}};

  const GraphSearch m_search;
};

// The one by which they are thrown to the top.
class GameMoveToTopGraph final : public GameGravityGraph {
 public:
  explicit GameMoveToTopGraph(GameGrid& grid) : GameGravityGraph(grid, Up) {}

 private:
  static constexpr Vector2Int Up[] = {{0, 1}, {-1, 1}, {1, 1}};
};

}  // namespace mirrowen
