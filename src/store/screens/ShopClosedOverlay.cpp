/*
 * Lies over a popup about products while the platform's store isn't available, and ends in one of
 * two ways. leave() forgets the covered element before closing, so that element stays as it is;
 * when the player closes the overlay, DoHide still knows the element and closes it too.
 */
#include "store/screens/ShopClosedOverlay.h"

#include "content/data/settings/PlayerSupport.h"
#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "store/bank/BankController.h"
#include "store/bank/IAPService.h"
#include "store/screens/MainBankPopup.h"
#include "ui/framework/UIPurchaseContext.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/WebPages.h"

namespace mirrowen {

SCREEN_TYPE(ShopClosedOverlay, AbstractContextOverlay, (), (OnLearnMoreClicked))

static IIAPService* platformStore() { return Injection::Get<IIAPService>(); }

// Where no platform store is registered, nothing counts as closed.
static bool isClosed() { return platformStore() && !Injection::Need<BankController>().IsStoreAvailable(); }

bool ShopClosedOverlay::IsNeededFor(const PopupBase& popup) const {
  const bool isAboutProducts =
      popup.GetContext<UIPurchaseContext>() || dynamic_cast<const MainBankPopup*>(&popup);
  return isAboutProducts && isClosed();
}

void ShopClosedOverlay::ShowForUIContextElement(BaseLayerElement& element) {
  // Drops the listeners on an element covered earlier, whose hiding would otherwise close the
  // overlay over the new one.
  uncover();
  m_overlaidElement = &element;
  element.onHide.add(*this, [this](IUiShowHide&) { leave(); });
  platformStore()->onInitialized.add(*this, [this] { leave(); });
}

// Popups may have to wait. Meanwhile the store can have opened, or the player have gone.
void ShopClosedOverlay::DoCompleteShow() {
  PopupBase::DoCompleteShow();
  if (!m_overlaidElement || !m_overlaidElement->isShown() || !isClosed()) leave();
}

void ShopClosedOverlay::leave() {
  uncover();
  Close();
}

void ShopClosedOverlay::uncover() {
  stopListening();
  m_overlaidElement.reset();
}

void ShopClosedOverlay::DoHide() {
  PopupBase::DoHide();
  if (!isToClose()) return;  // only a page above it, such as the one that tells more
  // Copied because uncover() resets the member. Listening has to stop before the element closes,
  // or its onHide would call leave() from within this DoHide.
  const Weak<BaseLayerElement> covered = m_overlaidElement;
  uncover();
  if (covered) covered->Close();
}

void ShopClosedOverlay::OnLearnMoreClicked() {
  const auto& support = Injection::Need<PlayerSupportConfig>();
  if (!support.m_playerSupportUrls) return;
  WebPages::open(Loc::LocalizePlayerSupportLink(support.m_playerSupportUrls->m_storeClosedAndroid), "store");
}

}  // namespace mirrowen
