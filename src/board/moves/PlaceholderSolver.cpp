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

void release(GameEntity& placeholder, Object& owner) {
  placeholder.Unlock(owner);
  if (!placeholder.has<LockedComponent>()) placeholder.Destroy();
}

std::vector<GameGridNode*> nodesOf(const std::vector<GameEntity*>& items) {
  std::vector<GameGridNode*> nodes;
  for (const GameEntity* item : items) {
    if (GameGridNode* node = NodeOf(*item)) nodes.push_back(node);
  }
  return nodes;
}

}  // namespace

void PlaceholderSolver::CreatePlaceholder(Object& owner, const std::vector<GameGridNode*>& nodes) {
  auto* move = dynamic_cast<PlayerMoveEntity*>(&owner);
  if (move && !nodes.empty() && !move->has<PlaceholdersComponent>()) move->add<PlaceholdersComponent>();
  for (const GameGridNode* node : nodes) {
    GameEntity* placeholder = placeholderOn(*node);
    if (!placeholder) placeholder = &makePlaceholder(node->position);
    if (move) move->get<PlaceholdersComponent>().entities.Add(*placeholder);
    placeholder->Lock(owner);
  }
}

void PlaceholderSolver::CreatePlaceholder(PlayerMoveEntity& owner) {
  std::vector<GameGridNode*> nodes;
  for (const IMoveAction* action : owner.all<IMoveAction>()) {
    if (!dynamic_cast<const IPlaceholderMoveAction*>(action)) continue;
    for (const auto& named : {nodesOf(action->GetEntities()), action->GetNodes()}) {
      nodes.insert(nodes.end(), named.begin(), named.end());
    }
  }
  CreatePlaceholder(owner, nodes);
}

void PlaceholderSolver::RemovePlaceholder(Object& owner, const std::vector<GameGridNode*>& nodes) {
  const auto* move = dynamic_cast<PlayerMoveEntity*>(&owner);
  for (const GameGridNode* node : nodes) {
    GameEntity* placeholder = placeholderOn(*node);
    if (!placeholder) continue;
    if (auto* held = move ? move->find<PlaceholdersComponent>() : nullptr)
      held->entities.Remove(*placeholder);
    release(*placeholder, owner);
  }
}

void PlaceholderSolver::RemovePlaceholder(Object& owner, const std::vector<GameEntity*>& items) {
  RemovePlaceholder(owner, nodesOf(items));
}

void PlaceholderSolver::RemovePlaceholders(PlayerMoveEntity& owner) {
  const auto* held = owner.find<PlaceholdersComponent>();
  if (!held) return;
  for (GameEntity* placeholder : held->entities.entities()) release(*placeholder, owner);
}

}  // namespace mirrowen
