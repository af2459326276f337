/*
 * Shows a popup on the loading screen before the device asks for tracking permission, and reports
 * the resulting status to a callback. OnAllow goes through the device's question first, while
 * OnMaybeLater reports the present status at once. Both finish in end.
 */
#include "meta/popups/AttPrePromptPopup.h"

#include "content/CMSService.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/UISettings.h"
#include "engine/ComponentType.h"
#include "engine/assets/Assets.h"
#include "services/FocusManager.h"
#include "ui/popups/BootstrapPopupBase.h"

namespace mirrowen {

SCREEN_TYPE(AttPrePromptPopup, DefaultSoundsPopupBase, (), (OnAllow, OnMaybeLater))

void AttPrePromptPopup::ShowPopupOnLoadingScreen(std::function<void(TrackingPermissionStatus)> complete) {
  BootstrapPopupBase::ShowPopupOnLoadingScreen<AttPrePromptPopup>(
      assetGuid(CMS::settings()->m_uiSettings->m_attPrePopupWithAds),
      [complete = std::move(complete)](AttPrePromptPopup& popup) { popup.m_onComplete = complete; });
}

// The device's own question covers the game, which the player hasn't left for that.
Async<> AttPrePromptPopup::ask() {
  FocusManager& focus = Injection::Need<FocusManager>();
  // Has to begin before the request and last until the answer, or the question would count as a
  // loss of focus.
  focus.IgnoreFocusChanges();
  const TrackingPermissionStatus answer = co_await TrackingPermissions::RequestTrackingPermissionsAsync();
  focus.StopIgnoringFocusChanges();
  end(answer);
}

void AttPrePromptPopup::end(TrackingPermissionStatus status) {
  // Emptied before the call, so that a second press can't report twice.
  if (const auto complete = std::exchange(m_onComplete, {})) complete(status);
  Close();
}

}  // namespace mirrowen
