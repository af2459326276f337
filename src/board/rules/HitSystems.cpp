/*
 * Turns moves into hits and hits into their effects. Moves with a blast, and moves that are
 * completed, hand their cells to HitSolver, which leaves a count on the items; HitSystem uses up
 * that count, and items whose health has run out are then marked dead. A dead blocker in turn
 * marks what it has freed. The notes of who hit whom stay until the board is ready to fire.
 */
#include "board/rules/HitSystems.h"

#include <algorithm>

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GameGridGraph.h"
#include "board/rules/HitSolver.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "engine/audio/Audio.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Injection.h"

namespace mirrowen {

Ref<System> MergerHitSystem(Contexts& contexts) {
  const auto fits = PlayerMoveMatcher().AllOf<MatchBlastAction>();
  return rule(contexts.playerMove(), fits, [](PlayerMoveEntity& move) {
    auto& blast = move.get<MatchBlastAction>();
    HitSolver::Hit(blast, blast.targetNodes);
  });
}

Ref<System> HitFinalResolveSystem(Contexts& contexts) {
  const auto fits = PlayerMoveMatcher().AllOf<CompletedComponent>();
  return rule(contexts.playerMove(), fits, [](PlayerMoveEntity& move) {
    // Actions remember the cells they have executed, so those that were hit along the way aren't
    // hit again.
    for (IHittingAction* action : move.all<IHittingAction>()) {
      HitSolver::Hit(*action, action->targetNodes);
    }
  });
}

Ref<System> HitSystem(Contexts& contexts) {
  // A hit waits for items that something still holds.
  const auto hit = GameMatcher().AllOf<HitComponent>().NoneOf<DeadComponent, LockedComponent>();
  const auto landed = GameMatcher().AllOf<PreventHitComponent>().NoneOf<LockedComponent>();
  const auto systems = make<SystemGroup>();
  systems->Add(rule(contexts.game(), hit, [](GameEntity& item) {
    const int32_t hits = item.get<HitComponent>().count;
    // Taken off before the effect, so that the next hit starts a new count at 1.
    item.remove<HitComponent>();
    if (auto* health = item.find<HealthComponent>()) {
      // Health 2 with 3 hits gives 0, not -1. The value is changed in place, so announce has to
      // make the change known.
      health->setCurrentHealth(std::max(0, health->currentHealth() - hits));
      item.announce<HealthComponent>();
    } else if (auto* counter = item.find<CounterComponent>()) {
      // Held at the trigger count: with 4 of 5 filled, 3 more hits give 5 and not 7.
      counter->setCurrentCount(std::min(counter->triggerCount(), counter->currentCount() + hits));
      item.announce<CounterComponent>();
      // A powerup with a counter isn't triggered by the hit itself. Once its counter has nothing
      // left to fill, it is flagged to wait for the board to rest.
      item.setFlag<AwaitBoardStaticComponent>(item.has<PowerupComponent>() && counter->remainingCount() == 0);
    } else if (auto* powerup = item.find<PowerupComponent>(); powerup && powerup->triggerOnHit()) {
      // However many hits were counted, the powerup is triggered once.
      item.set<TriggerComponent>(TriggerFlags::Hit);
    }
  }));
  systems->Add(
      cleanup(contexts.game(), landed, [](GameEntity& item) { item.remove<PreventHitComponent>(); }));
  return systems;
}

HitByCleanupSystem::HitByCleanupSystem(Contexts& contexts)
    : m_aggregates(contexts.aggregate()),
      m_hitBefore(contexts.game().GetGroup(GameMatcher().AllOf<HitByComponent>())) {}

void HitByCleanupSystem::OnExecute() {
  // HitSolver reads these aggregates to spare powerups that went off together, so they must last
  // as long as such hits can still land.
  m_aggregates.DestroyAllEntities();
  for (GameEntity* item : m_hitBefore.GetEntities()) item->remove<HitByComponent>();
}

Ref<System> OutOfHealthDeathSystem(Contexts& contexts) {
  const auto fits = GameMatcher().AllOf<HealthComponent>().NoneOf<DeadComponent, LockedComponent>();
  return rule(contexts.game(), fits, [](GameEntity& item) {
    if (item.get<HealthComponent>().currentHealth() <= 0) item.set<DeadComponent>();
  });
}

Ref<System> UnblockedSetSystem(Contexts& contexts) {
  const auto fits = GameMatcher().AllOf<BlockerComponent, FollowComponent, DeadComponent>();
  return rule(contexts.game(), fits, [](GameEntity& item) {
    GameEntity* const freed = item.get<FollowComponent>().entity.get();
    // The item that was followed may be gone already, and then there is nothing to free.
    if (!freed) return;
    freed->set<UnblockedComponent>();
    if (const auto* followers = freed->find<FollowedByComponent>()) {
      for (GameEntity* follower : followers->entities.entities()) follower->set<UnblockedComponent>();
    }
  });
}

Ref<System> UnblockedCleanupSystem(Contexts& contexts) {
  // The mark is passing, so that an item can be marked afresh when it is freed again.
  return cleanup(contexts.game(), GameMatcher().AllOf<UnblockedComponent>(), [](GameEntity& item) {
    item.remove<UnblockedComponent>();
  });
}

}  // namespace mirrowen
