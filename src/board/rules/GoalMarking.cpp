/*
 * Marks the items on the board that an active order or a live event wants, and works out which
 * orders are ready. Marking goes cell by cell through markTopItem: for the whole board after the
 * orders change or something is collected, for a single cell after an item or blocker there
 * changes. The marked items form a group, and its changes set off both the check of the orders and
 * the update of the cards.
 */
#include "board/rules/GoalMarking.h"

#include <utility>

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GameNodeFilter.h"
#include "board/grid/IGridHandler.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/InventoryManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/OrderEvents.h"
#include "board/rules/CollectionSolver.h"
#include "board/rules/LiveOpItemSystems.h"
#include "board/screen/GameplayScreenController.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "liveops/ILiveOpsManager.h"

namespace mirrowen {
namespace {

AbstractOrdersManager* ordersOfBoard() { return Injection::Need<IBoardManager>().orders(); }

// Shared by the check of the orders and the update of the cards. An item enters the group when its
// lock goes, and leaves it when it is locked, dies or loses its mark.
GameMatcher goalTargets() {
  return GameMatcher().AllOf<GoalTargetComponent>().NoneOf<LockedComponent, DeadComponent>();
}

// Only what lies on top of the cell can be had.
void markTopItem(Vector2Int cell, const AbstractOrdersManager& orders) {
  static const GameBlockerNodeFilter collectable(
      GameMatcher().AllOf<CollectableComponent>().NoneOf<DeadComponent>());
  const GameGrid* grid = CurrentGrid();
  const GameGridNode* node = grid ? grid->GetNode(cell) : nullptr;
  GameEntity* item = node ? collectable.First(*node) : nullptr;
  if (!item) return;
  // The flag is written either way, so a mark that no longer holds is taken off by the same call.
  item->setFlag<GoalTargetComponent>(item->definition() && orders.HasGoalForItem(*item->definition()));
  const EventPoints found = EventPoints::Of(*item);
  // EventPoints::Of looks for a feature only after it has found points, so found.points is not
  // null here.
  item->setFlag<LiveOpTargetComponent>(found.feature && found.feature->IsTargetValid(*found.points));
}

// On all cards.
void showTargets() {
  const auto* screen = GameplayScreenController::Current();
  if (screen && screen->goalsController()) screen->goalsController()->SetOrderTargetUpdate();
}

// Each entry looks on the board first and in storage only if that fails. What earlier entries took
// is handed to both searches, so one thing can't serve two entries: an order for two of a kind
// with one on the board and one in storage takes the item, then the slot, and is ready. An entry
// without a definition finds nothing and keeps the order from being ready.
void checkOrder(GameplayOrder& order, const CollectionSolver& solver, InventoryManager& storage) {
  std::vector<GameEntity*> items;
  std::vector<InventorySlot*> slots;
  bool isReady = true;
  for (const Ref<EntityGameplayOrderItem>& entry : order.GetOrderItems()) {
    const GameEntityDefinition* definition = entry->gameEntityDefinition.get();
    GameEntity* item = definition ? solver.FindCandidateTarget(*definition, items) : nullptr;
    InventorySlot* slot = definition && !item ? storage.HasGameEntityDefinition(*definition, slots) : nullptr;
    if (item) items.push_back(item);
    if (slot) slots.push_back(slot);
    entry->isOnBoard = item;
    // Nothing on the board changes when a customer gets it from there, and the others miss it.
    if (std::exchange(entry->isInStorage, slot) != bool(slot)) showTargets();
    isReady &= item || slot;
  }
  order.SetIsOrderReady(isReady);
}

}  // namespace

// ---- What customers want

OrderGoalMarkingSystem::OrderGoalMarkingSystem(Contexts& contexts)
    : m_items(contexts.game().GetGroup(GameMatcher().AllOf<DefinitionComponent, GridPositionComponent>())) {
  m_collector.watch(contexts.playerMove().GetGroup(PlayerMoveMatcher().AllOf<CollectionAction>()));
}

void OrderGoalMarkingSystem::OnActivate() {
  hearMeta<ActiveOrdersChangedEvent>(*this, [this](const auto&) { ScheduleEmptyExecution(); });
}

void OrderGoalMarkingSystem::Execute(const std::vector<PlayerMoveEntity*>&) {
  const AbstractOrdersManager* orders = ordersOfBoard();
  if (!orders) return;
  for (const GameEntity* item : m_items.GetEntities()) {
    // Items that share a cell lead to the same top item, which is then marked again with the same
    // result.
    markTopItem(item->get<GridPositionComponent>().position, *orders);
  }
}

Ref<System> EntityGoalMarkingSystem(Contexts& contexts) {
  // A blocker that dies drops out of the second group, and that removal is what gets the item
  // beneath it marked.
  const RuleCauses<GameEntity> causes{
      {GameMatcher().AllOf<GridPositionComponent, CollectableComponent>()},
      {GameMatcher().AllOf<GridPositionComponent, BlockerComponent>().NoneOf<DeadComponent>(),
       GroupEvent::AddedOrRemoved}};
  return rule(contexts.game(), causes, [](GameEntity& item) {
    const AbstractOrdersManager* orders = ordersOfBoard();
    // The item may have left the grid by the time the rule runs, so its position is looked up and
    // not taken for granted.
    const auto* place = item.find<GridPositionComponent>();
    if (orders && place) markTopItem(place->position, *orders);
  });
}

// ---- Who can be served

CompleteGoalCheckingSystem::CompleteGoalCheckingSystem(Contexts& contexts)
    : m_goalTargets(contexts.game().GetGroup(goalTargets())) {}

void CompleteGoalCheckingSystem::Activate() {
  // Set at the start so that the first Execute checks orders that were there before the listeners.
  m_execute = true;
  // What is only on its way leaves nobody waiting.
  const auto itemChanged = [this](const GameEntity& item, const ComponentChange&) {
    m_execute = m_execute || !item.has<LockedComponent>();
  };
  m_goalTargets.onEntityAdded.add(*this, itemChanged);
  m_goalTargets.onEntityRemoved.add(*this, itemChanged);
  hearMeta<ActiveOrdersChangedEvent>(*this, [this](const auto&) { m_execute = true; });
}

void CompleteGoalCheckingSystem::Execute() {
  const auto& board = Injection::Need<IBoardManager>();
  // Without an orders manager the flag stays set, and the check is made up for once there is one.
  // Several changes between two calls cost one check.
  if (!m_execute || !board.orders()) return;
  m_execute = false;
  const auto& solver = Injection::Need<CollectionSolver>();
  for (const Ref<GameplayOrder>& order : board.orders()->GetCurrentActiveOrders()) {
    checkOrder(*order, solver, *board.inventory());
  }
}

Ref<System> GoalMarkingOrderUIUpdateSystem(Contexts& contexts) {
  return rule(contexts.game(),
              {{goalTargets(), GroupEvent::AddedOrRemoved}},
              [](const std::vector<GameEntity*>&) { showTargets(); });
}

}  // namespace mirrowen
