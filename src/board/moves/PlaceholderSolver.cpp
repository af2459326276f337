/*
 * Marks grid cells as taken by putting placeholder entities on them, and takes them off again.
 * Items, positions and actions are first turned into grid nodes, so that one method creates and
 * one removes for all of them. The locks on a placeholder stand for its owners, and a release that
 * leaves it without a lock destroys it. A move also lists its placeholders in
 * PlaceholdersComponent, which is what RemovePlaceholders goes by; other owners have no such list
 * and must name what they give back.
 */
#include "board/moves/PlaceholderSolver.h"

#include <algorithm>

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/entities/MoveComponents.h"
#include "board/grid/GameGrid.h"
#include "board/grid/IGridHandler.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"

namespace mirrowen {
namespace {

GameEntity* placeholderOn(const GameGridNode& node) {
  for (GameEntity* entity : node.GetEntities()) {
    if (entity->has<PlaceholderComponent>()) return entity;
  }
  return nullptr;
}

GameEntity& makePlaceholder(Vector2Int position) {
  GameEntity& placeholder = Injection::Need<Contexts>().game().CreateEntity();
  placeholder.set<PlaceholderComponent>();
  placeholder.set<GridOccupierComponent>();
  placeholder.add<GridPositionComponent>(position);
  return placeholder;
}

std::vector<GameGridNode*> nodesOf(const std::vector<GameEntity*>& items) {
  std::vector<GameGridNode*> nodes;
  for (const GameEntity* item : items) {
    if (GameGridNode* node = NodeOf(*item)) nodes.push_back(node);
  }
  return nodes;
}

std::vector<GameGridNode*> nodesOf(const std::vector<Vector2Int>& positions) {
  std::vector<GameGridNode*> nodes;
  const GameGrid* grid = CurrentGrid();
  for (const Vector2Int position : positions) {
    // Without a grid there are no nodes at all, so the result is empty and the callers do nothing.
    if (GameGridNode* node = grid ? grid->GetNode(position) : nullptr) nodes.push_back(node);
  }
  return nodes;
}

// Takes the cells under an action's items as well as those it names itself. A cell that is in both
// comes twice.
std::vector<GameGridNode*> nodesOf(const std::vector<IMoveAction*>& actions) {
  std::vector<GameGridNode*> nodes;
  for (const IMoveAction* action : actions) {
    for (const auto& named : {nodesOf(action->GetEntities()), action->GetNodes()}) {
      nodes.insert(nodes.end(), named.begin(), named.end());
    }
  }
  return nodes;
}

}  // namespace

void PlaceholderSolver::CreatePlaceholder(Object& owner, const std::vector<GameGridNode*>& nodes) {
  auto* move = dynamic_cast<PlayerMoveEntity*>(&owner);
  // An empty request leaves the move without the component, so it does not look like one that
  // holds cells.
  if (move && !nodes.empty() && !move->has<PlaceholdersComponent>()) move->add<PlaceholdersComponent>();
  for (const GameGridNode* node : nodes) {
    // A cell that already has a placeholder gets no second one; the new owner just adds its lock.
    GameEntity* placeholder = placeholderOn(*node);
    if (!placeholder) placeholder = &makePlaceholder(node->position);
    if (move) move->get<PlaceholdersComponent>().entities.Add(*placeholder);
    // The lock is what keeps the placeholder from counting as abandoned.
    placeholder->Lock(owner);
  }
}

void PlaceholderSolver::CreatePlaceholder(Object& owner, const std::vector<GameEntity*>& items) {
  CreatePlaceholder(owner, nodesOf(items));
}

void PlaceholderSolver::CreatePlaceholder(Object& owner, const std::vector<Vector2Int>& positions) {
  CreatePlaceholder(owner, nodesOf(positions));
}

void PlaceholderSolver::CreatePlaceholder(PlayerMoveEntity& owner) {
  std::vector<IMoveAction*> actions = owner.all<IMoveAction>();
  // Other actions may name items and cells too, but nothing is kept free for them.
  std::erase_if(actions, [](const IMoveAction* action) {
    return !dynamic_cast<const IPlaceholderMoveAction*>(action);
  });
  CreatePlaceholder(owner, nodesOf(actions));
}

void PlaceholderSolver::RemovePlaceholder(Object& owner, const std::vector<GameGridNode*>& nodes) {
  const auto* move = dynamic_cast<PlayerMoveEntity*>(&owner);
  for (const GameGridNode* node : nodes) {
    GameEntity* placeholder = placeholderOn(*node);
    if (!placeholder) continue;
    // Off the list before it is released, so that RemovePlaceholders does not release it a second
    // time at the end of the move.
    if (auto* held = move ? move->find<PlaceholdersComponent>() : nullptr)
      held->entities.Remove(*placeholder);
    ReleasePlaceholders({placeholder}, owner);
  }
}

void PlaceholderSolver::RemovePlaceholder(Object& owner, const std::vector<GameEntity*>& items) {
  RemovePlaceholder(owner, nodesOf(items));
}

void PlaceholderSolver::RemovePlaceholder(Object& owner, const std::vector<Vector2Int>& positions) {
  RemovePlaceholder(owner, nodesOf(positions));
}

void PlaceholderSolver::RemovePlaceholder(Object& owner, const std::vector<IMoveAction*>& actions) {
  RemovePlaceholder(owner, nodesOf(actions));
}

void PlaceholderSolver::RemovePlaceholders(PlayerMoveEntity& owner) {
  if (const auto* held = owner.find<PlaceholdersComponent>()) {
    ReleasePlaceholders(held->entities.entities(), owner);
  }
}

void PlaceholderSolver::ReleasePlaceholders(const std::vector<GameEntity*>& placeholders, Object& owner) {
  ReleasePlaceholders(placeholders, std::vector{&owner});
}

void PlaceholderSolver::ReleasePlaceholders(const std::vector<GameEntity*>& placeholders,
                                            const std::vector<Object*>& owners) {
  for (GameEntity* placeholder : placeholders) {
    // Destroy below would take a real item off the board, so anything else is refused, and the
    // rest of the list is still handled.
    if (!placeholder->has<PlaceholderComponent>()) {
      Log::Error("Trying to release a non placeholder entity.");
      continue;
    }
    // Unlocks for all owners first and looks at the lock once: if A and B hold the cell, releasing
    // A alone leaves the placeholder in place, releasing both destroys it.
    for (Object* owner : owners) placeholder->Unlock(*owner);
    if (!placeholder->has<LockedComponent>()) placeholder->Destroy();
  }
}

}  // namespace mirrowen
