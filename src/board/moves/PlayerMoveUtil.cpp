#include "board/moves/PlayerMoveUtil.h"

#include "board/entities/GameComponents.h"
#include "board/entities/GameEntity.h"
#include "board/entities/MoveActions.h"

namespace mirrowen {
namespace {

std::vector<GameEntity*> itemsOf(const PlayerMoveEntity& move, bool recursive) {
  GameEntityList items;
  for (const IMoveAction* action : PlayerMoveUtil::FindActions<IMoveAction>(move, recursive)) {
    items.AddRange(action->GetEntities());
  }
  for (const GameEntity* item : items.entities()) {
    if (const auto* leader = item->find<FollowComponent>(); leader && leader->entity)
      items.Add(*leader->entity);
    if (const auto* followers = item->find<FollowedByComponent>())
      items.AddRange(followers->entities.entities());
  }
  return items.entities();
}

}  // namespace

std::vector<PlayerMoveEntity*> PlayerMoveUtil::GetActions(const PlayerMoveEntity& move) {
  const auto* actions = move.find<ActionsComponent>();
  return actions ? actions->entities.entities() : std::vector<PlayerMoveEntity*>();
}

PlayerMoveEntity* PlayerMoveUtil::GetParent(const PlayerMoveEntity& move) {
  const auto* parent = move.find<ParentComponent>();
  return parent ? parent->entity.get() : nullptr;
}

PlayerMoveEntity& PlayerMoveUtil::GetRoot(PlayerMoveEntity& move) {
  PlayerMoveEntity* root = &move;
  while (PlayerMoveEntity* parent = GetParent(*root)) root = parent;
  return *root;
}

PlayerMoveEntity* PlayerMoveUtil::GetPrimary(PlayerMoveEntity& move) {
  PlayerMoveEntity* node = &move;
  while (node && !node->has<PrimaryComponent>()) node = GetParent(*node);
  return node;
}

void PlayerMoveUtil::LockEntities(PlayerMoveEntity& move, Object& owner, bool recursive) {
  for (GameEntity* item : itemsOf(move, recursive)) item->Lock(owner);
}

void PlayerMoveUtil::UnlockEntities(PlayerMoveEntity& move, Object& owner, bool recursive) {
  for (GameEntity* item : itemsOf(move, recursive)) item->Unlock(owner);
}

}  // namespace mirrowen
