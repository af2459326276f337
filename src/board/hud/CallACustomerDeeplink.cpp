/*
 * Keeps the bell in step with the orders: each change of the active orders asks the manager again
 * whether the bell should stand there. A tap opens the manager's popup.
 */
#include "board/hud/CallACustomerDeeplink.h"

#include "board/managers/CallACustomerManager.h"
#include "board/managers/IBoardManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/OrderEvents.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"

namespace mirrowen {

COMPONENT_TYPE(CallACustomerDeeplink, AbstractCoreDeeplinkItem, (m_bell))

CallACustomerManager* CallACustomerDeeplink::manager() {
  return Injection::Need<IBoardManager>().callACustomerManager();
}

void CallACustomerDeeplink::ActivateListeners() {
  // Drops earlier listeners first, so activating twice is harmless.
  DeactivateListeners();
  hearMeta<ActiveOrdersChangedEvent>(m_changes, [this](const auto&) { CheckVisibility(); });
}

bool CallACustomerDeeplink::ShouldBeShown() const {
  // While locked, the bell stays whatever the manager says.
  return m_retain || (manager() && manager()->ShouldShowDeeplink());
}

void CallACustomerDeeplink::Unlock() {
  m_retain = false;
  CheckVisibility();
}

void CallACustomerDeeplink::DoShow() {
  AbstractCoreDeeplinkItem::DoShow();
  const auto& board = Injection::Need<IBoardManager>();
  // One active order or none plays "bell_idle2", two or more play "bell_idle1".
  const bool isBusy = board.orders() && board.orders()->GetCurrentActiveOrders().size() > 1;
  if (m_bell) m_bell->play(isBusy ? "bell_idle1" : "bell_idle2");
}

void CallACustomerDeeplink::OnDeeplinkButtonClicked() {
  if (manager()) manager()->ShowCallACustomerPopup();
}

}  // namespace mirrowen
