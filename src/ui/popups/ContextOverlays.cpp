/*
 * Has the overlays that content defines loaded ahead of time and listens for popups being added to
 * the UI. When such a popup is shown, look() asks the overlays in the order of content whether one
 * is needed, and the first that says yes is shown over it. SecondaryConstruct() fills the list
 * that look() goes through, and Exit() unloads what is in it.
 */
#include "ui/popups/ContextOverlays.h"

#include "content/CMSService.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/ViewEntityDefinitions.h"
#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/framework/PopupUILayer.h"
#include "ui/framework/UILayerDefinition.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

COMPONENT_TYPE(AbstractContextOverlay, PopupBase, ())

static Ref<PopupInstanceParameters<AbstractContextOverlay>> keptAbovePopups() {
  const auto parameters = make<PopupInstanceParameters<AbstractContextOverlay>>();
  parameters->LayerDefinition = &DefaultLayers::SystemPopups;
  parameters->UnloadRule = AutoUnloadRule::DontAutoUnload;
  return parameters;
}

void ContextOverlaysTask::SecondaryConstruct() {
  for (const AbstractUIContextOverlayDefinition& known : *CMS::gameplay()->m_contextOverlayDefinitions) {
    m_overlays.push_back(Injection::Need<MoravelUIPopupController>().Prewarm<AbstractContextOverlay>(
        assetGuid(known.m_overlay), keptAbovePopups()));
  }
  Injection::Need<OstrelUIController>().onPopupElementAdded.add(
      *this, [this](PopupUILayer&, PopupBase& popup) {
        popup.onShown.set(*this, [this, shown = Weak(&popup)](IUiShowHide&) {
          if (shown) look(*shown);
        });
      });
}

void ContextOverlaysTask::Exit() {
  // The list is emptied before the first Unload(), so a look() that comes in between finds no
  // overlay to show.
  for (const Ref<PopupInstance>& overlay : std::exchange(m_overlays, {})) overlay->Unload();
}

void ContextOverlaysTask::look(PopupBase& popup) const {
  for (const Ref<PopupInstance>& known : m_overlays) {
    // An overlay without an instance gives null here, as while it is still loading, and is passed
    // over.
    auto* overlay = dynamic_cast<AbstractContextOverlay*>(known->instance());
    if (!overlay || !overlay->IsNeededFor(popup)) continue;
    // New parameters for each showing, as their setup is bound to this one popup. The weak
    // reference makes it do nothing if the popup is gone by the time a held back overlay is set
    // up.
    const auto parameters = keptAbovePopups();
    parameters->SetupFunction = [covered = Weak(&popup)](AbstractContextOverlay& shown) {
      if (covered) shown.ShowForUIContextElement(*covered);
    };
    Injection::Need<MoravelUIPopupController>().ShowPopup(*overlay, parameters);
    return;
  }
}

}  // namespace mirrowen
