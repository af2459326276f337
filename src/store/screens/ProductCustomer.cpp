/*
 * Puts the card of the customer with the open timed order beside a product's display.
 * ProductDisplay calls OnUpdateDisplay at each of its updates; the first call that finds such an
 * order takes a card from the pool, and later ones leave it alone.
 */
#include "store/screens/ProductCustomer.h"

#include "board/hud/MergerUIGoalsCustomerItem.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/GameplayOrderSlot.h"
#include "content/data/gameplay/BoardScenery.h"
#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "foundation/ManagedPool.h"
#include "foundation/MetaBus.h"

namespace mirrowen {

COMPONENT_TYPE(TimedCustomerProductDisplayFeature, Component, (m_customerGoalsItem, m_customerContainer))

void TimedCustomerProductDisplayFeature::OnUpdateDisplay() {
  const auto* board = Injection::Get<IDefaultBoardManager>();
  const AbstractOrdersManager* orders = board ? board->orders() : nullptr;
  const ITimedOrderManager* timed = orders ? orders->timedOrderManager() : nullptr;
  const GameplayOrderSlot* slot = timed ? timed->timedSlot() : nullptr;
  // While there is no open order nothing is set up, so a later update can still bring the card.
  if (m_card || !slot || !slot->hasOpenOrder() || !m_customerContainer) return;
  const Ref order(slot->order());
  m_card = Injection::Need<AddressableManagedPool>().GetPlaceholder(
      assetGuid(order->customerDefinition->m_customerTemplate), m_customerGoalsItem, *m_customerContainer);
  if (!m_card) return;
  m_card->Place(nullptr);
  m_card->SetCustomerOrderForPopupVisuals(order);
  m_card->Show();
  // The handler holds the order itself, so the card keeps showing this one even if the slot moves
  // on.
  hearMeta<ItemQueueChangedEvent>(*this, [this, order](const auto&) {
    if (m_card) m_card->SetCustomerOrderForPopupVisuals(order);
  });
}

void TimedCustomerProductDisplayFeature::onDestroyed() {
  // The card is borrowed from the pool and goes back there.
  if (m_card) m_card->ReturnToPool();
}

}  // namespace mirrowen
