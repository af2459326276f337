/*
 * Keeps a row of customer cards in line with the active orders, sorts and scrolls it, and turns
 * taps into player moves. Changes to orders, events and cards mostly set flags, and update does
 * the work in a fixed order: populate, refresh, sort, scroll. m_customerItems is the row;
 * m_itemsByOrder, rebuilt from it after each populating, finds a card by its order. Showing the
 * row starts listening and hiding it stops that, so DoShow brings cards and shortcuts up to date
 * by itself.
 */
#include "board/hud/MergerUIGoalsController.h"

#include <algorithm>
#include <tuple>

#include "board/BoardRewards.h"
#include "board/entities/Contexts.h"
#include "board/entities/MoveActions.h"
#include "board/hud/CallACustomerDeeplink.h"
#include "board/hud/CelebrationController.h"
#include "board/hud/CoreDeeplinkController.h"
#include "board/hud/CoreDeeplinkRewardQueueItem.h"
#include "board/hud/CustomerRowScroll.h"
#include "board/hud/EndOfContentDeeplinkItem.h"
#include "board/managers/CallACustomerManager.h"
#include "board/managers/IBoardManager.h"
#include "board/moves/PlayerMoveFactory.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/NarrativeOrderManager.h"
#include "board/orders/OrderEvents.h"
#include "board/rules/CollectionSolver.h"
#include "board/screen/GameplayScreenController.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "content/data/orders/CallACustomerSettings.h"
#include "content/data/orders/PlayerLevels.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/shops/TipJarDefinition.h"
#include "engine/Tween.h"
#include "engine/TypeName.h"
#include "engine/World.h"
#include "engine/audio/Audio.h"
#include "engine/canvas/ScrollView.h"
#include "engine/canvas/Stage.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "meta/story/EndOfContentManager.h"
#include "meta/story/MetaEndOfContent.h"
#include "meta/tipjar/TipJarManager.h"
#include "ui/localisation/Loc.h"
#include "ui/sound/HapticsController.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {

COMPONENT_TYPE(MergerUIGoalsController,
               AnimatedLayerElement,
               (m_customerGoalTemplate,
                m_timedCustomerGoalTemplate,
                m_goalItemsScrollRect,
                m_row,
                m_customerItemsContainer,
                m_customerAlertContainer,
                m_deeplinkController))

CoreDeeplinkController* MergerUIGoalsController::deeplinkController() const {
  return m_deeplinkController.get();
}

// The board manager has to exist, but its orders may be null, which callers check for.
AbstractOrdersManager* MergerUIGoalsController::orders() const {
  return Injection::Need<IBoardManager>().orders();
}

MergerUIGoalsCustomerItem* MergerUIGoalsController::GetFirstReadyCustomer() const {
  // Who says thanks already has what he wanted.
  return findCustomer(
      [](const GameplayOrder& order) { return order.isOrderReady() && !order.isCompleted(); });
}

// Known by the kind of slot that the order fills, not by who the customer is.
MergerUIGoalsCustomerItem* MergerUIGoalsController::GetCallACustomer() const {
  return findCustomer([](const GameplayOrder& order) {
    return dynamic_cast<const CallACustomerOrderSlot*>(order.orderSlot.get()) != nullptr;
  });
}

MergerUIGoalsCustomerItem* MergerUIGoalsController::GetCustomerForOrder(const GameplayOrder& order) const {
  // The map has non-const pointers as keys; the cast is for the lookup alone and the order stays
  // unchanged.
  const auto found = m_itemsByOrder.find(const_cast<GameplayOrder*>(&order));
  return found == m_itemsByOrder.end() ? nullptr : found->second;
}

MergerUIGoalsCustomerItem* MergerUIGoalsController::GetCustomerForOrder(
    const CoreCustomerDefinition& customer) const {
  return findCustomer(
      [&](const GameplayOrder& order) { return order.customerDefinition.get() == &customer; });
}

// The type of the reference decides where to look: orders and customers among the cards, events
// and CallACustomerSettings among the shortcuts. Null, or something that has no place in the row
// now, gives null quietly; a type that isn't handled is logged too.
AbstractMergerUIGoalsItem* MergerUIGoalsController::GetGoalItemForObject(const Object* reference) const {
  if (!reference) return nullptr;
  if (const auto* order = dynamic_cast<const GameplayOrder*>(reference)) return GetCustomerForOrder(*order);
  if (const auto* customer = dynamic_cast<const CoreCustomerDefinition*>(reference)) {
    return GetCustomerForOrder(*customer);
  }
  if (dynamic_cast<const ILiveOpEvent*>(reference)) {
    const DeeplinkPlaceholder* shortcut =
        m_deeplinkController ? m_deeplinkController->GetByTarget(*reference) : nullptr;
    return shortcut ? shortcut->deeplinkItem() : nullptr;
  }
  if (dynamic_cast<const CallACustomerSettings*>(reference)) {
    return m_deeplinkController ? m_deeplinkController->GetDeepLinkItem<CallACustomerDeeplink>() : nullptr;
  }
  Log::Error("Unsupported goal reference item type. " + typeName(typeid(*reference)));
  return nullptr;
}

void MergerUIGoalsController::DoShow() {
  CheckForCustomerAlert();
  // Goes through a copy, so that a card whose Show changes m_customerItems doesn't upset the loop.
  // DoHide and update do likewise.
  for (const Weak<MergerUIGoalsCustomerItem>& item : std::vector(m_customerItems)) {
    if (item) item->Show();
  }
  PopulateItemsWithGoals();
  // Populating appends cards in the order of the orders; the next update puts them in their
  // places.
  m_hasQueuedSort = true;
  CheckForNewDeeplinks();
  listen();
  // Whoever opens the board sees who stands first, wherever the row was left.
  m_row->Reset();
  AnimatedLayerElement::DoShow();
}

void MergerUIGoalsController::DoHide() {
  AnimatedLayerElement::DoHide();
  if (m_deeplinkController) m_deeplinkController->DeactivateDeepLinkItems();
  for (const Weak<MergerUIGoalsCustomerItem>& item : std::vector(m_customerItems)) {
    if (item) item->Hide();
  }
  // From here on changes go unheard, until the next DoShow populates the row and looks through the
  // events anew.
  m_changes.stopListening();
}

void MergerUIGoalsController::onDestroyed() {
  m_changes.stopListening();
  AnimatedLayerElement::onDestroyed();
}

void MergerUIGoalsController::listen() {
  // A second show without a hide between them would otherwise have each change handled twice.
  m_changes.stopListening();
  hearMeta<ActiveOrdersChangedEvent>(m_changes, [this](const auto&) { SetQueuedOrdersUpdate(); });
  hearMeta<OrderCompletedEvent>(m_changes,
                                [this](const OrderCompletedEvent& event) { onOrderCompleted(event); });
  hearMeta<OrderTimedOutEvent>(m_changes,
                               [this](const OrderTimedOutEvent& event) { onOrderTimedOut(event); });
  auto* liveOps = Injection::Get<ILiveOpsManager>();
  if (!liveOps) return;
  // One handler does for all three, as OnEventChange asks the event itself whether it still runs.
  for (Event<ILiveOpEvent&>* change :
       {&liveOps->onEventStarted, &liveOps->onEventEnded, &liveOps->onEventPhaseChange}) {
    change->add(m_changes, [this](ILiveOpEvent& event) { OnEventChange(event); });
  }
}

void MergerUIGoalsController::update() {
  // Read before the steps below clear both flags.
  const bool mayMove = m_hasQueuedOrdersUpdate || m_hasQueuedSort;
  if (m_hasQueuedOrdersUpdate) {
    CheckForCustomerAlert();
    PopulateItemsWithGoals();
  }
  // Comes after populating, so that new cards are refreshed too. The flag is cleared before the
  // loop, so a request made during it holds for the next update.
  if (std::exchange(m_hasQueuedOrderTargetRewardRefresh, false)) {
    for (const Weak<MergerUIGoalsCustomerItem>& item : std::vector(m_customerItems)) {
      if (item) item->UpdateTargetsAndRewards();
    }
  }
  if (m_hasQueuedSort) SortCustomers();
  // Populating or sorting may have moved the card that ScrollToOrder looks for, or only just made
  // it, so the row scrolls to it again while its time lasts.
  if (!mayMove || !m_sought || world().time.unscaledNow >= m_soughtUntil) return;
  if (MergerUIGoalsCustomerItem* sought = GetCustomerForOrder(*m_sought)) ScrollToTarget(sought, 0, 0.3f);
}

void MergerUIGoalsController::CheckForCustomerAlert() {
  AbstractOrdersManager* const manager = orders();
  if (!m_customerAlertContainer || !manager) return;
  // Any one of the four keeps the alert away: a predefined order to come, a retained one, an
  // active one, or a mode that makes procedural orders.
  const bool canCome = manager->GetNextPredefinedOrder() || manager->HasRetainedOrders() ||
                       !manager->GetCurrentActiveOrders().empty() ||
                       manager->GetCurrentProceduralOrdersMode() != PlayerLevelProceduralOrderMode::Disabled;
  m_customerAlertContainer->setActive(!canCome);
}

void MergerUIGoalsController::PopulateItemsWithGoals() {
  // Cleared before the work, so that a change reported during it asks for another pass.
  m_hasQueuedOrdersUpdate = false;
  AbstractOrdersManager* const manager = orders();
  if (!manager) return;
  const ILiveOpEvent* event = EndOfContentLiveOpEvent();
  const bool criticsCome = event && event->GetCurrentPhase()->phaseId() == LiveOpPhaseId::Running;
  // Somebody else stands there from now on.
  if (std::exchange(m_criticsCome, criticsCome) != criticsCome) m_itemsByOrder.clear();
  // Holds the cards of the last pass; each one kept is erased from it, so the loop at the end
  // finds those that lost their order. When the critics come or go, the cleared lookup finds no
  // card, and orders that aren't retained get new ones.
  std::vector<Weak<MergerUIGoalsCustomerItem>> before = std::exchange(m_customerItems, {});
  const auto orders = manager->GetCurrentActiveOrders();
  for (size_t i = 0; i < orders.size(); ++i) {
    const Ref<GameplayOrder>& order = orders[i];
    MergerUIGoalsCustomerItem* known = GetCustomerForOrder(*order);
    // Compares customer and not guest, because GetFinalCoreCustomer may have put a critic there as
    // guest, whose card would then be made anew in each pass. A retained card stays even if the
    // order now has another customer.
    if (known && (known->customer == order->customerDefinition || known->retainCount() > 0)) {
      std::erase(before, known);
      m_customerItems.push_back(known);
    } else if (order->retainCount() < 1) {
      if (MergerUIGoalsCustomerItem* made = makeCustomer(order, i)) m_customerItems.push_back(made);
    }
  }
  // Whose order is still being served stays until it is seen to the end.
  for (auto item = before.rbegin(); item != before.rend(); ++item) {
    if (!*item) continue;
    // Retained cards join the end of the row, and the sort finds their place. The others lose the
    // handlers that makeCustomer gave them before they go back to the pool; left on, these would
    // still act for this row when the card is used again.
    if ((*item)->retainCount() > 0) {
      m_customerItems.push_back(*item);
      continue;
    }
    (*item)->onInstanceAttached.remove(*this);
    (*item)->onInvoke.remove(*this);
    (*item)->onUpdate.remove(*this);
    (*item)->ReturnToPool();
  }
  // Rebuilt as a whole, so that no entry is left for a card that went back to the pool.
  m_itemsByOrder.clear();
  for (const Weak<MergerUIGoalsCustomerItem>& item : m_customerItems) {
    m_itemsByOrder[item->gameplayOrder()] = item.get();
  }
}

// Once the story has been told, the critics come and see.
const CoreCustomerDefinition* MergerUIGoalsController::GetFinalCoreCustomer(const GameplayOrder& order,
                                                                            size_t place) const {
  // Critics stand in for procedural orders only; timed and other orders keep their own customer.
  const bool isOrdinary = dynamic_cast<const ProceduralGameplayOrder*>(&order) &&
                          !dynamic_cast<const TimedProceduralGameplayOrder*>(&order);
  if (m_criticsCome && isOrdinary) {
    std::vector<const CoreCustomerDefinition*> critics;
    for (const CoreCustomerDefinition& critic : *CMS::gameplay()->m_criticCustomers)
      critics.push_back(&critic);
    // Looks at the row built so far and also at the cards of the last pass, as some of those may
    // not have been taken over yet.
    const auto standsThere = [&](const CoreCustomerDefinition* critic) {
      return std::ranges::any_of(m_customerItems,
                                 [&](const auto& item) { return item && item->guest.get() == critic; }) ||
             std::ranges::any_of(m_itemsByOrder,
                                 [&](const auto& known) { return known.second->guest.get() == critic; });
    };
    // Orders move up, and two may have come to the same place.
    for (size_t i = 0; i < critics.size(); ++i) {
      // Starts at the order's own place and goes round: with 4 critics and place 2 it tries 2, 3,
      // 0 and 1, and takes the first who isn't there yet.
      const CoreCustomerDefinition* critic = critics[(place + i) % critics.size()];
      if (!standsThere(critic)) return critic;
    }
    // With more orders than critics somebody has to appear twice: place 5 of 4 critics gives
    // number 1.
    if (!critics.empty()) return critics[place % critics.size()];
  }
  return order.customerDefinition.get();
}

MergerUIGoalsCustomerItem* MergerUIGoalsController::makeCustomer(const Ref<GameplayOrder>& order,
                                                                 size_t place) {
  const CoreCustomerDefinition* customer = GetFinalCoreCustomer(*order, place);
  // Null leaves the order without a card in this pass, and the row goes on with the next order.
  if (!m_customerItemsContainer || !customer || !customer->m_customerTemplate) return nullptr;
  // A timed order gets the ordinary card if no timed template is set.
  const bool isTimed = dynamic_cast<const TimedProceduralGameplayOrder*>(order.get()) != nullptr;
  const auto& card =
      isTimed && m_timedCustomerGoalTemplate ? m_timedCustomerGoalTemplate : m_customerGoalTemplate;
  auto& pool = Injection::Need<AddressableManagedPool>();
  auto* item = pool.GetPlaceholder(assetGuid(customer->m_customerTemplate), card, *m_customerItemsContainer);
  if (!item) return nullptr;
  item->Place(this);
  // Set before the order and before Show, so that both find the guest in place.
  item->guest = customer;
  item->SetCustomerOrder(order);
  item->Show();
  // The handlers come after the set-up, so what SetCustomerOrder and Show report on the way
  // doesn't ask for another pass. They only set flags, except for a tap, which is served at once.
  item->onInstanceAttached.add(*this, [this](auto&) { m_hasQueuedOrderTargetRewardRefresh = true; });
  item->onInvoke.add(*this, [this](AbstractMergerUIGoalsItem& invoked) { onCustomerInvoked(invoked); });
  item->onUpdate.add(*this, [this](auto&) { m_hasQueuedOrdersUpdate = m_hasQueuedSort = true; });
  return item;
}

void MergerUIGoalsController::SortCustomers() {
  m_hasQueuedSort = false;
  // Remembers which orders were announced as ready. One that stops being ready drops out here, so
  // it is announced again when it becomes ready once more.
  std::erase_if(m_lastSortReadyOrders, [](const Weak<GameplayOrder>& order) {
    return !order || order->isCompleted() || !order->isOrderReady();
  });
  // The steps below, seesReadyCustomer included, use card and order without asking for null, so
  // cards without either have to go first.
  std::erase_if(m_customerItems, [](const auto& item) { return !item || !item->gameplayOrder(); });
  // Tuples compare from the left and false comes before true, so the most urgent card ends up
  // last: new timed orders, then ready ones, then those with more items there. With A at 1 item, B
  // ready and C at 2 items, none of them a new timed order, the result is A, C, B.
  const auto rank = [](const Weak<MergerUIGoalsCustomerItem>& item) {
    const GameplayOrder& order = *item->gameplayOrder();
    const auto* timed = dynamic_cast<const TimedProceduralGameplayOrder*>(&order);
    return std::tuple(timed && timed->orderNewlyCreated,
                      order.isOrderReady(),
                      order.GetNumberOfItemsReady(),
                      order.sortIndex);
  };
  std::ranges::stable_sort(m_customerItems, [&](const auto& a, const auto& b) { return rank(a) < rank(b); });

  MergerUIGoalsCustomerItem* newlyReady = nullptr;  // of several, who stands first in the row
  for (size_t i = 0; i < m_customerItems.size(); ++i) {
    GameplayOrder& order = *m_customerItems[i]->gameplayOrder();
    // The place reached now is the last key of the next sort, so cards that are equal otherwise
    // keep their order.
    order.sortIndex = int32_t(i);
    if (order.isOrderReady() && !order.isCompleted() && !contains(m_lastSortReadyOrders, &order)) {
      m_lastSortReadyOrders.push_back(&order);
      newlyReady = m_customerItems[i].get();
    }
    // Each card goes in front of those placed before it, which turns the vector round: A, C, B is
    // shown as B, C, A. That is also why a later newlyReady replaces an earlier one.
    m_customerItems[i]->object().setSiblingIndex(0);
  }
  if (!newlyReady) return;
  // One sound and one haptic for a sort, however many orders became ready in it.
  if (auto* sounds = Injection::Get<SoundPlayer>()) sounds->PlayOrderReadySound();
  if (const auto* haptics = Injection::Get<HapticsController>())
    haptics->TriggerHaptic(HapticFeature::OrderReady);
  // The row moves by itself only if it stands still and no ready customer is in sight.
  if (!m_row->isMoving() && !seesReadyCustomer()) moveOnTo(newlyReady);
}

// The next tap may already be on its way to them.
bool MergerUIGoalsController::seesReadyCustomer() const {
  // The sort has just changed the sibling order; without a layout now, Sees would judge by the old
  // positions.
  needRect(object()).layOutNow();
  return std::ranges::any_of(m_customerItems, [this](const auto& item) {
    const GameplayOrder& order = *item->gameplayOrder();
    return order.isOrderReady() && !order.isCompleted() && m_row->Sees(*item);
  });
}

void MergerUIGoalsController::ScrollToTarget(AbstractMergerUIGoalsItem* item, float delay, float duration) {
  m_row->ScrollTo(item, delay, duration);
}

void MergerUIGoalsController::ScrollToValue(float value) { m_row->ScrollToValue(value, 0, 0.3f); }

void MergerUIGoalsController::ScrollToOrder(const GameplayOrder& order) {
  // The card may not exist yet; the order is remembered for 3 seconds, in which update tries again
  // after each populating or sort.
  m_sought = &order;
  m_soughtUntil = world().time.unscaledNow + 3;
  ScrollToTarget(GetCustomerForOrder(order), 0, 0.3f);
}

void MergerUIGoalsController::moveOnTo(AbstractMergerUIGoalsItem* item) {
  // Scrolls that the row starts by itself give way to ScrollToOrder: after a call at second 10, a
  // customer who gets ready at 12 moves nothing, one at 13 does.
  if (world().time.unscaledNow >= m_soughtUntil) ScrollToTarget(item, 0, 0.3f);
}

void MergerUIGoalsController::dragBegin(const Pointer& pointer) {
  if (m_goalItemsScrollRect) m_goalItemsScrollRect->dragBegin(pointer);
}
void MergerUIGoalsController::drag(const Pointer& pointer) {
  if (m_goalItemsScrollRect) m_goalItemsScrollRect->drag(pointer);
}
void MergerUIGoalsController::dragEnd(const Pointer& pointer) {
  if (m_goalItemsScrollRect) m_goalItemsScrollRect->dragEnd(pointer);
}

void MergerUIGoalsController::CheckForNewDeeplinks() {
  if (!m_deeplinkController) return;
  const auto place = [this](AbstractCoreDeeplinkItem& item) { item.Place(this); };
  if (m_deeplinkController->m_allowLiveOpDeeplinks) {
    // The loop below goes through running events only, and while hidden the row heard nothing of
    // those that ended.
    removeOldEvents();
    for (ILiveOpEvent* event : RunningEvents()) OnEventChange(*event);

    const auto* story = Injection::Get<EndOfContentManager>();
    const DeeplinkDefinition* next = CMS::liveOps()->m_settings->m_endOfContentDeeplink.value();
    if (next && EndOfContentManager::IsAtEndOfContent())
      m_deeplinkController->AddDeeplink(*story, *next, place);

    const CallACustomerManager* bell = Injection::Need<IBoardManager>().callACustomerManager();
    if (bell && bell->IsActive() && bell->deeplinkDefinition())
      m_deeplinkController->AddDeeplink(*bell, *bell->deeplinkDefinition(), place);
  }
  // Has a switch of its own, apart from the one for live events. The definition is both target and
  // content, as the target is the key by which a shortcut is found again.
  const TipJarDefinition* jar = TipJarManager::definition();
  const DeeplinkDefinition* full = jar ? jar->m_tipJarDeeplink.value() : nullptr;
  if (full && m_deeplinkController->m_allowTipJarDeeplink)
    m_deeplinkController->AddDeeplink(*full, *full, place);
  // Comes last, so that the shortcuts just added are activated with the others; DoHide is the
  // counterpart.
  m_deeplinkController->ActivateDeepLinkItems();
}

// Those that ended while the board was closed.
void MergerUIGoalsController::removeOldEvents() {
  for (const DeeplinkPlaceholder* shortcut : m_deeplinkController->GetAllDeeplinks()) {
    const auto* item = dynamic_cast<const ILiveOpDeeplink*>(shortcut->deeplinkItem());
    const ILiveOpEvent* event = item ? item->GetLiveOp() : nullptr;
    // Passes over shortcuts whose item knows of no event, and those whose event still runs.
    if (!event || event->IsRunningEventLogic()) continue;
    if (const Object* target = shortcut->target()) m_deeplinkController->RemoveDeeplink(*target);
  }
}

// Its shortcut goes in the middle of a player's work, who may have won with the last customer: the podium
// stands in town.
static void tellOfContestsEnd(const ILiveOpEvent& event) {
  const GameplayScreenController* screen = GameplayScreenController::Current();
  auto* celebrations = screen ? screen->object().findBelow<CelebrationController>() : nullptr;
  // Only events with a leaderboard are celebrated, and only where the current screen has a
  // controller for it.
  if (!celebrations || !event.TryGetFeatureProcessor<ILeaderboardLiveOpFeature>()) return;
  celebrations->ShowCelebration(CelebrationType::Default, Loc::GetTranslationById("celebrate-contest-over"));
  Audio::current().play("level-up");
}

void MergerUIGoalsController::OnEventChange(ILiveOpEvent& event) {
  if (!m_deeplinkController || !m_deeplinkController->m_allowLiveOpDeeplinks) return;
  // It may bring other customers, and other rewards.
  m_hasQueuedOrdersUpdate = m_hasQueuedOrderTargetRewardRefresh = true;
  // Shortcuts are keyed by Object. The cast to a reference throws std::bad_cast for an event that
  // isn't one.
  const auto& target = dynamic_cast<const Object&>(event);
  if (!event.IsRunningEventLogic()) {
    // Has to be asked before the shortcut is removed. As the shortcut then goes, a further report
    // of the same end finds none and stays quiet.
    if (m_deeplinkController->GetByTarget(target)) tellOfContestsEnd(event);
    return m_deeplinkController->RemoveDeeplink(target);
  }
  const auto* shortcut =
      GetSkinItemOrDefault<DeeplinkDefinition>(event.eventDefinition().m_skinDeeplink, nullptr);
  if (!shortcut) return;
  // The callback holds the event weakly: an item that is made after the event has gone gets its
  // place, but no event.
  m_deeplinkController->AddDeeplink(
      target, *shortcut, [this, event = Weak(&event)](AbstractCoreDeeplinkItem& item) {
        item.Place(this);
        auto* part = dynamic_cast<ILiveOpDeeplink*>(&item);
        if (part && event) part->SetLiveOp(*event);
      });
}

// The player sees a reward arrive where it belongs among the customers, unless he looks at others.
void MergerUIGoalsController::onOrderCompleted(const OrderCompletedEvent& event) {
  if (!m_deeplinkController || !m_row->isAtStart()) return;
  for (const Ref<RewardItem>& reward : event.order->GetPlayerRewardItems()) {
    // A star leads to the end-of-content shortcut, a reward with items in it to the queue of
    // waiting items; other rewards move nothing. Both scrolls are given a delay of 1.
    if (dynamic_cast<const RewardItemStar*>(reward.get())) {
      if (auto* next = m_deeplinkController->GetDeepLinkItem<EndOfContentDeeplinkItem>())
        ScrollToTarget(next, 1, 0.8f);
    } else if (reward && !GetItems(*reward).empty()) {
      if (auto* waiting = m_deeplinkController->GetDeepLinkItem<CoreDeeplinkRewardQueueItem>())
        ScrollToTarget(waiting, 1, 0.3f);
    }
  }
}

void MergerUIGoalsController::onOrderTimedOut(const OrderTimedOutEvent& event) {
  const auto* order = dynamic_cast<const TimedProceduralGameplayOrder*>(event.order);
  MergerUIGoalsCustomerItem* const customer = order ? GetCustomerForOrder(*order) : nullptr;
  // The move needs a card to act on, and an order that already counts as timed out gets no second
  // attempt.
  if (!customer || order->timedOut()) return;
  auto& contexts = Injection::Need<Contexts>();
  PlayerMoveEntity& move =
      contexts.playerMove().entityFactory().CreateAction<OrderTimedOutAttemptAction>(nullptr);
  auto& attempt = move.get<OrderTimedOutAttemptAction>();
  attempt.targetOrder = Ref<GameplayOrder>(customer->gameplayOrder());
  attempt.targetOrderController = customer;
  moveOnTo(customer);
}

void MergerUIGoalsController::AttemptQueuedItemPlacement() {
  CoreDeeplinkRewardQueueItem* waiting =
      m_deeplinkController ? m_deeplinkController->GetDeepLinkItem<CoreDeeplinkRewardQueueItem>() : nullptr;
  // The move names the shortcut as its controller, so without one there is nothing to attempt.
  if (!waiting) return;
  auto& contexts = Injection::Need<Contexts>();
  PlayerMoveEntity& move =
      contexts.playerMove().entityFactory().CreateAction<QueuedItemPlaceAttemptAction>(nullptr);
  move.get<QueuedItemPlaceAttemptAction>().queuedItemController = waiting;
}

// Nobody can take what is still on its way to its cell.
static bool isAllThere(const GameplayOrder& order) {
  const auto& solver = Injection::Need<CollectionSolver>();
  std::vector<GameEntity*> items;
  for (const Ref<EntityGameplayOrderItem>& wanted : order.GetOrderItems()) {
    // Wanted items that aren't marked as on the board don't hold the order up; if none is, the
    // order counts as all there.
    if (!wanted->isOnBoard || !wanted->gameEntityDefinition) continue;
    // The search also gets what was found so far, so that two wanted items of a kind needn't be
    // answered with the same one.
    items.push_back(solver.FindCandidateTarget(*wanted->gameEntityDefinition, items));
    if (!items.back()) return false;
  }
  return true;
}

// A quick finger is ahead of the last thing, which lands in a moment.
static void serve(MergerUIGoalsCustomerItem& customer, const Ref<GameplayOrder>& order, int patience) {
  // While the tap waited, the card may have been given another order, which the player didn't tap.
  // A null order skips this check and the wait.
  if (order && customer.gameplayOrder() != order.get()) return;
  // onCustomerInvoked starts with a patience of 10, which makes 10 waits of 0.05, or 0.5 in all.
  // After that the attempt is made even if something is still not there.
  if (order && patience > 0 && !isAllThere(*order)) {
    tweenWait(customer.world(), customer, 0.05f)->completed.add(customer, [&customer, order, patience] {
      serve(customer, order, patience - 1);
    });
    return;
  }
  auto& contexts = Injection::Need<Contexts>();
  PlayerMoveEntity& move =
      contexts.playerMove().entityFactory().CreateAction<CollectionAttemptAction>(nullptr);
  auto& attempt = move.get<CollectionAttemptAction>();
  attempt.targetOrder = order;
  attempt.targetOrderController = &customer;
}

bool MergerUIGoalsController::HasJustServed() const { return world().time.unscaledNow < m_servedUntil; }

void MergerUIGoalsController::onCustomerInvoked(AbstractMergerUIGoalsItem& item) {
  // Set for any invoked item, before it is known to be a customer and whether the order can be
  // served.
  m_servedUntil = world().time.unscaledNow + 1;
  auto* customer = dynamic_cast<MergerUIGoalsCustomerItem*>(&item);
  if (customer) serve(*customer, Ref<GameplayOrder>(customer->gameplayOrder()), 10);
}

}  // namespace mirrowen
