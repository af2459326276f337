/*
 * Tells whether the board is in the state that a tutorial's trigger asks for. Each function takes
 * one trigger definition, looks at the state of the moment and answers yes or no, without
 * remembering anything between calls; addBoardTriggers binds it to its definition type. Grid,
 * queue and orders are read only after OpenBoard has given a board. A lookup that finds no
 * customer list, shortcut or event makes the answer no.
 */
#include <algorithm>

#include "board/GameplayItemQueueItem.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GameMatcherCache.h"
#include "board/grid/IGridHandler.h"
#include "board/hud/CallACustomerDeeplink.h"
#include "board/hud/CoreDeeplinkController.h"
#include "board/hud/CoreDeeplinkTaskItem.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/managers/BoardManager.h"
#include "board/managers/BoardTrackingManager.h"
#include "board/managers/IBoardOwner.h"
#include "board/managers/ItemQueueManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "foundation/Injection.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "meta/MetaUpdateExecutor.h"
#include "meta/tutorials/TutorialManager.h"
#include "meta/tutorials/TutorialObjectReferenceUtil.h"
#include "meta/tutorials/TutorialTriggerKinds.h"
#include "meta/tutorials/TutorialTriggers.h"
#include "save/player/PlayerModel.h"

namespace mirrowen {
namespace {

using Reference = TutorialObjectReferenceUtil;

bool isOpen(const BoardOpenTriggerDefinition& trigger) {
  const auto* scenes = Injection::Get<MetaUpdateExecutor>();
  // Running executors rule the trigger out whether it is negated or not.
  if (scenes && scenes->hasExecutors()) return false;
  // The comparison flips the answer: an open board with m_negate set gives true != true, so false;
  // a closed one gives false != true, so true.
  return (TutorialTriggers::OpenBoard(trigger.m_boardDefinition.value()) != nullptr) != trigger.m_negate;
}

// Items in the middle of a move don't count, and moves that go on hold everything up.
bool hasLockedItems() {
  return Injection::Need<Contexts>()
             .game()
             .GetGroup(GameMatcher().AllOf<LockedComponent>().NoneOf<DeadComponent>())
             .count() > 0;
}

bool isOnBoard(const GameGrid& grid, const GameEntityDefinition* definition, bool ignoreBlocked) {
  const auto isWanted = [&](const GameEntity* item) {
    // A bonus item that has no charge timer counts as burst and no longer as being there.
    const bool hasBurst = item && item->has<BonusItemComponent>() && !item->has<ChargeTimerComponent>();
    return item && !hasBurst && item->definition() == definition;
  };
  return std::ranges::any_of(grid.GetNodes(), [&](const GameGridNode* node) {
    // If blocks are ignored, any entity on the node will do; otherwise just the first selectable
    // one, which may be null, hence the null test in isWanted.
    return ignoreBlocked ? std::ranges::any_of(node->GetEntities(), isWanted)
                         : isWanted(GameMatcherCache::SelectableFilter().First(*node));
  });
}

// Targets are looked up one by one, so a definition named twice is satisfied by a single item.
// With no targets, an open board without locked items and with enough empty nodes is enough.
bool areItemsThere(const BoardItemTutorialTriggerDefinition& trigger) {
  const IGridHandler* handler = TutorialTriggers::OpenBoard();
  return handler && !hasLockedItems() &&
         int32_t(handler->gridGraph()->emptyNodes().count()) >= trigger.m_requiredBoardSpaces &&
         std::ranges::all_of(trigger.m_targets, [&](const auto& target) {
           return isOnBoard(*handler->grid(), target.value(), trigger.m_ignoreBlockedStatus);
         });
}

bool isFull(const BoardFullTriggerDefinition& trigger) {
  return TutorialTriggers::HasPlayerLevel(trigger.m_playerLevel) &&
         TutorialTriggers::IsBoardFull(trigger.m_boardDef.value()) && !hasLockedItems();
}

bool canServeAnybody(const CustomerOrderReadyTutorialTriggerDefinition& trigger) {
  const MergerUIGoalsController* customers =
      TutorialTriggers::OpenBoard(trigger.m_boardDef.value()) ? TutorialTriggers::Customers() : nullptr;
  return customers && customers->GetFirstReadyCustomer();
}

bool isShortcutShown(const DeeplinkTutorialTriggerDefinition& trigger) {
  const MergerUIGoalsController* customers = TutorialTriggers::Customers();
  const CoreDeeplinkController* shortcuts = customers ? customers->deeplinkController() : nullptr;
  if (!shortcuts) return false;
  // A ready task needs its shortcut on the screen as well; any other type asks for the
  // customer-call shortcut.
  return trigger.m_type == DeeplinkTriggerType::TaskReady
             ? shortcuts->IsDeepLinkItemShown<CoreDeeplinkTaskItem>() && CoreDeeplinkTaskItem::IsTaskReady()
             : shortcuts->IsDeepLinkItemShown<CallACustomerDeeplink>();
}

bool hasCustomer(const VeskTableItem* row) {
  const Object* target = Reference::FindContextObject(row);
  const MergerUIGoalsController* customers = target ? TutorialTriggers::Customers() : nullptr;
  return customers && customers->GetGoalItemForObject(target);
}

bool isCustomerThere(const BoardHasCustomerTriggerDefinition& trigger) {
  return hasCustomer(trigger.m_referenceObject.value());
}

bool canServeCustomer(const CustomerOrderStartedTutorialTriggerDefinition& trigger) {
  const CustomerOrderDefinition* customer = trigger.m_customer.value();
  const Object* target = Reference::FindContextObject(customer);
  const auto* order = dynamic_cast<const GameplayOrder*>(target);
  // A target that is no GameplayOrder has no readiness to check, so its customer's presence is
  // enough. A null target also fails the cast, hence it is tested first.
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
  const auto* tutorials = Injection::Get<TutorialManager>();
  // A missing tutorial manager counts as a board that still has moves.
  if (trigger.m_waitForHint && !(tutorials && tutorials->isBoardOutOfMoves())) return false;
  // A list to strike from: targets A, A, B need two resting generators of A and one of B, since
  // each generator removes at most one entry.
  auto wanted = ExtractValues(trigger.m_targets);
  const auto& resting = Injection::Need<Contexts>().game().GetGroup(
      GameMatcher()
          .AllOf<GeneratorComponent, GridPositionComponent>()
          .AnyOf<ChargeTimerComponent, BufferChargeTimerComponent>()
          .NoneOf<DeadComponent>());
  // Without this, a trigger that names no generators would hold while none rests.
  if (resting.count() == 0) return false;
  for (const GameEntity* generator : resting.GetEntities()) {
    if (trigger.m_checkForBuffer && !generator->has<BufferChargeTimerComponent>()) continue;
    const GameGridNode* node = handler->grid()->GetNode(generator->get<GridPositionComponent>().position);
    // A generator counts only if it is the first matchable item on its node.
    if (!node || GameMatcherCache::MatchableFilter().First(*node) != generator) continue;
    const auto found = std::ranges::find(wanted, generator->definition());
    if (found != wanted.end()) wanted.erase(found);
  }
  return wanted.empty();
}

// Things of that kind, or any.
bool doItemsWait(const QueuedItemTutorialTriggerDefinition& trigger) {
  const IGridHandler* handler = TutorialTriggers::OpenBoard();
  const GameEntityDefinition* item = trigger.m_target.value();
  if (!handler || handler->gridGraph()->emptyNodes().count() == 0) return false;
  const auto queue = handler->boardManager()->itemQueue()->GetPlaceableItems();
  // At least one, so a configured count of 0 still needs a waiting item.
  const auto count = size_t(std::max(trigger.m_minCount, 1));
  // The size comes first, as begin plus count must not pass the end. With a count of 2 and a queue
  // of A, B, A, a wanted A fails at B; the third place isn't looked at.
  return queue.size() >= count &&
         std::all_of(queue.begin(), queue.begin() + ptrdiff_t(count), [&](const auto& next) {
           return !item || next->ContainsGameEntity(*item);
         });
}

bool isEventShown(const LiveOpDeeplinkTutorialTriggerDefinition& trigger) {
  // The event interface is cast across to Object, which the shortcut lookup below is given; a null
  // event stays null.
  const auto* event = dynamic_cast<const Object*>(RunningEvent(trigger.m_eventId.value()));
  const MergerUIGoalsController* customers = event ? TutorialTriggers::Customers() : nullptr;
  const CoreDeeplinkController* shortcuts = customers ? customers->deeplinkController() : nullptr;
  const DeeplinkPlaceholder* shortcut = shortcuts ? shortcuts->GetByTarget(*event) : nullptr;
  return shortcut && shortcut->deeplinkItem() && shortcut->deeplinkItem()->isShown();
}

// Counted from the last visit, or from the day on which the event began.
bool wasBoardNotSeen(const LiveOpBoardNotSeenTutorialTriggerDefinition& trigger) {
  const ILiveOpEvent* event =
      TutorialTriggers::OpenBoard() ? RunningEvent(trigger.m_eventId.value()) : nullptr;
  const IBoardManager* board = event && event->board() ? event->board()->boardManagerReference() : nullptr;
  // A board also proves that the event isn't null, which the search below relies on.
  if (!board) return false;
  const Guid lastVisit = board->boardTrackingManager()->GetLastOpenedSession();
  const auto& sessions = Injection::Need<PlayerModel>().behaviour.GetAllPreviousSessions();
  // Searches backwards from the end of the list. If the last visit was session 3 of 5, two
  // sessions are passed, which meets a count of 2 but not of 3. If nothing matches, the whole list
  // is counted.
  const auto seen = std::find_if(sessions.rbegin(), sessions.rend(), [&](const auto& session) {
    return session->m_sessionId == lastVisit || session->m_startTime <= event->GetStartDate();
  });
  return seen - sessions.rbegin() >= trigger.m_sessionCount;
}

}  // namespace

// Each function takes its own definition type, so a new trigger needs both a function and a line
// here.
void addBoardTriggers(TutorialTriggerKinds& kinds) {
  kinds.Add<BoardOpenTriggerDefinition>(isOpen);
  kinds.Add<BoardItemTutorialTriggerDefinition>(areItemsThere);
  kinds.Add<BoardFullTriggerDefinition>(isFull);
  kinds.Add<BoardHasCustomerTriggerDefinition>(isCustomerThere);
  kinds.Add<CustomerOrderReadyTutorialTriggerDefinition>(canServeAnybody);
  kinds.Add<CustomerOrderStartedTutorialTriggerDefinition>(canServeCustomer);
  kinds.Add<OrderReadyTutorialTriggerDefinition>(isOrderReady);
  kinds.Add<GeneratorCooldownTutorialTriggerDefinition>(doGeneratorsRest);
  kinds.Add<QueuedItemTutorialTriggerDefinition>(doItemsWait);
  kinds.Add<DeeplinkTutorialTriggerDefinition>(isShortcutShown);
  kinds.Add<LiveOpDeeplinkTutorialTriggerDefinition>(isEventShown);
  kinds.Add<LiveOpBoardNotSeenTutorialTriggerDefinition>(wasBoardNotSeen);
}

}  // namespace mirrowen
