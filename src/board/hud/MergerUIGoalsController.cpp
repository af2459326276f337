#include "board/hud/MergerUIGoalsController.h"

#include <algorithm>
#include <tuple>

#include "board/entities/Contexts.h"
#include "board/entities/MoveActions.h"
#include "board/hud/CallACustomerDeeplink.h"
#include "board/hud/CoreDeeplinkController.h"
#include "board/hud/CoreDeeplinkRewardQueueItem.h"
#include "board/managers/CallACustomerManager.h"
#include "board/managers/IBoardManager.h"
#include "board/moves/PlayerMoveFactory.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/NarrativeOrderManager.h"
#include "board/orders/OrderEvents.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/orders/CallACustomerSettings.h"
#include "content/data/orders/PlayerLevels.h"
#include "content/data/rewards/RewardItems.h"
#include "engine/Tween.h"
#include "engine/TypeName.h"
#include "engine/canvas/ScrollView.h"
#include "engine/canvas/Stage.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "ui/sound/HapticsController.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {

COMPONENT_TYPE(MergerUIGoalsController,
               AnimatedLayerElement,
               (m_customerGoalTemplate,
                m_timedCustomerGoalTemplate,
                m_goalItemsScrollRect,
                m_customerItemsContainer,
                m_customerAlertContainer,
                m_deeplinkController))

CoreDeeplinkController* MergerUIGoalsController::deeplinkController() const {
  return m_deeplinkController.get();
}

AbstractOrdersManager* MergerUIGoalsController::orders() const {
  const auto* board = Injection::Get<IBoardManager>();
  return board ? board->orders() : nullptr;
}

MergerUIGoalsCustomerItem* MergerUIGoalsController::GetFirstReadyCustomer() const {
  return findCustomer([](const GameplayOrder& order) { return order.isOrderReady(); });
}

MergerUIGoalsCustomerItem* MergerUIGoalsController::GetCallACustomer() const {
  return findCustomer([](const GameplayOrder& order) {
    return dynamic_cast<const CallACustomerOrderSlot*>(order.orderSlot.get()) != nullptr;
  });
}

MergerUIGoalsCustomerItem* MergerUIGoalsController::GetCustomerForOrder(const GameplayOrder& order) const {
  const auto found = m_itemsByOrder.find(const_cast<GameplayOrder*>(&order));
  return found == m_itemsByOrder.end() ? nullptr : found->second;
}

MergerUIGoalsCustomerItem* MergerUIGoalsController::GetCustomerForOrder(
    const CoreCustomerDefinition& customer) const {
  return findCustomer(
      [&](const GameplayOrder& order) { return order.customerDefinition.get() == &customer; });
}

AbstractMergerUIGoalsItem* MergerUIGoalsController::GetGoalItemForObject(const Object* reference) const {
  if (!reference) return nullptr;
  if (const auto* order = dynamic_cast<const GameplayOrder*>(reference)) return GetCustomerForOrder(*order);
  if (const auto* customer = dynamic_cast<const CoreCustomerDefinition*>(reference)) {
    return GetCustomerForOrder(*customer);
  }
  if (dynamic_cast<const CallACustomerSettings*>(reference)) {
    return m_deeplinkController ? m_deeplinkController->GetDeepLinkItem<CallACustomerDeeplink>() : nullptr;
  }
  Log::Error("Unsupported goal reference item type. " + typeName(typeid(*reference)));
  return nullptr;
}

void MergerUIGoalsController::DoShow() {
  CheckForCustomerAlert();
  for (const Weak<MergerUIGoalsCustomerItem>& item : std::vector(m_customerItems)) {
    if (item) item->Show();
  }
  PopulateItemsWithGoals();
  m_hasQueuedSort = true;
  CheckForNewDeeplinks();
  listen();
  AnimatedLayerElement::DoShow();
}

void MergerUIGoalsController::DoHide() {
  AnimatedLayerElement::DoHide();
  if (m_deeplinkController) m_deeplinkController->DeactivateDeepLinkItems();
  for (const Weak<MergerUIGoalsCustomerItem>& item : std::vector(m_customerItems)) {
    if (item) item->Hide();
  }
  stopListening();
}

void MergerUIGoalsController::onDestroyed() {
  stopListening();
  AnimatedLayerElement::onDestroyed();
}

void MergerUIGoalsController::listen() {
  stopListening();
  auto* bus = Injection::Get<EventDispatcher>(InjectionContext::Meta);
  if (!bus) return;
  bus->Add<ActiveOrdersChangedEvent>(*this, [this](const auto&) { SetQueuedOrdersUpdate(); });
  bus->Add<OrderCompletedEvent>(*this, [this](const OrderCompletedEvent& event) { onOrderCompleted(event); });
  bus->Add<OrderTimedOutEvent>(*this, [this](const OrderTimedOutEvent& event) { onOrderTimedOut(event); });
}

void MergerUIGoalsController::stopListening() {
  auto* bus = Injection::Get<EventDispatcher>(InjectionContext::Meta);
  if (!bus) return;
  bus->Remove<ActiveOrdersChangedEvent>(*this);
  bus->Remove<OrderCompletedEvent>(*this);
  bus->Remove<OrderTimedOutEvent>(*this);
}

void MergerUIGoalsController::update() {
  if (m_hasQueuedOrdersUpdate) {
    CheckForCustomerAlert();
    PopulateItemsWithGoals();
  }
  if (std::exchange(m_hasQueuedOrderTargetRewardRefresh, false)) {
    for (const Weak<MergerUIGoalsCustomerItem>& item : std::vector(m_customerItems)) {
      if (item) item->UpdateTargetsAndRewards();
    }
  }
  if (m_hasQueuedSort) SortCustomers();
}

void MergerUIGoalsController::CheckForCustomerAlert() {
  AbstractOrdersManager* const manager = orders();
  if (!m_customerAlertContainer || !manager) return;
  const bool canCome = manager->GetNextPredefinedOrder() || manager->HasRetainedOrders() ||
                       !manager->GetCurrentActiveOrders().empty() ||
                       manager->GetCurrentProceduralOrdersMode() != PlayerLevelProceduralOrderMode::Disabled;
  m_customerAlertContainer->setActive(!canCome);
}

void MergerUIGoalsController::PopulateItemsWithGoals() {
  m_hasQueuedOrdersUpdate = false;
  AbstractOrdersManager* const manager = orders();
  if (!manager) return;
  std::vector<Weak<MergerUIGoalsCustomerItem>> before = std::exchange(m_customerItems, {});
  for (const Ref<GameplayOrder>& order : manager->GetCurrentActiveOrders()) {
    if (MergerUIGoalsCustomerItem* known = GetCustomerForOrder(*order)) {
      std::erase(before, known);
      m_customerItems.push_back(known);
    } else if (order->retainCount() < 1) {
      if (MergerUIGoalsCustomerItem* made = makeCustomer(order)) m_customerItems.push_back(made);
    }
  }
  // Whose order is still being served stays until it is seen to the end.
  for (auto item = before.rbegin(); item != before.rend(); ++item) {
    if (!*item) continue;
    if ((*item)->retainCount() > 0) {
      m_customerItems.push_back(*item);
      continue;
    }
    (*item)->onInstanceAttached.remove(*this);
    (*item)->onInvoke.remove(*this);
    (*item)->onUpdate.remove(*this);
    (*item)->ReturnToPool();
  }
  m_itemsByOrder.clear();
  for (const Weak<MergerUIGoalsCustomerItem>& item : m_customerItems) {
    m_itemsByOrder[item->gameplayOrder()] = item.get();
  }
}

MergerUIGoalsCustomerItem* MergerUIGoalsController::makeCustomer(const Ref<GameplayOrder>& order) {
  auto* pool = Injection::Get<AddressableManagedPool>();
  const CoreCustomerDefinition* customer = order->customerDefinition.get();
  if (!pool || !m_customerItemsContainer || !customer || !customer->m_customerTemplate) return nullptr;
  const bool isTimed = dynamic_cast<const TimedProceduralGameplayOrder*>(order.get()) != nullptr;
  const auto& card =
      isTimed && m_timedCustomerGoalTemplate ? m_timedCustomerGoalTemplate : m_customerGoalTemplate;
  auto* item = pool->GetPlaceholder(assetGuid(customer->m_customerTemplate), card, *m_customerItemsContainer);
  if (!item) return nullptr;
  item->Place(this);
  item->SetCustomerOrder(order);
  item->Show();
  item->onInstanceAttached.add(*this, [this](auto&) { m_hasQueuedOrderTargetRewardRefresh = true; });
  item->onInvoke.add(*this, [this](AbstractMergerUIGoalsItem& invoked) { onCustomerInvoked(invoked); });
  item->onUpdate.add(*this, [this](auto&) { m_hasQueuedOrdersUpdate = m_hasQueuedSort = true; });
  return item;
}

void MergerUIGoalsController::SortCustomers() {
  m_hasQueuedSort = false;
  std::erase_if(m_lastSortReadyOrders, [](const Weak<GameplayOrder>& order) {
    return !order || order->isCompleted() || !order->isOrderReady();
  });
  std::erase_if(m_customerItems, [](const auto& item) { return !item || !item->gameplayOrder(); });
  const auto rank = [](const Weak<MergerUIGoalsCustomerItem>& item) {
    const GameplayOrder& order = *item->gameplayOrder();
    const auto* timed = dynamic_cast<const TimedProceduralGameplayOrder*>(&order);
    return std::tuple(timed && timed->orderNewlyCreated,
                      order.isOrderReady(),
                      order.GetNumberOfItemsReady(),
                      order.sortIndex);
  };
  std::stable_sort(m_customerItems.begin(), m_customerItems.end(), [&](const auto& a, const auto& b) {
    return rank(a) < rank(b);
  });

  bool isOneNewlyReady = false;
  for (size_t i = 0; i < m_customerItems.size(); ++i) {
    GameplayOrder& order = *m_customerItems[i]->gameplayOrder();
    order.sortIndex = int32_t(i);
    if (order.isOrderReady() && !order.isCompleted() &&
        std::find(m_lastSortReadyOrders.begin(), m_lastSortReadyOrders.end(), &order) ==
            m_lastSortReadyOrders.end()) {
      m_lastSortReadyOrders.push_back(&order);
      isOneNewlyReady = true;
    }
    m_customerItems[i]->object().setSiblingIndex(0);
  }
  if (!isOneNewlyReady) return;
  if (auto* sounds = Injection::Get<SoundPlayer>()) sounds->PlayOrderReadySound();
  if (const auto* haptics = Injection::Get<HapticsController>())
    haptics->TriggerHaptic(HapticFeature::OrderReady);
  if (!m_tween || !m_tween->running()) ScrollToTarget(GetFirstReadyCustomer(), 0, 0.3f);
}

void MergerUIGoalsController::ScrollToTarget(AbstractMergerUIGoalsItem* item, float delay, float duration) {
  float value = 0;
  if (item && m_goalItemsScrollRect && m_goalItemsScrollRect->m_content) {
    RectTransform& content = *m_goalItemsScrollRect->m_content;
    content.layOutNow();
    const float visible = m_goalItemsScrollRect->viewport().size().x, hidden = content.size().x - visible;
    const Vector3 place = item->object().worldPosition();
    const float x = content.toLocal({place.x, place.y}).x - content.rect().x;
    if (hidden > 0) value = std::clamp((x - visible * 0.5f) / hidden, 0.f, 1.f);
  }
  scrollTo(value, delay, duration);
}

void MergerUIGoalsController::scrollTo(float value, float delay, float duration) {
  if (m_tween) m_tween->kill();
  ScrollView* const view = m_goalItemsScrollRect.get();
  if (!view || !view->enabled()) return;
  m_tween = tweenValue(world(), *view, view->normalizedPosition().x, value, duration, [view](float x) {
    view->setNormalizedPosition({x, view->normalizedPosition().y});
  });
  m_tween->ease(Ease::InOutSine).delay(delay);
}

void MergerUIGoalsController::CheckForNewDeeplinks() {
  if (!m_deeplinkController) return;
  const auto* board = Injection::Get<IBoardManager>();
  const CallACustomerManager* bell = board ? board->callACustomerManager() : nullptr;
  if (bell && bell->IsActive() && bell->deeplinkDefinition() &&
      m_deeplinkController->m_allowLiveOpDeeplinks) {
    m_deeplinkController->AddDeeplink(
        *bell, *bell->deeplinkDefinition(), [this](AbstractCoreDeeplinkItem& item) { item.Place(this); });
  }
  m_deeplinkController->ActivateDeepLinkItems();
}

CoreDeeplinkRewardQueueItem* MergerUIGoalsController::waitingItems() const {
  return m_deeplinkController ? m_deeplinkController->GetDeepLinkItem<CoreDeeplinkRewardQueueItem>()
                              : nullptr;
}

// An item that the customer paid with flies to those that wait: the player sees it arrive.
void MergerUIGoalsController::onOrderCompleted(const OrderCompletedEvent& event) {
  CoreDeeplinkRewardQueueItem* waiting = waitingItems();
  const Rewards rewards = event.order->GetPlayerRewardItems();
  const bool hasItem = std::ranges::any_of(rewards, [](const Ref<RewardItem>& reward) {
    return dynamic_cast<const RewardItemGameEntity*>(reward.get()) != nullptr;
  });
  if (waiting && hasItem) ScrollToTarget(waiting, 1, 0.3f);
}

void MergerUIGoalsController::onOrderTimedOut(const OrderTimedOutEvent& event) {
  const auto* order = dynamic_cast<const TimedProceduralGameplayOrder*>(event.order);
  MergerUIGoalsCustomerItem* const customer = order ? GetCustomerForOrder(*order) : nullptr;
  auto* contexts = Injection::Get<Contexts>();
  if (!customer || order->timedOut() || !contexts) return;
  PlayerMoveEntity& move =
      contexts->playerMove().entityFactory().CreateAction<OrderTimedOutAttemptAction>(nullptr);
  auto& attempt = move.get<OrderTimedOutAttemptAction>();
  attempt.targetOrder = Ref<GameplayOrder>(customer->gameplayOrder());
  attempt.targetOrderController = customer;
  ScrollToTarget(customer, 0, 0.3f);
}

void MergerUIGoalsController::AttemptQueuedItemPlacement() {
  CoreDeeplinkRewardQueueItem* waiting = waitingItems();
  auto* contexts = Injection::Get<Contexts>();
  if (!waiting || !contexts) return;
  PlayerMoveEntity& move =
      contexts->playerMove().entityFactory().CreateAction<QueuedItemPlaceAttemptAction>(nullptr);
  move.get<QueuedItemPlaceAttemptAction>().queuedItemController = waiting;
}

void MergerUIGoalsController::onCustomerInvoked(AbstractMergerUIGoalsItem& item) {
  auto* customer = dynamic_cast<MergerUIGoalsCustomerItem*>(&item);
  auto* contexts = Injection::Get<Contexts>();
  if (!customer || !contexts) return;
  PlayerMoveEntity& move =
      contexts->playerMove().entityFactory().CreateAction<CollectionAttemptAction>(nullptr);
  auto& attempt = move.get<CollectionAttemptAction>();
  attempt.targetOrder = Ref<GameplayOrder>(customer->gameplayOrder());
  attempt.targetOrderController = customer;
}

}  // namespace mirrowen
