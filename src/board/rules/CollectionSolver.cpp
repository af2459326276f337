/*
 * Serves or dismisses a customer's order and keeps that order held until the move that shows it is
 * done. An attempt action on a player move leads through CollectionAttemptSystem or
 * OrderTimeOutSystem into CollectionSolver, which checks that the order is still open and records
 * a CollectionAction or an OrderTimedOutAction. The node of that action is also the key under
 * which the order is retained. When the move has its CompletedComponent,
 * CollectionRetainCleanupSystem releases the order with the same key, so the two sides have to
 * stay in step.
 */
#include "board/rules/CollectionSolver.h"

#include <algorithm>

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/entities/MoveComponents.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GameNodeFilter.h"
#include "board/grid/GridLayoutController.h"
#include "board/grid/IGridHandler.h"
#include "board/grid/SpawnSolver.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/InventoryManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/screen/GameplayScreenController.h"
#include "board/screen/InventoryButtonController.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "economy/RewardItemExtensions.h"
#include "engine/entities/EntityRule.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "meta/IRewardPresenter.h"
#include "meta/popups/IBoardQuestions.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"

namespace mirrowen {
namespace {

GameMatcher collectableTargets() {
  return GameMatcher()
      .AllOf<DefinitionComponent, GridPositionComponent, GoalTargetComponent, CollectableComponent>()
      .NoneOf<LockedComponent, DeadComponent>();
}

// Null for a customer who was served or has left.
AbstractOrdersManager* ordersWith(const GameplayOrder& order) {
  AbstractOrdersManager* orders = Injection::Need<IBoardManager>().orders();
  const auto* timed = dynamic_cast<const TimedProceduralGameplayOrder*>(&order);
  // The slot has to point back at this very order. An order whose slot has passed to another one
  // counts as closed, even if it was neither completed nor timed out.
  const bool isOpen = orders && !order.isCompleted() && !(timed && timed->timedOut()) && order.orderSlot &&
                      order.orderSlot->order() == &order;
  return isOpen ? orders : nullptr;
}

MergerUIGoalsCustomerItem* cardOf(const GameplayOrder& order) {
  const GameplayScreenController* screen = GameplayScreenController::Current();
  const MergerUIGoalsController* bar = screen ? screen->goalsController() : nullptr;
  return bar ? bar->GetCustomerForOrder(order) : nullptr;
}

Vector3 placeOfStorage() {
  const auto& handler = Injection::Need<IGridHandler>();
  const GameplayScreenController* screen = GameplayScreenController::Current();
  const InventoryButtonController* button = screen ? screen->inventoryButtonController() : nullptr;
  // Without a screen, a button or a layout the place is the origin, so the result alone doesn't
  // tell a missing button from one at (0, 0).
  if (!button || !handler.gridLayout()) return {};
  const Vector2 place = handler.gridLayout()->ObjectToGrid(button->object());
  return {place.x, place.y, 0};
}

// The coins fly from the customer's card. Story orders pay with items on the board.
Ref<MergerRewardUISequenceQueue> queueRewards(const GameplayOrder& order, MergerUIGoalsCustomerItem* card) {
  auto* presenter = Injection::Get<IRewardPresenter>();
  // Null means that there is no reward sequence to show, not that the collection failed; Collect
  // goes on without one.
  if (!presenter || !card || dynamic_cast<const PredefinedNarrativeGameplayOrder*>(&order)) return nullptr;
  return presenter->QueueRewards(RewardItemExtensions::ExtractCurrencies(order.GetPlayerRewardItems()),
                                 {&card->object()},
                                 FlySourceType::Core);
}

}  // namespace

CollectionSolver::CollectionSolver(Contexts& contexts)
    : m_contexts(contexts), m_groupGoalTargets(contexts.game().GetGroup(collectableTargets())) {}

GameEntity* CollectionSolver::FindCandidateTarget(const GameEntityDefinition& definition,
                                                  const std::vector<GameEntity*>& ignored) const {
  static const GameBlockerNodeFilter uncovered(collectableTargets());
  for (GameEntity* item : m_groupGoalTargets.GetEntities()) {
    // `ignored` keeps one item from being counted for two entries of an order. The filter also
    // turns down an item that is covered on its cell, though it is in the group.
    if (item->definition() == &definition && !contains(ignored, item) && uncovered.Finds(*item)) {
      return item;
    }
  }
  return nullptr;
}

// Works in two phases. Up to CompleteOrder it only looks for items and slots, so each early return
// leaves board and storage as they were. After it the order is completed, and nothing below gives
// up any more.
PlayerMoveEntity* CollectionSolver::Collect(GameplayOrder& wanted, PlayerMoveEntity* ownerAction) {
  // Holds a reference of its own, so that the order outlives the call even if completing it makes
  // others let go.
  const Ref<GameplayOrder> order(&wanted);
  AbstractOrdersManager* const orders = ordersWith(wanted);
  InventoryManager* const storage = orders ? Injection::Need<IBoardManager>().inventory() : nullptr;
  if (!storage || order->GetOrderItems().empty()) return nullptr;
  std::vector<GameEntity*> items;
  std::vector<InventorySlot*> slots;
  for (const Ref<EntityGameplayOrderItem>& entry : order->GetOrderItems()) {
    const GameEntityDefinition* definition = entry->gameEntityDefinition.get();
    if (!definition) return nullptr;
    if (entry->isOnBoard) {
      // The items found so far are passed as those to ignore. For an order of two equal items the
      // first entry finds A, and the second skips A and finds B; if there is no B, the whole
      // attempt ends with null.
      items.push_back(FindCandidateTarget(*definition, items));
      if (!items.back()) return nullptr;
    } else {
      // An entry that is neither on the board nor in storage gets a null slot and ends the
      // attempt. As with the items, slots already chosen are left out of the search.
      slots.push_back(entry->isInStorage ? storage->HasGameEntityDefinition(*definition, slots) : nullptr);
      if (!slots.back()) return nullptr;
    }
  }
  MergerUIGoalsCustomerItem* const card = cardOf(*order);
  // Card and rewards are fetched while the order is still open. The price is that a refused
  // completion has to drop the queued rewards again.
  const Ref<MergerRewardUISequenceQueue> rewards = queueRewards(*order, card);
  // A story customer says farewell once nobody holds the order any more: not before the things are theirs.
  LockObject collecting("collecting");
  order->Retain(collecting);
  const bool isCompleted = orders->CompleteOrder(*order);
  if (!isCompleted) {
    order->Release(collecting);
    if (rewards) Injection::Need<IRewardPresenter>().Drop(rewards);
    return nullptr;
  }

  PlayerMoveEntity& node =
      m_contexts.playerMove().entityFactory().CreateAction<CollectionAction>(ownerAction);
  auto& action = node.get<CollectionAction>();
  action.targetOrder = order;
  action.targetOrderController = card;
  action.rewardSequence = rewards;
  // The customer pays for what has arrived.
  if (rewards) rewards->WaitFor(node);
  action.inventoryPosition = placeOfStorage();
  action.entities.AddRange(items);
  for (InventorySlot* slot : slots) {
    // Stored things exist only as data, so each is spawned as an entity for the action to hold.
    // The slot is emptied even when nothing was spawned, because the order is already completed.
    if (GameEntity* item = SpawnSolver::SpawnGameEntityDto(*slot->m_storedEntity, Vector2Int())) {
      action.inventoryEntities.Add(*item);
    }
    storage->RemoveStoredGameEntity(*slot);
  }
  // GetEntities is asked after both lists are filled, so that what came from storage is marked as
  // well. The dead mark takes the items out of collectableTargets, and no other order can claim
  // them.
  for (GameEntity* item : action.GetEntities()) {
    item->set<CollectedComponent>();
    item->set<DeadComponent>();
  }
  // The hold of the node begins before the temporary one ends. In the other order there would be a
  // moment with no hold from here, and the customer could leave too early.
  order->Retain(node);
  order->Release(collecting);
  return &node;
}

PlayerMoveEntity* CollectionSolver::TimeOut(GameplayOrder& order, PlayerMoveEntity* ownerAction) {
  const AbstractOrdersManager* orders = ordersWith(order);
  // Only an open order whose manager has a timed order manager can time out; otherwise no move is
  // made.
  if (!orders || !orders->timedOrderManager()) return nullptr;
  PlayerMoveEntity& node =
      m_contexts.playerMove().entityFactory().CreateAction<OrderTimedOutAction>(ownerAction);
  node.get<OrderTimedOutAction>().targetOrder = Ref<GameplayOrder>(&order);
  node.get<OrderTimedOutAction>().targetOrderController = cardOf(order);
  // Retained before TimeoutOrder, so that the order is already held by the move when it is told to
  // leave.
  order.Retain(node);
  orders->timedOrderManager()->TimeoutOrder(order);
  return &node;
}

// ----

Ref<System> CollectionAttemptSystem(Contexts& contexts) {
  // A move that already has its CollectionAction doesn't fit, which keeps one attempt from being
  // served twice.
  const auto fits =
      PlayerMoveMatcher().AllOf<CollectionAttemptAction>().NoneOf<CollectionAction, CompletedComponent>();
  return rule(contexts.playerMove(), fits, [](const std::vector<PlayerMoveEntity*>& moves) {
    auto& solver = Injection::Need<CollectionSolver>();
    auto* popups = Injection::Get<IBoardQuestions>();
    for (PlayerMoveEntity* move : moves) {
      const Ref<GameplayOrder> order = move->get<CollectionAttemptAction>().targetOrder;
      if (!order) continue;
      const bool takesFromStorage =
          std::ranges::any_of(order->GetOrderItems(), [](const auto& item) { return item->isInStorage; });
      // The popup serves the order when the player says so.
      if (takesFromStorage && popups && popups->ConfirmOrderFromStorage(*order)) return;
      solver.Collect(*order, move);
    }
  });
}

Ref<System> OrderTimeOutSystem(Contexts& contexts) {
  const auto fits = PlayerMoveMatcher()
                        .AllOf<OrderTimedOutAttemptAction>()
                        .NoneOf<OrderTimedOutAction, CompletedComponent>();
  return rule(contexts.playerMove(), fits, [](PlayerMoveEntity& move) {
    auto& solver = Injection::Need<CollectionSolver>();
    const Ref<GameplayOrder> order = move.get<OrderTimedOutAttemptAction>().targetOrder;
    if (order) solver.TimeOut(*order, &move);
  });
}

Ref<System> CollectionRetainCleanupSystem(Contexts& contexts) {
  // The order is released only when the move is completed, not when the action is recorded, so the
  // slot stays with the customer while the move is shown.
  const auto served = PlayerMoveMatcher().AllOf<CollectionAction, CompletedComponent>();
  const auto left = PlayerMoveMatcher().AllOf<OrderTimedOutAction, CompletedComponent>();
  const auto systems = make<SystemGroup>();
  systems->Add(cleanup(contexts.playerMove(), served, [](PlayerMoveEntity& move) {
    auto& action = move.get<CollectionAction>();
    auto* presenter = Injection::Get<IRewardPresenter>();
    // Most of the time it was let go while the customer was served.
    if (presenter && action.rewardSequence) presenter->Play(std::exchange(action.rewardSequence, nullptr));
    if (action.targetOrder) action.targetOrder->Release(move);
  }));
  systems->Add(cleanup(contexts.playerMove(), left, [](PlayerMoveEntity& move) {
    if (GameplayOrder* order = move.get<OrderTimedOutAction>().targetOrder.get()) order->Release(move);
  }));
  return systems;
}

}  // namespace mirrowen
