#include "store/screens/ShopClosedOverlay.h"

#include "content/data/settings/PlayerSupport.h"
#include "engine/ComponentType.h"
#include "engine/Hash.h"
#include "engine/Links.h"
#include "foundation/Injection.h"
#include "store/bank/IAPService.h"
#include "store/screens/MainBankPopup.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/framework/PopupUILayer.h"
#include "ui/framework/UILayerDefinition.h"
#include "ui/framework/UIPurchaseContext.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

COMPONENT_TYPE(ShopClosedOverlay, PopupBase, (), (OnLearnMoreClicked))

static IIAPService* platformStore() { return Injection::Get<IIAPService>(); }

void ShopClosedOverlay::ShowForUIContextElement(BaseLayerElement& element) {
  uncover();
  m_overlaidElement = &element;
  element.onHide.add(*this, [this](IUiShowHide&) { leave(); });
  platformStore()->onInitialized.add(*this, [this] { leave(); });
}

// Popups may have to wait. Meanwhile the store can have opened, or the player have gone.
void ShopClosedOverlay::DoCompleteShow() {
  PopupBase::DoCompleteShow();
  if (!m_overlaidElement || !m_overlaidElement->isShown() || platformStore()->IsInitialized()) leave();
}

void ShopClosedOverlay::leave() {
  uncover();
  Close();
}

void ShopClosedOverlay::uncover() {
  if (m_overlaidElement) m_overlaidElement->onHide.remove(*this);
  m_overlaidElement.reset();
  platformStore()->onInitialized.remove(*this);
}

void ShopClosedOverlay::DoHide() {
  PopupBase::DoHide();
  const Weak<BaseLayerElement> covered = m_overlaidElement;
  uncover();
  if (covered) covered->Close();
}

void ShopClosedOverlay::OnLearnMoreClicked() {
  const auto& support = Injection::Need<PlayerSupportConfig>();
  if (!support.m_playerSupportUrls) return;
  Links::open(Loc::LocalizePlayerSupportLink(support.m_playerSupportUrls->m_storeClosedAndroid));
}

void ContextOverlaysTask::SecondaryConstruct() {
  Injection::Need<OstrelUIController>().onPopupElementAdded.add(
      *this, [this](PopupUILayer&, PopupBase& popup) {
        popup.onShown.remove(*this);
        popup.onShown.add(*this, [this, shown = Weak(&popup)](IUiShowHide&) {
          if (shown) look(*shown);
        });
      });
}

void ContextOverlaysTask::Exit() { Injection::Need<OstrelUIController>().onPopupElementAdded.remove(*this); }

void ContextOverlaysTask::look(PopupBase& popup) {
  const IIAPService* store = platformStore();
  const bool isAboutProducts =
      popup.GetContext<UIPurchaseContext>() || dynamic_cast<const MainBankPopup*>(&popup);
  if (!store || store->IsInitialized() || !isAboutProducts) return;
  const auto parameters = make<PopupInstanceParameters<ShopClosedOverlay>>();
  parameters->LayerDefinition = &DefaultLayers::SystemPopups;
  parameters->SetupFunction = [covered = Weak(&popup)](ShopClosedOverlay& overlay) {
    if (covered) overlay.ShowForUIContextElement(*covered);
  };
  Injection::Need<MoravelUIPopupController>().ShowPopup<ShopClosedOverlay>(
      guidOfPath("templates/store/ShopClosedOverlay"), parameters);
}

}  // namespace mirrowen
