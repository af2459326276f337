/*
 * Ties items on the board to a particular run of a live event. A new item is stamped with the
 * instance id of the running event, a merge hands the stamp on to its result, and cleanup on
 * opening a board removes items whose event has ended. EventPoints::Of answers for marking and
 * claiming which event and feature an item's points belong to.
 */
#include "board/rules/LiveOpItemSystems.h"

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/grid/IGridHandler.h"
#include "board/rules/EntityCleanupSolver.h"
#include "board/rules/MergeEffects.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardDefinition.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/LiveOpExtensionMethods.h"

namespace mirrowen {

Ref<System> LiveOpItemSystem(Contexts& contexts) {
  const auto fits = GameMatcher().AllOf<LiveOpItemComponent>().NoneOf<DeadComponent>();
  return rule(contexts.game(), fits, [](GameEntity& item) {
    auto& liveOpItem = item.get<LiveOpItemComponent>();
    // An id that is already set is kept, so an item from an earlier run isn't taken over by the
    // current one.
    if (!liveOpItem.liveOpInstanceId.empty()) return;
    const LiveOpEventId* eventId = liveOpItem.liveOpId();
    if (!eventId) {
      Log::Error("[LiveOpItemSolver] Found a LiveOpItemComponent without a liveOpId");
    } else if (const ILiveOpEvent* event = RunningEvent(eventId)) {
      liveOpItem.liveOpInstanceId = event->instanceId();
      item.announce<LiveOpItemComponent>();  // to be saved
    }
  });
}

// Each step needs the one before, so a feature implies an event, and an event implies points.
// Callers rely on this: points without an event mean that none is running.
EventPoints EventPoints::Of(const GameEntity& item) {
  EventPoints found;
  const auto* liveOpItem = item.find<LiveOpItemComponent>();
  const auto* reward = liveOpItem ? item.find<RewardComponent>() : nullptr;
  const RewardDefinition* definition = reward ? reward->rewardDefinition() : nullptr;
  if (definition) found.points = definition->GetRewardItemType<RewardItemLiveOpEventPoint>();
  if (found.points) found.event = RunningEvent(liveOpItem->liveOpId());
  if (found.event) found.feature = found.event->TryGetFeatureProcessor<IBoardPointsLiveOpFeature>();
  return found;
}

static void cleanUp() {
  const auto* liveOps = Injection::Get<ILiveOpsManager>();
  const auto& solver = Injection::Need<EntityCleanupSolver>();
  IBoardManager* board = Injection::Need<IGridHandler>().boardManager();
  // Before the events are loaded, there is no telling which of them have ended, so nothing is
  // removed.
  if (board && liveOps && liveOps->areEventsLoaded()) solver.CleanupEndedLiveOps(*board);
}

// Before the board is built of what is saved. Items that are there already wait for the first frame: until
// then not all systems see them die.
void LiveOpEntityCleanupSystem::Activate() {
  m_isDue = Injection::Need<IGridHandler>().hasBuiltGrid();
  if (!m_isDue) cleanUp();
}

void LiveOpEntityCleanupSystem::Execute() {
  // The exchange clears the flag, so the cleanup runs once for each activation.
  if (std::exchange(m_isDue, false)) cleanUp();
}

Ref<System> LiveOpEntityMergeSystem(Contexts& contexts) {
  return MergeInheritanceSystem(contexts, [](const std::vector<GameEntity*>& merged, GameEntity& result) {
    auto* const to = result.find<LiveOpItemComponent>();
    if (!to) return;
    // The first merged item with an instance id decides, and those without one are passed over.
    // Event and run are copied together so that they fit each other. If none has an id, the result
    // keeps what it has.
    for (const GameEntity* item : merged) {
      const auto* from = item->find<LiveOpItemComponent>();
      if (!from || from->liveOpInstanceId.empty()) continue;
      to->liveOpInstanceId = from->liveOpInstanceId;
      to->liveOpId = from->liveOpId();
      result.announce<LiveOpItemComponent>();
      return;
    }
  });
}

}  // namespace mirrowen
