/*
 * Shows the character of the first pending narrative order and opens the intro popup on a tap. It
 * keeps no order of its own: visibility, picture and tap each ask the narrative order manager
 * anew, so an event about pending orders needs only to trigger another look.
 */
#include "board/hud/CoreDeeplinkStoryCustomerItem.h"

#include "board/managers/IBoardManager.h"
#include "board/orders/GameplayOrder.h"
#include "board/orders/NarrativeOrderManager.h"
#include "board/orders/OrderEvents.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "meta/story/StoryCustomerPopups.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

COMPONENT_TYPE(CoreDeeplinkStoryCustomerItem, AbstractCoreDeeplinkItem, (m_characterPlaceholder))

const PredefinedNarrativeGameplayOrder* CoreDeeplinkStoryCustomerItem::pendingOrder() {
  const auto& board = Injection::Need<IBoardManager>();
  const NarrativeOrderManager* story = board.orders() ? board.orders()->narrativeOrderManager() : nullptr;
  if (!story) return nullptr;
  for (const Ref<GameplayOrder>& order : story->GetCurrentPendingOrders()) {
    // Pending orders of another type are passed over, and the list's order decides between several
    // that fit.
    if (auto* pending = dynamic_cast<const PredefinedNarrativeGameplayOrder*>(order.get())) return pending;
  }
  return nullptr;
}

const StoryCustomerOrderDefinition* CoreDeeplinkStoryCustomerItem::definition() {
  const PredefinedNarrativeGameplayOrder* pending = pendingOrder();
  // Null for nobody, and also for an order whose definition is of another type; picture and tap
  // then do nothing.
  return pending ? dynamic_cast<const StoryCustomerOrderDefinition*>(pending->definition.get()) : nullptr;
}

void CoreDeeplinkStoryCustomerItem::ActivateListeners() {
  DeactivateListeners();
  hearMeta<PendingOrdersChangedEvent>(m_changes, [this](const auto&) {
    // One customer may follow another while the shortcut stays visible, so the picture is renewed
    // here and not only in DoShow().
    showCustomer();
    CheckVisibility();
  });
}

bool CoreDeeplinkStoryCustomerItem::ShouldBeShown() const { return pendingOrder() != nullptr; }

void CoreDeeplinkStoryCustomerItem::DoShow() {
  AbstractCoreDeeplinkItem::DoShow();
  showCustomer();
}

void CoreDeeplinkStoryCustomerItem::showCustomer() {
  const StoryCustomerOrderDefinition* waiting = definition();
  if (waiting && m_characterPlaceholder) m_characterPlaceholder->Show(assetGuid(waiting->m_entryPoint));
}

void CoreDeeplinkStoryCustomerItem::OnDeeplinkButtonClicked() {
  if (const StoryCustomerOrderDefinition* waiting = definition())
    StoryCustomerIntroPopup::ShowPopup(*waiting);
}

}  // namespace mirrowen
