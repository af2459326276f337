/*
 * Builds the trees that moves are made of: a root at the top and nodes with actions below it. The
 * templates of the class choose the node, createChild hangs a new one into the tree, and mayAdd
 * decides whether the action goes on it. An item remembers its node, which lets later actions join
 * the same move.
 */
#include "board/moves/PlayerMoveFactory.h"

#include "board/entities/GameComponents.h"
#include "board/entities/MoveComponents.h"
#include "board/moves/PlayerMoveUtil.h"
#include "engine/World.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"

namespace mirrowen {

PlayerMoveEntity& PlayerMoveFactory::CreateMove() {
  PlayerMoveEntity& root = m_context.CreateEntity();
  const World* world = Injection::Get<World>();
  root.add<IdComponent>(root.creationIndex(), world ? float(world->time.now) : 0.f);
  root.set<RootComponent>();
  return root;
}

PlayerMoveEntity& PlayerMoveFactory::createChild(PlayerMoveEntity* parent) {
  if (!parent) parent = &CreateMove();
  PlayerMoveEntity& child = m_context.CreateEntity();
  // Primary marks the topmost node of a branch: a child of the root gets it, one below a primary
  // node does not.
  if (isRoot(*parent) || !PlayerMoveUtil::GetPrimary(*parent)) child.set<PrimaryComponent>();
  if (!parent->has<ActionsComponent>()) parent->add<ActionsComponent>();
  parent->get<ActionsComponent>().entities.Add(child);
  // The list was changed in place, so the change has to be made known by hand.
  parent->announce<ActionsComponent>();
  child.add<ParentComponent>(parent);
  return child;
}

bool PlayerMoveFactory::mayAdd(const PlayerMoveEntity& node, bool isThere, const std::type_info& action) {
  if (isThere) {
    Log::Error("Player Move Action already exists on the entity.");
    return false;
  }
  // Only logged: the action is added all the same.
  if (node.has<CompletedComponent>()) {
    Log::Error("You're creating a new action (" + typeName(action) +
               ") on an already completed PlayerMoveEntity.");
  }
  return true;
}

bool PlayerMoveFactory::isRoot(const PlayerMoveEntity& node) { return node.has<RootComponent>(); }

bool PlayerMoveFactory::isClosed(const PlayerMoveEntity& node) {
  return node.has<CompletedComponent>() || node.has<SequenceOwnerComponent>();
}

PlayerMoveEntity* PlayerMoveFactory::moveOf(const GameEntity& item) {
  const auto* parent = item.find<MoveParentComponent>();
  return parent ? parent->entity.get() : nullptr;
}

void PlayerMoveFactory::setMoveOf(GameEntity& item, PlayerMoveEntity& move) {
  item.set<MoveParentComponent>(&move);
}

}  // namespace mirrowen
