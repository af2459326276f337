/*
 * Fills generators as they come into play and ends the temporary ones that have given all they
 * may. Rules on moves and on unblocked items lead to one helper, which leaves the filling to
 * IGeneratorSolver. The limit is measured by GeneratorTallyComponent, which the solver raises with
 * each activation: a merge adds up the tallies of its items, and the kill rule compares the total
 * with the limit.
 */
#include "board/rules/GeneratorRefill.h"

#include <algorithm>

#include "board/GameEvents.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/rules/GeneratorSolver.h"
#include "board/rules/MergeEffects.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "engine/entities/EntityRule.h"

namespace mirrowen {
namespace {

// The matcher does not ask for a ConsumeComponent; the solver returns at once for those without.
// For the others it sets the target, which takes them out of this group.
GameMatcher newConsumers() {
  return GameMatcher()
      .AllOf<GeneratorComponent, GeneratorInventoryComponent>()
      .NoneOf<LockedComponent, DeadComponent, GeneratorBuffer, ConsumeTargetComponent>();
}

// A dead generator must not match, or it would be killed and reported again.
GameMatcher usedTemporaries() {
  return GameMatcher()
      .AllOf<GeneratorComponent, GeneratorTemporary, GeneratorTallyComponent>()
      .NoneOf<DeadComponent>();
}

GameMatcher unblockedGenerators() {
  return GameMatcher().AllOf<GeneratorComponent, UnblockedComponent>().NoneOf<DeadComponent>();
}

// Counts activations, not items: a group of three given at once adds one.
int32_t givenBy(const GameEntity& item) {
  const auto* tally = item.find<GeneratorTallyComponent>();
  return tally ? tally->totalSpawnedCount : 0;
}

bool isUsedUp(const GameEntity& generator) {
  const auto& temporary = generator.get<GeneratorTemporary>();
  switch (temporary.limitType()) {
    case GeneratorTemporaryLimit::Sets: {
      // With a capacity of 10 and a limit of 3 sets, 29 given make 29 / 10 = 2 and it lives on; 30
      // make 3 and it is used up. At least 1, so that a capacity of 0 does not divide by zero.
      const int32_t capacity = std::max(1, generator.get<GeneratorComponent>().inventoryCapacity());
      return givenBy(generator) / capacity >= temporary.limit();
    }
    case GeneratorTemporaryLimit::Items:
      return givenBy(generator) >= temporary.limit();
  }
  return false;
}

// Moves carry items of every kind, so what is no generator is passed over. Timer-locked ones stay
// empty until their recharge time has run.
void fillNew(GameEntity& item) {
  if (item.has<GeneratorComponent>() && !item.has<TimerLockComponent>()) {
    Injection::Need<IGeneratorSolver>().FillInventoryAndBuffer(item);
  }
}

template <class Action>
Ref<System> fillItemsOf(Contexts& contexts) {
  return rule(contexts.playerMove(), PlayerMoveMatcher().AllOf<Action>(), [](PlayerMoveEntity& move) {
    for (GameEntity* item : move.get<Action>().entities.entities()) fillNew(*item);
  });
}

}  // namespace

Ref<System> MergePopulateGeneratorSystem(Contexts& contexts) {
  return rule(contexts.playerMove(), PlayerMoveMatcher().AllOf<LevelUpAction>(), [](PlayerMoveEntity& move) {
    for (GameEntity* item : move.get<LevelUpAction>().GetEntities()) fillNew(*item);
  });
}

Ref<System> GeneratePopulateGeneratorSystem(Contexts& contexts) {
  return fillItemsOf<GenerateAction>(contexts);
}

Ref<System> QueuedItemPopulateGenerateSystem(Contexts& contexts) {
  return fillItemsOf<PlaceQueuedItemOntoBoardAction>(contexts);
}

Ref<System> UnblockedPopulateGeneratorSystem(Contexts& contexts) {
  return rule(contexts.game(), unblockedGenerators(), fillNew);
}

Ref<System> MergePopulateTemporaryGeneratorSystem(Contexts& contexts) {
  return MergeInheritanceSystem(contexts, [](const std::vector<GameEntity*>& merged, GameEntity& result) {
    const auto* temporary = result.find<GeneratorTemporary>();
    if (!temporary || !temporary->combineFromMerge()) return;
    int32_t given = 0;
    for (const GameEntity* item : merged) given += givenBy(*item);
    // With an Items limit of 5, tallies of 2 and 1 give 3, while 4 and 3 would give 7 and are held
    // at 4, so one more can come. The tally by group starts empty; the solver brings it to length
    // at the next activation.
    result.set<GeneratorTallyComponent>(std::vector<int32_t>(), std::min(given, temporary->limit() - 1));
  });
}

Ref<System> GeneratorInitializeSystem(Contexts& contexts) {
  return rule(contexts.game(), newConsumers(), [](GameEntity& generator) {
    Injection::Need<IGeneratorSolver>().GetNextConsumableItem(generator);
  });
}

static void kill(Contexts& contexts, GameEntity& generator) {
  // Set first, so that the generator is out of usedTemporaries before anything else happens.
  generator.set<DeadComponent>();
  PlayerMoveEntity& move =
      contexts.playerMove().entityFactory().CreateNewActionOrExtendTarget<GeneratorTemporaryKillAction>(
          generator);
  auto& action = move.get<GeneratorTemporaryKillAction>();
  action.entity = &generator;
  const auto* legacy = generator.find<SpawnOnDeathComponent>();
  const auto* place = generator.find<GridPositionComponent>();
  // Something is left only if the generator stands on a cell and its definition names an item.
  if (const GameEntityDefinition* item = legacy && place ? legacy->itemToSpawn() : nullptr) {
    GameEntity& left = contexts.game().CreateEntity(item);
    left.set<GridPositionComponent>(place->position);
    action.createdEntities.Add(left);
  }
  tellMeta(GameEvents::ChestDepleted{{}, &generator});
}

Ref<System> GeneratorTemporaryKillSystem(Contexts& contexts) {
  return rule(contexts.game(), usedTemporaries(), [&contexts](GameEntity& generator) {
    if (isUsedUp(generator)) kill(contexts, generator);
  });
}

}  // namespace mirrowen
