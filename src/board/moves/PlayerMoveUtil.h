#pragma once

#include <string>
#include <vector>

#include "board/entities/GameEntity.h"
#include "board/entities/MoveComponents.h"
#include "board/entities/PlayerMoveEntity.h"

namespace mirrowen {

// The items of a move by the part that they play in it.
enum class GameEntityGroup : int32_t {
  None = 0,
  Involved = 1,
  Spawned = 2,
  Killed = 4,
  Target = 8,
  All = 15,
};
constexpr GameEntityGroup operator|(GameEntityGroup a, GameEntityGroup b) {
  return GameEntityGroup(int32_t(a) | int32_t(b));
}

// Questions about the tree of a move, and the lock that keeps its items out of the player's hands while it is
// being shown.
struct PlayerMoveUtil {
  // The children of a node, in their order.
  static std::vector<PlayerMoveEntity*> GetActions(const PlayerMoveEntity& move);
  static PlayerMoveEntity* GetParent(const PlayerMoveEntity& move);
  // The nearest above the node that the matcher takes, or null.
  static PlayerMoveEntity* GetParent(const PlayerMoveEntity& move, const PlayerMoveMatcher& matcher);
  // All below it that the matcher takes, each before those below itself.
  static std::vector<PlayerMoveEntity*> FindInChildren(const PlayerMoveEntity& move,
                                                       const PlayerMoveMatcher& matcher);
  // The nearest below it that the matcher takes, or null: a child rather than what stands below another.
  static PlayerMoveEntity* GetChild(const PlayerMoveEntity& move, const PlayerMoveMatcher& matcher);
  // Also for the node itself.
  static bool IsChildOf(const PlayerMoveEntity& move, const PlayerMoveEntity& other);
  static PlayerMoveEntity& GetRoot(PlayerMoveEntity& move);
  // The primary node at or above this one, or null.
  static PlayerMoveEntity* GetPrimary(PlayerMoveEntity& move);

  // Whether an action of the node names the item, or one of any node below.
  static bool ContainsEntity(const PlayerMoveEntity& move, const GameEntity& item, bool recursive);
  // Each once: those of a node before those below it, and its target first. A node that the matcher refuses
  // adds none of its own.
  static std::vector<GameEntity*> FindGameEntities(const PlayerMoveEntity& move,
                                                   GameEntityGroup groups,
                                                   bool recursive,
                                                   const PlayerMoveMatcher& moveMatcher = {},
                                                   const GameMatcher& itemMatcher = {});
  // Which node of the tree names the item: the first from the top down, or null.
  static PlayerMoveEntity* FindGameEntityOwner(PlayerMoveEntity& move, const GameEntity& item);

  // "DragDropAction,MatchAction"
  static std::string GetActionLabel(const PlayerMoveEntity& move);
  // "Action (MatchAction) Primary Completed"; "PlayerMove" for a root.
  static std::string ToString(const PlayerMoveEntity& move);

  // All items that the actions name, and what follows them or is followed by them.
  static void LockEntities(PlayerMoveEntity& move, Object& owner, bool recursive);
  static void UnlockEntities(PlayerMoveEntity& move, Object& owner, bool recursive);

  // The actions that are a T, an interface for instance: those of the node first, then those of its children,
  // one after the other.
  template <class T>
  static std::vector<T*> FindActions(const PlayerMoveEntity& move, bool recursive) {
    std::vector<T*> found = move.all<T>();
    if (!recursive) return found;
    for (const PlayerMoveEntity* child : GetActions(move)) {
      const std::vector<T*> below = FindActions<T>(*child, true);
      found.insert(found.end(), below.begin(), below.end());
    }
    return found;
  }
};

}  // namespace mirrowen
