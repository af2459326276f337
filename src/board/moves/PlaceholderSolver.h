#pragma once

#include <vector>

#include "board/entities/GameEntity.h"
#include "engine/Math.h"

namespace mirrowen {

class GameGridNode;
class PlayerMoveEntity;
struct IMoveAction;

// Keeps cells free for items that a move is about to put there. Each owner holds a cell by itself; it is free
// again when the last of them has let go. What a move still holds at its end is released then.
class PlaceholderSolver {
 public:
  static void CreatePlaceholder(Object& owner, const std::vector<GameGridNode*>& nodes);
  // The cells that items stand on. Who stands nowhere, and what lies outside the grid, is passed over.
  static void CreatePlaceholder(Object& owner, const std::vector<GameEntity*>& items);
  static void CreatePlaceholder(Object& owner, const std::vector<Vector2Int>& positions);
  // The cells that the actions of a move name, and those of their items.
  static void CreatePlaceholder(PlayerMoveEntity& owner);

  static void RemovePlaceholder(Object& owner, const std::vector<GameGridNode*>& nodes);
  static void RemovePlaceholder(Object& owner, const std::vector<GameEntity*>& items);
  static void RemovePlaceholder(Object& owner, const std::vector<Vector2Int>& positions);
  static void RemovePlaceholder(Object& owner, const std::vector<IMoveAction*>& actions);
  // All that a move holds.
  static void RemovePlaceholders(PlayerMoveEntity& owner);
  // These marks themselves.
  static void ReleasePlaceholders(const std::vector<GameEntity*>& placeholders, Object& owner);
  static void ReleasePlaceholders(const std::vector<GameEntity*>& placeholders,
                                  const std::vector<Object*>& owners);
};

}  // namespace mirrowen
