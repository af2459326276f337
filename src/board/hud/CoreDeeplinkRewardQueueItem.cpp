/*
 * Keeps one shortcut in step with the item queue of its board. The queue is looked up through the
 * gameplay screen each time, so until a screen is set there is nothing to show. Queue events mark
 * news and order events only try again, because news that makes the count grow is held back while
 * an order is being served. A tap is passed on to the goals controller, which attempts the
 * placement.
 */
#include "board/hud/CoreDeeplinkRewardQueueItem.h"

#include <algorithm>

#include "board/GameplayItemQueueItem.h"
#include "board/hud/CoreDeeplinkController.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/OrderEvents.h"
#include "board/screen/GameplayScreenController.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/tutorials/TutorialTriggers.h"

namespace mirrowen {

COMPONENT_TYPE(CoreDeeplinkRewardQueueItem,
               AbstractCoreDeeplinkItem,
               (m_rewardImageDisplay, m_itemCounter, m_animator))

CoreDeeplinkRewardQueueItem* CoreDeeplinkRewardQueueItem::OfOpenBoard() {
  const MergerUIGoalsController* customers = TutorialTriggers::Customers();
  CoreDeeplinkController* shortcuts = customers ? customers->deeplinkController() : nullptr;
  return shortcuts ? shortcuts->GetDeepLinkItem<CoreDeeplinkRewardQueueItem>() : nullptr;
}

void CoreDeeplinkRewardQueueItem::SetGameplayScreenController(GameplayScreenController& screen) {
  m_controller = &screen;
}

GameplayScreenController* CoreDeeplinkRewardQueueItem::GetGameplayScreenController() const {
  return m_controller.get();
}

const ItemQueueManager* CoreDeeplinkRewardQueueItem::queue() const {
  const IBoardManager* board = m_controller ? m_controller->boardManager() : nullptr;
  return board ? board->itemQueue() : nullptr;
}

void CoreDeeplinkRewardQueueItem::ActivateListeners() {
  DeactivateListeners();
  hearMeta<ItemQueueChangedEvent>(m_changes, [this](const auto&) {
    // Set before the attempt: if catchUp() holds the news back, the flag stays and a later order
    // event finds it.
    m_hasNews = true;
    catchUp();
  });
  hearMeta<OrderUpdatedEvent>(m_changes, [this](const auto&) { catchUp(); });
}

static bool isBeingServed(AbstractOrdersManager& orders) {
  return orders.HasRetainedOrders() ||
         std::ranges::any_of(orders.GetCurrentActiveOrders(),
                             [](const Ref<GameplayOrder>& order) { return order->retainCount() > 0; });
}

// What a customer gives is seen once they have got what they wanted.
void CoreDeeplinkRewardQueueItem::catchUp() {
  if (!m_hasNews || !queue()) return;
  // The controller and its board are there, since queue() is null without either.
  AbstractOrdersManager* const orders = m_controller->boardManager()->orders();
  const size_t count = queue()->GetPlaceableItems().size();
  // With 2 shown and 3 queued during a serving, this leaves 2 and keeps the news. A fall from 3 to
  // 2 goes through at once.
  if (count > m_shownCount && orders && isBeingServed(*orders)) return;
  m_hasNews = false;
  showNextItem();
  CheckVisibility();
}

bool CoreDeeplinkRewardQueueItem::ShouldBeShown() const { return queue() && queue()->GetNextItem(); }

void CoreDeeplinkRewardQueueItem::DoShow() {
  AbstractCoreDeeplinkItem::DoShow();
  showNextItem();
}

void CoreDeeplinkRewardQueueItem::showNextItem() {
  // Stored even when it is 0, so that after an empty queue the next item counts as a gain again.
  m_shownCount = queue() ? queue()->GetPlaceableItems().size() : 0;
  if (m_shownCount == 0) return;
  if (m_itemCounter) m_itemCounter->m_text = std::to_string(m_shownCount);
  if (!m_rewardImageDisplay) return;
  m_rewardImageDisplay->Clear();
  m_rewardImageDisplay->SetQueueItem(*queue()->GetNextItem());
}

void CoreDeeplinkRewardQueueItem::OnDeeplinkButtonClicked() {
  if (m_animator) m_animator->setTrigger("NewItem");
  if (m_controller && m_controller->goalsController())
    m_controller->goalsController()->AttemptQueuedItemPlacement();
}

}  // namespace mirrowen
