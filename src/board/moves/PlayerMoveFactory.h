#pragma once

#include <string_view>

#include "board/entities/GameEntity.h"
#include "board/entities/PlayerMoveEntity.h"
#include "engine/TypeName.h"

namespace mirrowen {

// Gives every system the node of a move into which it writes what it does. An action may start a move, or go
// on with the one that already acts on an item:
//
//   PlayerMoveEntity& node =
//   contexts.playerMove().entityFactory().CreateNewActionOrExtendTarget<TapAction>(item);
//   node.get<TapAction>().entity = &item;
//
// Whoever gets a node fills in its action at once.
class PlayerMoveFactory {
 public:
  explicit PlayerMoveFactory(EntityContext<PlayerMoveEntity>& context) : m_context(context) {}

  // The root of a new move.
  PlayerMoveEntity& CreateMove();

  // On that very node; on a new child of it, when it is a root; on the first child of a new move, for none.
  template <class T>
  PlayerMoveEntity& CreateAction(PlayerMoveEntity* node) {
    return addAction<T>(node && !isRoot(*node) ? *node : createChild(node));
  }
  template <class T>
  PlayerMoveEntity& CreateChildAction(PlayerMoveEntity* parent) {
    return addAction<T>(createChild(parent));
  }
  // A node that is complete, or that is being shown already, is not extended any more: that starts a new
  // move.
  template <class T>
  PlayerMoveEntity& CreateNewActionOrExtend(PlayerMoveEntity* owner) {
    if (!owner || isClosed(*owner)) return CreateAction<T>(nullptr);
    return owner->has<T>() ? CreateChildAction<T>(owner) : CreateAction<T>(owner);
  }
  // Goes on with the move that acts on the item.
  template <class T>
  PlayerMoveEntity& CreateNewActionOrExtendTarget(GameEntity& target) {
    if (PlayerMoveEntity* known = moveOf(target)) return CreateNewActionOrExtend<T>(known);
    PlayerMoveEntity& node = CreateAction<T>(nullptr);
    setMoveOf(target, node);
    return node;
  }

 private:
  template <class T>
  PlayerMoveEntity& addAction(PlayerMoveEntity& node) {
    if (mayAdd(node, node.has<T>(), typeid(T))) node.add<T>();
    return node;
  }

  PlayerMoveEntity& createChild(PlayerMoveEntity* parent);
  // An action that is there already, or a node that is complete, is an error; the first keeps what it has.
  static bool mayAdd(const PlayerMoveEntity& node, bool isThere, const std::type_info& action);
  static bool isRoot(const PlayerMoveEntity& node);
  static bool isClosed(const PlayerMoveEntity& node);
  static PlayerMoveEntity* moveOf(const GameEntity& item);
  static void setMoveOf(GameEntity& item, PlayerMoveEntity& move);

  EntityContext<PlayerMoveEntity>& m_context;
};

}  // namespace mirrowen
