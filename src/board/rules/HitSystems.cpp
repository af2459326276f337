#include "board/rules/HitSystems.h"

#include <algorithm>
#include <cmath>

#include "board/entities/GameComponents.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/IGridHandler.h"
#include "board/rules/HitSolver.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "engine/audio/Audio.h"
#include "foundation/Injection.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {

// A hit waits for items that something still holds.
static GameMatcher hitItems() {
  return GameMatcher().AllOf<HitComponent>().NoneOf<DeadComponent, LockedComponent>();
}

NewMatchBlastSystem::NewMatchBlastSystem(Contexts& contexts) {
  m_collector.watch(contexts.playerMove().GetGroup(PlayerMoveMatcher().AllOf<MatchAction>()));
}

bool NewMatchBlastSystem::Filter(PlayerMoveEntity& move) { return move.has<MatchAction>(); }

void NewMatchBlastSystem::Execute(const std::vector<PlayerMoveEntity*>& moves) {
  const auto& handler = Injection::Need<IGridHandler>();
  if (!handler.grid() || !handler.gridGraph()) return;
  for (PlayerMoveEntity* move : moves) {
    const GameEntity* target = move->get<MatchAction>().target.get();
    GameGridNode* centre = target ? NodeOf(*target) : nullptr;
    if (!centre) continue;
    std::vector<GameGridNode*> area = handler.gridGraph()->search().FindNodesSurrounding({centre});
    area.insert(area.begin(), centre);
    auto blast = std::make_unique<ComponentBox<MatchBlastAction>>();
    blast->sourceNodes = {centre};
    blast->targetNodes = std::move(area);
    move->set(std::move(blast));
  }
}

MergeSoundSystem::MergeSoundSystem(Contexts& contexts) {
  m_collector.watch(contexts.playerMove().GetGroup(PlayerMoveMatcher().AllOf<LevelUpAction, MatchAction>()));
}

bool MergeSoundSystem::Filter(PlayerMoveEntity& move) {
  return move.has<LevelUpAction>() && move.has<MatchAction>();
}

float MergeSoundSystem::pitchOf(int32_t level) {
  static constexpr int majorScale[] = {0, 2, 4, 5, 7, 9, 11, 12};  // in semitones
  return std::pow(2.f, float(majorScale[std::clamp(level - 1, 0, 7)]) / 12);
}

void MergeSoundSystem::Execute(const std::vector<PlayerMoveEntity*>& moves) {
  auto* sounds = Injection::Get<SoundPlayer>();
  if (!sounds) return;
  for (const PlayerMoveEntity* move : moves) {
    const GameEntity* result = move->get<LevelUpAction>().entity.get();
    const auto* merged = result ? result->find<MergeLevelComponent>() : nullptr;
    // Only sand lies on what can be merged.
    const GameEntity* target = move->get<MatchAction>().target.get();
    if (target && target->has<FollowedByComponent>()) Audio::current().play("sand-falls");
    if (move->has<RecipeAction>()) {
      sounds->PlayRecipeSound();
      sounds->PlayMergeSound(1);
    } else if (merged) {
      sounds->PlayMergeSound(pitchOf(merged->level));
    }
  }
}

MergerHitSystem::MergerHitSystem(Contexts& contexts) {
  m_collector.watch(contexts.playerMove().GetGroup(PlayerMoveMatcher().AllOf<MatchBlastAction>()));
}

bool MergerHitSystem::Filter(PlayerMoveEntity& move) { return move.has<MatchBlastAction>(); }

void MergerHitSystem::Execute(const std::vector<PlayerMoveEntity*>& moves) {
  const auto& solver = Injection::Need<HitSolver>();
  for (const PlayerMoveEntity* move : moves) {
    auto& blast = move->get<MatchBlastAction>();
    solver.Hit(blast, blast.targetNodes);
  }
}

HitFinalResolveSystem::HitFinalResolveSystem(Contexts& contexts) {
  m_collector.watch(contexts.playerMove().GetGroup(PlayerMoveMatcher().AllOf<CompletedComponent>()));
}

void HitFinalResolveSystem::Execute(const std::vector<PlayerMoveEntity*>& moves) {
  const auto& solver = Injection::Need<HitSolver>();
  for (const PlayerMoveEntity* move : moves) {
    for (IHittingAction* action : move->all<IHittingAction>()) {
      solver.Hit(*action, action->targetNodes);
    }
  }
}

HitSystem::HitSystem(Contexts& contexts)
    : m_landed(
          contexts.game().GetGroup(GameMatcher().AllOf<PreventHitComponent>().NoneOf<LockedComponent>())) {
  m_collector.watch(contexts.game().GetGroup(hitItems()));
}

bool HitSystem::Filter(GameEntity& item) { return hitItems().matches(item); }

void HitSystem::Execute(const std::vector<GameEntity*>& items) {
  for (GameEntity* item : items) {
    const int32_t hits = item->get<HitComponent>().count;
    item->remove<HitComponent>();
    if (auto* health = item->find<HealthComponent>()) {
      health->setCurrentHealth(std::max(0, health->currentHealth() - hits));
      item->announce<HealthComponent>();
    } else if (auto* counter = item->find<CounterComponent>()) {
      counter->setCurrentCount(std::min(counter->triggerCount(), counter->currentCount() + hits));
      item->announce<CounterComponent>();
      item->setFlag<AwaitBoardStaticComponent>(item->has<PowerupComponent>() &&
                                               counter->remainingCount() == 0);
    } else if (auto* powerup = item->find<PowerupComponent>(); powerup && powerup->triggerOnHit()) {
      item->set<TriggerComponent>(TriggerFlags::Hit);
    }
  }
}

void HitSystem::Cleanup() {
  if (m_landed.count() == 0) return;
  for (GameEntity* item : m_landed.GetEntities()) item->remove<PreventHitComponent>();
}

HitByCleanupSystem::HitByCleanupSystem(Contexts& contexts)
    : m_aggregates(contexts.aggregate()),
      m_hitBefore(contexts.game().GetGroup(GameMatcher().AllOf<HitByComponent>())) {}

void HitByCleanupSystem::OnExecute() {
  m_aggregates.DestroyAllEntities();
  for (GameEntity* item : m_hitBefore.GetEntities()) item->remove<HitByComponent>();
}

OutOfHealthDeathSystem::OutOfHealthDeathSystem(Contexts& contexts) {
  m_collector.watch(contexts.game().GetGroup(
      GameMatcher().AllOf<HealthComponent>().NoneOf<DeadComponent, LockedComponent>()));
}

bool OutOfHealthDeathSystem::Filter(GameEntity& item) {
  auto* health = item.find<HealthComponent>();
  return health && health->currentHealth() <= 0 && !item.has<DeadComponent>() && !item.has<LockedComponent>();
}

void OutOfHealthDeathSystem::Execute(const std::vector<GameEntity*>& items) {
  for (GameEntity* item : items) item->set<DeadComponent>();
}

UnblockedSetSystem::UnblockedSetSystem(Contexts& contexts) {
  m_collector.watch(
      contexts.game().GetGroup(GameMatcher().AllOf<BlockerComponent, FollowComponent, DeadComponent>()));
}

bool UnblockedSetSystem::Filter(GameEntity& item) {
  return item.has<BlockerComponent>() && item.has<FollowComponent>() && item.has<DeadComponent>();
}

void UnblockedSetSystem::Execute(const std::vector<GameEntity*>& items) {
  for (const GameEntity* item : items) {
    const auto* follow = item->find<FollowComponent>();
    GameEntity* freed = follow ? follow->entity.get() : nullptr;
    if (!freed) continue;
    freed->set<UnblockedComponent>();
    if (const auto* followers = freed->find<FollowedByComponent>()) {
      for (GameEntity* follower : followers->entities.entities()) follower->set<UnblockedComponent>();
    }
  }
}

UnblockedCleanupSystem::UnblockedCleanupSystem(Contexts& contexts)
    : m_group(contexts.game().GetGroup(GameMatcher().AllOf<UnblockedComponent>())) {}

void UnblockedCleanupSystem::Cleanup() {
  if (m_group.count() == 0) return;
  for (GameEntity* item : m_group.GetEntities()) item->remove<UnblockedComponent>();
}

}  // namespace mirrowen
