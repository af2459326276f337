/*
 * Supports the two ways of showing a popup: it reports to the loading screen's monitor when one
 * opens and closes, and finds the controller and the asset to show it with.
 */
#include "ui/popups/BootstrapPopupBase.h"

#include "content/CMSService.h"
#include "content/data/settings/SettingsDatabase.h"
#include "engine/ComponentType.h"
#include "ui/framework/LoadingScreenMonitor.h"
#include "ui/framework/MoravelLoadingScreenController.h"

namespace mirrowen {

SCREEN_TYPE(BootstrapPopupBase, PopupBase, ())

void BootstrapPopupBase::drawUntilClosed(PopupBase& popup) {
  auto* monitor = Injection::Get<LoadingScreenMonitor>();
  if (!monitor) return;
  monitor->PopupShown();
  // Matches the PopupShown above, so that the monitor hears of both ends.
  popup.onClosed.add(*monitor, [monitor](BaseLayerElement&) { monitor->PopupClosed(); });
}

MoravelUIPopupController* BootstrapPopupBase::loadingScreensPopups() {
  return Injection::Need<MoravelLoadingScreenController>().popupController();
}

// Empty while the meta game is being built anew.
Guid BootstrapPopupBase::contentsPopup(Ref<VeskAssetReferenceWrapper> BootstrapAssetsDefinition::*source) {
  // Either of the two can be null. The empty Guid then makes show return null instead of a popup.
  const SettingsDatabase* settings = CMS::settings();
  const BootstrapAssetsDefinition* assets = settings ? settings->m_bootstrapAssets.value() : nullptr;
  return assets ? assetGuid(assets->*source) : Guid();
}

}  // namespace mirrowen
