#include <algorithm>

#include "board/GameplayItemQueueItem.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GameMatcherCache.h"
#include "board/grid/IGridHandler.h"
#include "board/hud/AbstractMergerUIGoalsItem.h"
#include "board/hud/CoreDeeplinkController.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/managers/BoardManager.h"
#include "board/managers/BoardTrackingManager.h"
#include "board/managers/IBoardOwner.h"
#include "board/managers/ItemQueueManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "foundation/Injection.h"
#include "liveops/ILiveOpsManager.h"
#include "meta/tutorials/TutorialTriggerKinds.h"
#include "meta/tutorials/TutorialTriggers.h"
#include "save/player/PlayerModel.h"

namespace mirrowen {
namespace {

bool hasCustomer(VeskTableItem* row) {
  const Object* target = row ? TutorialTriggers::FindContextObject(row) : nullptr;
  const MergerUIGoalsController* customers = target ? TutorialTriggers::Customers() : nullptr;
  return customers && customers->GetGoalItemForObject(target);
}

bool isCustomerThere(const BoardHasCustomerTriggerDefinition& trigger) {
  return hasCustomer(trigger.m_referenceObject.value());
}

bool canServeCustomer(const CustomerOrderStartedTutorialTriggerDefinition& trigger) {
  CustomerOrderDefinition* customer = trigger.m_customer.value();
  const Object* target = customer ? TutorialTriggers::FindContextObject(customer) : nullptr;
  const auto* order = dynamic_cast<const GameplayOrder*>(target);
  return target && (!order || order->isOrderReady()) && hasCustomer(customer);
}

// One that nobody serves at this moment.
bool isOrderReady(const OrderReadyTutorialTriggerDefinition& trigger) {
  const IGridHandler* handler = TutorialTriggers::OpenBoard();
  const AbstractOrdersManager* orders = handler ? handler->boardManager()->orders() : nullptr;
  return orders &&
         std::ranges::any_of(orders->GetCurrentActiveOrders(), [&](const Ref<GameplayOrder>& order) {
           return order->GetRewardSource() == trigger.m_rewardSource && order->isOrderReady() &&
                  order->retainCount() == 0;
         });
}

// Each of the generators, and as often as it is named.
bool doGeneratorsRest(const GeneratorCooldownTutorialTriggerDefinition& trigger) {
  const IGridHandler* handler = TutorialTriggers::OpenBoard();
  if (!handler) return false;
  auto wanted = ExtractValues(trigger.m_targets);
  const auto& resting = Injection::Need<Contexts>().game().GetGroup(
      GameMatcher()
          .AllOf<GeneratorComponent, GridPositionComponent>()
          .AnyOf<ChargeTimerComponent, BufferChargeTimerComponent>()
          .NoneOf<DeadComponent>());
  if (resting.count() == 0) return false;
  for (const GameEntity* generator : resting.GetEntities()) {
    if (trigger.m_checkForBuffer && !generator->has<BufferChargeTimerComponent>()) continue;
    const GameGridNode* node = handler->grid()->GetNode(generator->get<GridPositionComponent>().position);
    if (!node || GameMatcherCache::MatchableFilter().First(*node) != generator) continue;
    const auto found = std::ranges::find(wanted, generator->definition());
    if (found != wanted.end()) wanted.erase(found);
  }
  return wanted.empty();
}

bool doItemsWait(const QueuedItemTutorialTriggerDefinition& trigger) {
  const IGridHandler* handler = TutorialTriggers::OpenBoard();
  const GameEntityDefinition* item = trigger.m_target.value();
  if (!handler || !item || handler->gridGraph()->emptyNodes().count() == 0) return false;
  const auto& queue = handler->boardManager()->itemQueue()->GetAllItems();
  const auto count = size_t(std::max(trigger.m_minCount, 1));
  return queue.size() >= count &&
         std::all_of(queue.begin(), queue.begin() + ptrdiff_t(count), [&](const auto& next) {
           return next->ContainsGameEntity(*item);
         });
}

const ILiveOpEvent* eventOf(const LiveOpEventId* id) {
  const auto* liveOps = Injection::Get<ILiveOpsManager>();
  return liveOps ? liveOps->GetLiveOpEvent(id) : nullptr;
}

bool isEventShown(const LiveOpDeeplinkTutorialTriggerDefinition& trigger) {
  const auto* event = dynamic_cast<const Object*>(eventOf(trigger.m_eventId.value()));
  const MergerUIGoalsController* customers = event ? TutorialTriggers::Customers() : nullptr;
  const CoreDeeplinkController* shortcuts = customers ? customers->deeplinkController() : nullptr;
  const DeeplinkPlaceholder* shortcut = shortcuts ? shortcuts->GetByTarget(*event) : nullptr;
  return shortcut && shortcut->deeplinkItem() && shortcut->deeplinkItem()->isShown();
}

// Counted from the last visit, or from the day on which the event began.
bool wasBoardNotSeen(const LiveOpBoardNotSeenTutorialTriggerDefinition& trigger) {
  const ILiveOpEvent* event = TutorialTriggers::OpenBoard() ? eventOf(trigger.m_eventId.value()) : nullptr;
  const IBoardManager* board = event && event->board() ? event->board()->boardManagerReference() : nullptr;
  if (!board) return false;
  const Guid lastVisit = board->boardTrackingManager()->GetLastOpenedSession();
  const auto& sessions = Injection::Need<PlayerModel>().behaviour.GetAllPreviousSessions();
  const auto seen =
      std::find_if(sessions.rbegin(), sessions.rend(), [&](const PlayerBehaviourSession& session) {
        return session.id == lastVisit || session.startTime <= event->GetStartDate();
      });
  return seen - sessions.rbegin() >= trigger.m_sessionCount;
}

const TutorialTriggerKind kinds[] = {
    triggerKind<BoardHasCustomerTriggerDefinition, isCustomerThere>(),
    triggerKind<CustomerOrderStartedTutorialTriggerDefinition, canServeCustomer>(),
    triggerKind<GeneratorCooldownTutorialTriggerDefinition, doGeneratorsRest>(),
    triggerKind<LiveOpBoardNotSeenTutorialTriggerDefinition, wasBoardNotSeen>(),
    triggerKind<LiveOpDeeplinkTutorialTriggerDefinition, isEventShown>(),
    triggerKind<OrderReadyTutorialTriggerDefinition, isOrderReady>(),
    triggerKind<QueuedItemTutorialTriggerDefinition, doItemsWait>(),
};

}  // namespace

bool AskBoardTrigger(const TutorialTriggerDefinition& trigger) {
  const auto kind = std::ranges::find(kinds, &trigger.recordType(), &TutorialTriggerKind::definition);
  return kind != std::end(kinds) && kind->ask(trigger);
}

}  // namespace mirrowen
