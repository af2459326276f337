/*
 * Keeps two components in step: the FollowComponent on a follower names its leader, and the
 * FollowedByComponent on the leader lists its followers. The attaching and the creating system set
 * only the FollowComponent; FollowManageSystem hears of that change, fills the list and copies the
 * leader's position. An item marked with FollowAttachComponent searches its cell for a leader,
 * while LinkedEntitiesCreationSystem starts from a leader and gives it followers. Both need
 * FollowManageSystem at work, since neither touches the list.
 */
#include "board/rules/FollowSystems.h"

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GameGrid.h"
#include "board/grid/GameNodeFilter.h"
#include "board/grid/IGridHandler.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/ViewAndSequenceComponents.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Injection.h"

namespace mirrowen {
namespace {

void startFollowing(GameEntity& item, GameEntity* leader) {
  if (!leader) return;
  if (!leader->has<FollowedByComponent>()) leader->add<FollowedByComponent>();
  // Only a real addition is announced, but the position below is copied either way.
  if (leader->get<FollowedByComponent>().entities.Add(item)) leader->announce<FollowedByComponent>();
  if (const auto* place = leader->find<GridPositionComponent>()) {
    item.set<GridPositionComponent>(place->position);
  }
}

void stopFollowing(GameEntity& item, GameEntity* leader) {
  auto* followers = leader ? leader->find<FollowedByComponent>() : nullptr;
  // An item that isn't listed changes nothing. endFollowers counts on this early return.
  if (!followers || !followers->entities.Remove(item)) return;
  if (followers->entities.count() > 0) {
    leader->announce<FollowedByComponent>();
  } else {
    // The component goes with its last follower, so a leader that has it has at least one.
    leader->remove<FollowedByComponent>();
  }
}

void moveFollowers(GameEntity& leader, Vector2Int position) {
  for (GameEntity* follower : leader.get<FollowedByComponent>().entities.entities()) {
    const auto* place = follower->find<GridPositionComponent>();
    // Followers already on the cell are skipped, so that they don't set off another change of
    // position.
    if (!place || place->position != position) follower->set<GridPositionComponent>(position);
  }
}

void endFollowers(GameEntity& leader) {
  // The list is copied and taken off the leader first. Removing each FollowComponent below calls
  // stopFollowing, which then finds no list and can't change what is being walked through.
  const auto followers = leader.get<FollowedByComponent>().entities.entities();
  leader.remove<FollowedByComponent>();
  for (GameEntity* follower : followers) {
    follower->remove<FollowComponent>();
    follower->set<DeadComponent>();
  }
}

}  // namespace

Ref<System> FollowManageSystem(Contexts& contexts) {
  const auto system = make<System>();
  GameContext& game = contexts.game();
  const auto& followers = game.GetGroup(GameMatcher().AllOf<FollowComponent>());
  // Setting the same leader again must not take the item off the list and put it back. A change
  // from leader A to leader B passes this test, so the first handler takes it from A and the
  // second gives it to B.
  const auto isSameLeader = [](const ComponentChange& change) {
    return change.isReplaced() &&
           change.previous<FollowComponent>()->entity == change.current<FollowComponent>()->entity;
  };
  followers.onEntityRemoved.add(*system, [isSameLeader](GameEntity& item, const ComponentChange& change) {
    if (!isSameLeader(change)) stopFollowing(item, change.previous<FollowComponent>()->entity.get());
  });
  followers.onEntityAdded.add(*system, [isSameLeader](GameEntity& item, const ComponentChange& change) {
    if (!isSameLeader(change)) startFollowing(item, change.current<FollowComponent>()->entity.get());
  });

  // This also serves chains: a follower with followers of its own passes its new position on to
  // them through the same handler.
  const auto& leaders = game.GetGroup(GameMatcher().AllOf<FollowedByComponent, GridPositionComponent>());
  leaders.onEntityAdded.add(*system, [](GameEntity& item, const ComponentChange& change) {
    if (const auto* place = change.current<GridPositionComponent>()) moveFollowers(item, place->position);
  });

  game.onEntityWillBeDestroyed.add(*system, [](GameEntity& item) {
    // It leaves its own leader first, so that no list keeps an entity that is gone, and then ends
    // those that follow it.
    if (const auto* follow = item.find<FollowComponent>()) stopFollowing(item, follow->entity.get());
    if (item.has<FollowedByComponent>()) endFollowers(item);
  });
  return system;
}

Ref<System> FollowAttachSystem(Contexts& contexts) {
  const auto fits = GameMatcher()
                        .AllOf<GridPositionComponent, FollowAttachComponent>()
                        .NoneOf<DeadComponent, LockedComponent, FollowComponent>();
  const auto holds = [](GameEntity& item) {
    return item.has<GridPositionComponent>() && item.has<FollowAttachComponent>() &&
           !item.has<DeadComponent>() && !item.has<FollowComponent>();
  };
  // The item itself still has its FollowAttachComponent, so it can't become its own leader, nor
  // can another one that is still waiting.
  const GameNodeFilter attachable(
      GameMatcher()
          .AllOf<GridOccupierComponent>()
          .NoneOf<FollowAttachComponent, PlaceholderComponent, BlockerComponent, DeadComponent>());
  return rule(contexts.game(), fits, holds, [attachable](GameEntity& item) {
    // Without a grid nothing is decided: the item keeps its mark and isn't killed for want of a
    // leader.
    if (!CurrentGrid()) return;
    const GameGridNode* node = NodeOf(item);
    GameEntity* leader = node ? attachable.First(*node) : nullptr;
    if (leader) {
      item.set<FollowComponent>(leader);
      item.remove<FollowAttachComponent>();
    } else {
      item.set<DeadComponent>();
    }
  });
}

// One that was saved with its leader is there already, and doesn't know whom it belongs to.
static GameEntity* findLost(const GameEntity& leader, const GameEntityDefinition& definition) {
  const GameGridNode* node = NodeOf(leader);
  if (!node) return nullptr;
  for (GameEntity* item : node->GetEntities()) {
    // One that has been given a leader no longer counts as lost. With two links to the same
    // definition and one saved item, the first link takes that item and the second creates a new
    // one.
    const bool isLost = item != &leader && !item->has<FollowComponent>() && !item->has<DeadComponent>();
    if (isLost && item->definition() == &definition) return item;
  }
  return nullptr;
}

Ref<System> LinkedEntitiesCreationSystem(Contexts& contexts) {
  // A leader that already has followers is left out, so it doesn't get them twice. The first link
  // ends the match, but the loop below still goes through the others.
  const auto fits = GameMatcher()
                        .AllOf<LinkedEntitiesComponent, GridPositionComponent>()
                        .NoneOf<LockedComponent, DeadComponent, FollowedByComponent>();
  return rule(contexts.game(), fits, [&contexts](const std::vector<GameEntity*>& items) {
    for (GameEntity* leader : items) {
      for (const auto& linked : leader->get<LinkedEntitiesComponent>().entities()) {
        const GameEntityDefinition* definition = linked ? linked->GetGameEntityDefinition() : nullptr;
        if (!definition) continue;
        GameEntity* const lost = findLost(*leader, *definition);
        GameEntity& follower = lost ? *lost : contexts.game().CreateEntity(definition);
        // In this order it is never taken for one that still looks for a leader.
        follower.set<FollowComponent>(leader);
        // The mark also keeps this follower from being chosen as a leader by FollowAttachSystem.
        follower.set<FollowAttachComponent>();
      }
    }
  });
}

}  // namespace mirrowen
