#include "board/rules/GeneratorRefill.h"

#include <algorithm>

#include "board/GameEvents.h"
#include "board/entities/GameComponents.h"
#include "board/rules/GeneratorSolver.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GeneratorComponents.h"

namespace mirrowen {
namespace {

GameMatcher newConsumers() {
  return GameMatcher()
      .AllOf<GeneratorComponent, GeneratorInventoryComponent>()
      .NoneOf<LockedComponent, DeadComponent, GeneratorBuffer, ConsumeTargetComponent>();
}

GameMatcher usedTemporaries() {
  return GameMatcher()
      .AllOf<GeneratorComponent, GeneratorTemporary, GeneratorTallyComponent>()
      .NoneOf<DeadComponent>();
}

GameMatcher unblockedGenerators() {
  return GameMatcher().AllOf<GeneratorComponent, UnblockedComponent>().NoneOf<DeadComponent>();
}

int32_t givenBy(const GameEntity& item) {
  const auto* tally = item.find<GeneratorTallyComponent>();
  return tally ? tally->totalSpawnedCount : 0;
}

bool isUsedUp(const GameEntity& generator) {
  const auto& temporary = generator.get<GeneratorTemporary>();
  switch (temporary.limitType()) {
    case GeneratorTemporaryLimit::Sets: {
      const int32_t capacity = std::max(1, generator.get<GeneratorComponent>().inventoryCapacity());
      return givenBy(generator) / capacity >= temporary.limit();
    }
    case GeneratorTemporaryLimit::Items:
      return givenBy(generator) >= temporary.limit();
  }
  return false;
}

}  // namespace

void fillNewGenerators(const std::vector<GameEntity*>& items) {
  auto& solver = Injection::Need<IGeneratorSolver>();
  for (GameEntity* item : items) {
    if (item->has<GeneratorComponent>() && !item->has<TimerLockComponent>()) {
      solver.FillInventoryAndBuffer(*item);
    }
  }
}

UnblockedPopulateGeneratorSystem::UnblockedPopulateGeneratorSystem(Contexts& contexts) {
  m_collector.watch(contexts.game().GetGroup(unblockedGenerators()));
}

bool UnblockedPopulateGeneratorSystem::Filter(GameEntity& item) {
  return unblockedGenerators().matches(item);
}

MergePopulateTemporaryGeneratorSystem::MergePopulateTemporaryGeneratorSystem(Contexts& contexts) {
  m_collector.watch(contexts.playerMove().GetGroup(PlayerMoveMatcher().AllOf<LevelUpAction, MatchAction>()));
}

bool MergePopulateTemporaryGeneratorSystem::Filter(PlayerMoveEntity& move) {
  const auto* levelUp = move.find<LevelUpAction>();
  return levelUp && levelUp->entity && move.has<MatchAction>();
}

void MergePopulateTemporaryGeneratorSystem::Execute(const std::vector<PlayerMoveEntity*>& moves) {
  for (const PlayerMoveEntity* move : moves) {
    GameEntity& result = *move->get<LevelUpAction>().entity;
    const auto* temporary = result.find<GeneratorTemporary>();
    if (!temporary || !temporary->combineFromMerge()) continue;
    int32_t given = 0;
    for (const GameEntity* item : move->get<MatchAction>().entities.entities()) given += givenBy(*item);
    result.set<GeneratorTallyComponent>(std::vector<int32_t>(), std::min(given, temporary->limit() - 1));
  }
}

GeneratorInitializeSystem::GeneratorInitializeSystem(Contexts& contexts) {
  m_collector.watch(contexts.game().GetGroup(newConsumers()));
}

bool GeneratorInitializeSystem::Filter(GameEntity& item) { return newConsumers().matches(item); }

void GeneratorInitializeSystem::Execute(const std::vector<GameEntity*>& generators) {
  for (GameEntity* generator : generators)
    Injection::Need<IGeneratorSolver>().GetNextConsumableItem(*generator);
}

GeneratorTemporaryKillSystem::GeneratorTemporaryKillSystem(Contexts& contexts) : m_contexts(contexts) {
  m_collector.watch(contexts.game().GetGroup(usedTemporaries()));
}

bool GeneratorTemporaryKillSystem::Filter(GameEntity& item) { return usedTemporaries().matches(item); }

void GeneratorTemporaryKillSystem::Execute(const std::vector<GameEntity*>& generators) {
  for (GameEntity* generator : generators) {
    if (isUsedUp(*generator)) kill(*generator);
  }
}

void GeneratorTemporaryKillSystem::kill(GameEntity& generator) {
  generator.set<DeadComponent>();
  PlayerMoveEntity& move =
      m_contexts.playerMove().entityFactory().CreateNewActionOrExtendTarget<GeneratorTemporaryKillAction>(
          generator);
  auto& action = move.get<GeneratorTemporaryKillAction>();
  action.entity = &generator;
  const auto* legacy = generator.find<SpawnOnDeathComponent>();
  const auto* place = generator.find<GridPositionComponent>();
  if (const GameEntityDefinition* item = legacy && place ? legacy->itemToSpawn() : nullptr) {
    GameEntity& left = m_contexts.game().CreateEntity(item);
    left.set<GridPositionComponent>(place->position);
    action.createdEntities.Add(left);
  }
  tellMeta(GameEvents::ChestDepleted{{}, &generator});
}

}  // namespace mirrowen
