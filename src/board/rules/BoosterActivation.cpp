/*
 * Carries out boosters through rules on player moves. The first rule takes the trigger off a move
 * and, by the type of the booster's definition, splits the target, clones it or moves the timers
 * of generators on; what came of it is noted in an action. The second counts a use for moves with
 * an IBoosterActivateAction and marks a spent booster dead, and the third hands the counts on when
 * items merge. They share ActivationCountComponent, where a missing component means no uses yet.
 */
#include "board/rules/BoosterActivation.h"

#include "board/GameEntityDtoUtil.h"
#include "board/GameEvents.h"
#include "board/RandomNumberGenerators.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveComponents.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/IGridHandler.h"
#include "board/grid/SpawnSolver.h"
#include "board/items/MergePath.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/rules/BoosterTargeting.h"
#include "board/rules/GeneratorSolver.h"
#include "board/rules/MergeEffects.h"
#include "board/view/AbstractEntitySceneObject.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/BoosterDefinitions.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Log.h"
#include "services/Analytics.h"

namespace mirrowen {
namespace {

const BoosterTypeDefinition* configOf(const GameEntity& booster) {
  const auto* type = booster.find<BoosterTypeComponent>();
  return type ? type->config() : nullptr;
}

int32_t usesOf(const GameEntity& item) {
  const auto* count = item.find<ActivationCountComponent>();
  return count ? count->count : 0;
}

// Has to be asked before the current use is counted: with a limit of 3 and 2 uses so far, 2 + 1 >=
// 3 makes this the last. Without a limit there is no last use.
bool isLastUse(const GameEntity& booster) {
  const auto* limit = booster.find<ActivationLimitComponent>();
  return limit && usesOf(booster) + 1 >= limit->maxActivations();
}

// Moves a timer on; true when it is over by that.
template <class Timer>
bool skip(GameEntity& generator, TimeSpan time, TimeSpan period) {
  const auto* timer = generator.find<Timer>();
  if (!timer) return false;
  // The start moves back while the period stays the same. A timer begun 10 minutes ago and skipped
  // by 30 has 40 minutes elapsed, which ends a period of 40 but not one of 60.
  const DateTime start = timer->startTime - time;
  const TimeSpan elapsed = boardNow() - start;
  generator.set<Timer>(start, elapsed);
  return elapsed >= period;
}

}  // namespace

// The nearest free cells, then those that the split itself makes free.
static std::vector<GameGridNode*> findNodesForHalves(const GameEntity& booster, const GameEntity& target) {
  GameGridNode* start = NodeOf(target);
  if (!start) return {};
  auto nodes = Injection::Need<IGridHandler>().gridGraph()->FindClosestEmptyGameNodes(*start, 2);
  // The booster's own cell comes free because split moves it onto the target's cell. That one is
  // free only if the booster is spent by this use. With no other free cell and uses left, just one
  // place remains for two halves.
  if (nodes.size() < 2) {
    nodes.push_back(NodeOf(booster));
    if (isLastUse(booster)) nodes.push_back(start);
    std::erase(nodes, nullptr);
  }
  return nodes;
}

static void split(Contexts& contexts, PlayerMoveEntity& move, GameEntity& booster, GameEntity& target) {
  const auto* place = target.find<MergeLevelComponent>();
  const GameEntityDefinition* half =
      place && place->path ? place->path->GetDefinitionAtLevel(place->level - 1) : nullptr;
  // Without an item one level lower on the path there is nothing to split into, and both booster
  // and target stay untouched.
  if (!half) return;
  std::vector<GameGridNode*> nodes = findNodesForHalves(booster, target);
  GameEntityList halves;
  for (int i = 0; i < 2; ++i) {
    // The places can run out before the second half, or even the first. Such a half goes to the
    // item queue instead of the board and isn't listed in the action.
    if (nodes.empty()) {
      const auto& board = Injection::Need<IBoardManager>();
      if (board.itemQueue())
        board.itemQueue()->AddItems({GameEntityDtoUtil::CreateGameEntityDto(*half)}, true);
      continue;
    }
    const auto chosen =
        nodes.begin() + Injection::Need<RandomNumberGenerators>().misc.GetInt(int32_t(nodes.size()));
    GameEntity& item = SpawnSolver::SpawnGameEntityDefinition((*chosen)->position, *half);
    // Taken out so that the halves can't share a cell. This ends the life of the iterator, so the
    // position is read before.
    nodes.erase(chosen);
    halves.Add(item);
    Injection::Need<IGeneratorSolver>().FillInventoryAndBuffer(item);
  }
  // It steps into the place of what it has cut.
  if (const auto* at = target.find<GridPositionComponent>()) booster.set<GridPositionComponent>(at->position);
  target.set<DeadComponent>();
  PlayerMoveEntity& node =
      contexts.playerMove().entityFactory().CreateNewActionOrExtend<BoosterSplitAction>(&move);
  auto& action = node.get<BoosterSplitAction>();
  action.booster = &booster;
  action.target = &target;
  action.entities = halves;
  // A named local lives until the end of the function and so still exists when the event is told.
  const AnalyticsEventGroupScope together;
  tellMeta(GameEvents::BoosterActivated{{}, &node});
  EntityViewUtility::Animate(&booster, "Triggered");
}

static void clone(Contexts& contexts, PlayerMoveEntity& move, GameEntity& booster, GameEntity& target) {
  const GameEntityDefinition* definition = target.definition();
  GameGridNode* start = NodeOf(target);
  if (!definition || !start) return;
  GameGridNode* free = Injection::Need<IGridHandler>().gridGraph()->FindClosestEmptyGameNode(*start);
  // With no free cell the copy takes the place of the booster, which is used up in either case. If
  // that has no cell either, nothing happens and the booster is kept.
  const GameGridNode* node = free ? free : NodeOf(booster);
  if (!node) return;
  // Made from the definition alone, so the copy doesn't take over what the target has gathered,
  // such as its count of uses.
  GameEntity& copy = SpawnSolver::SpawnGameEntityDefinition(node->position, *definition);
  booster.set<DeadComponent>();
  PlayerMoveEntity& shown =
      contexts.playerMove().entityFactory().CreateNewActionOrExtend<BoosterCloneAction>(&move);
  auto& action = shown.get<BoosterCloneAction>();
  action.booster = &booster;
  action.target = &target;
  action.entities.Add(copy);
}

static void skipTime(Contexts& contexts, PlayerMoveEntity& move, GameEntity& booster, int32_t minutes) {
  // The generators are those that the move already carries; none are searched for here.
  const auto* query = move.find<InstantTimeSkipGeneratorQueryComponent>();
  if (!query) return;
  const TimeSpan time = TimeSpan::fromMinutes(minutes);
  GameEntityList touched;
  bool isLesson = false;
  for (GameEntity* generator : query->entities.entities()) {
    if (!IsRecharging(*generator)) continue;  // ready meanwhile
    const auto* component = generator->find<GeneratorComponent>();
    const auto* buffer = generator->find<GeneratorBuffer>();
    const bool isOver =
        skip<ChargeTimerComponent>(*generator, time, component ? component->rechargeTime() : TimeSpan());
    // Both calls stand on lines of their own because each moves a timer. Joined directly by ||,
    // the second would be left out whenever the first timer was over.
    const bool isBufferOver =
        skip<BufferChargeTimerComponent>(*generator, time, buffer ? buffer->rechargeTime() : TimeSpan());
    // One action is enough for a generator, even if both of its timers run out together.
    if (isOver || isBufferOver) {
      PlayerMoveEntity& node =
          contexts.playerMove().entityFactory().CreateNewActionOrExtendTarget<TimerSkipAction>(*generator);
      node.get<TimerSkipAction>().entity = generator;
    }
    // Read before the component is removed in the next step. A single generator with a tutorial
    // timer is enough to hold back the BoosterActivated event for the whole use.
    isLesson = isLesson || generator->has<TutorialChargeTimerComponent>();
    generator->remove<TutorialChargeTimerComponent>();
    touched.Add(*generator);
  }
  // If every generator was ready by now, the move is completed without an action for the booster,
  // and no event or animation follows.
  if (touched.count() == 0) {
    move.set<CompletedComponent>();
    return;
  }
  PlayerMoveEntity& node =
      contexts.playerMove().entityFactory().CreateNewActionOrExtend<BoosterInstantTimeSkipAction>(&move);
  auto& action = node.get<BoosterInstantTimeSkipAction>();
  action.booster = &booster;
  action.entities = touched;
  const AnalyticsEventGroupScope together;
  if (!isLesson) tellMeta(GameEvents::BoosterActivated{{}, &node});
  EntityViewUtility::Animate(&booster, "Triggered");
}

Ref<System> BoosterActivationSystem(Contexts& contexts) {
  const auto fits = PlayerMoveMatcher().AllOf<BoosterTriggerAction>();
  return rule(contexts.playerMove(), fits, [&contexts](PlayerMoveEntity& move) {
    // Copied before the action that holds them is removed. Without that action the move no longer
    // fits the rule, so a trigger is carried out once.
    const Weak<GameEntity> booster = move.get<BoosterTriggerAction>().booster;
    const Weak<GameEntity> target = move.get<BoosterTriggerAction>().target;
    move.remove<BoosterTriggerAction>();
    // Either one may be gone by now. The trigger is dropped all the same, as it has already been
    // taken off the move.
    if (!booster || booster->has<DeadComponent>() || !target || target->has<DeadComponent>()) return;
    const BoosterTypeDefinition* config = configOf(*booster);
    if (dynamic_cast<const BoosterSplitDefinition*>(config)) split(contexts, move, *booster, *target);
    if (dynamic_cast<const BoosterCloneDefinition*>(config)) clone(contexts, move, *booster, *target);
    // The target plays no part in skipping time, yet the check above asks for a living one here
    // too.
    if (const auto* clock = dynamic_cast<const BoosterInstantTimeSkipDefinition*>(config)) {
      skipTime(contexts, move, *booster, clock->m_minutesToSkip);
    }
  });
}

Ref<System> BoosterActivationLimitSystem(Contexts& contexts) {
  const auto fits = PlayerMoveMatcher().AnyOf(PlayerMoveEntity::implementing<IBoosterActivateAction>());
  return rule(contexts.playerMove(), fits, [](PlayerMoveEntity& move) {
    const auto actions = move.all<IBoosterActivateAction>();
    // Only the first such action is looked at, so a move with several of them counts as one use.
    GameEntity* booster = actions.empty() ? nullptr : actions.front()->booster.get();
    const auto* limit = booster ? booster->find<ActivationLimitComponent>() : nullptr;
    if (!limit) return;
    // The order matters: with a limit of 3, asking after the second use had been counted would
    // give 2 + 1 >= 3 and end the booster one use early.
    const bool isUsedUp = isLastUse(*booster);
    booster->set<ActivationCountComponent>(usesOf(*booster) + 1);
    if (isUsedUp) booster->set<DeadComponent>();
  });
}

Ref<System> ActivationLimitMergeSystem(Contexts& contexts) {
  return MergeInheritanceSystem(contexts, [](const std::vector<GameEntity*>& merged, GameEntity& result) {
    int32_t uses = 0;
    for (const GameEntity* item : merged) uses += usesOf(*item);
    // Unused items leave the result without a count, which usesOf reads as 0.
    if (uses < 1) return;
    const auto* limit = result.find<ActivationLimitComponent>();
    // With a limit of 3, two items used once each give 2, which stays. Two used twice each give 4,
    // which is cut to 2, so that one use is left.
    if (limit && uses >= limit->maxActivations()) {
      Log::Warning(
          "Had to clamp the ActivationCountComponent because the sum activation count is > activationlimit!");
      uses = limit->maxActivations() - 1;
    }
    result.set<ActivationCountComponent>(uses);
  });
}

}  // namespace mirrowen
