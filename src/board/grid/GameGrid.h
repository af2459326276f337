#pragma once

#include <vector>

#include "board/entities/GameEntity.h"
#include "board/grid/SlotSet.h"
#include "engine/Math.h"

namespace mirrowen {

// A cell of the board, and what stands on it: an item, perhaps the sand that buries it, the mark that it is
// taken.
class GameGridNode {
 public:
  explicit GameGridNode(Vector2Int position) : position(position) {}

  const Vector2Int position;

  size_t entitiesCount() const { return m_entities.size(); }
  bool HasEntity(const GameEntity& entity) const { return m_entities.contains(&entity); }
  // As they are now: who walks them may change the cell.
  std::vector<GameEntity*> GetEntities() const { return listed(); }
  // The one drawn on top first.
  std::vector<GameEntity*> GetEntitiesDepthSorted() const { return sorted(); }

 private:
  friend class GameGrid;
  friend class GameBlockerNodeFilter;
  friend class GameNodeFilter;

  void AddEntity(GameEntity& entity);
  void RemoveEntity(GameEntity& entity);
  const std::vector<GameEntity*>& listed() const;
  const std::vector<GameEntity*>& sorted() const;

  SlotSet<GameEntity> m_entities;
  // Made when they are asked for.
  mutable std::vector<GameEntity*> m_listed;
  mutable bool m_isListed = false, m_isSorted = false;
};

std::vector<Vector2Int> ToPositionArray(const std::vector<GameGridNode*>& nodes);

// The cells of a board. Everything that has a grid position stands on its cell, from the moment at which it
// gets one until it loses it; a position outside the grid is no cell. What has a position before the grid is
// made is not seen.
class GameGrid : public Object {
 public:
  GameGrid(Vector2Int size, GameContext& game);
  // Only for what is in one of these groups. Nothing may be in two.
  GameGrid(Vector2Int size, const std::vector<Group<GameEntity>*>& groups);

  const Vector2Int size;
  // With the old cell of an item first, then with its new one.
  Event<GameGridNode&> onNodeChanged;

  bool InBounds(Vector2Int position) const {
    return position.x >= 0 && position.y >= 0 && position.x < size.x && position.y < size.y;
  }
  // Null outside the grid.
  GameGridNode* GetNode(Vector2Int position) const {
    return InBounds(position) ? m_nodes[indexOf(position)] : nullptr;
  }
  // Row by row, from (0, 0).
  const std::vector<GameGridNode*>& GetNodes() const { return m_nodes; }
  size_t indexOf(Vector2Int position) const { return size_t(position.x + position.y * size.x); }

  // What the matcher takes on a cell; nothing outside the grid.
  std::vector<GameEntity*> GetEntities(Vector2Int position, const GameMatcher& matcher = {}) const;
  // The first of them, or null.
  GameEntity* GetEntity(Vector2Int position, const GameMatcher& matcher = {}) const;

 private:
  void place(GameEntity& entity, Vector2Int position);
  void takeAway(GameEntity& entity, Vector2Int position);

  std::vector<std::unique_ptr<GameGridNode>> m_ownedNodes;
  std::vector<GameGridNode*> m_nodes;
};

}  // namespace mirrowen
