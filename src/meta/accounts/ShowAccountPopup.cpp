/*
 * Picks the popup controller and settings for the templates in the header, so that account popups
 * work over the loading screen as well as in the game.
 */
#include "meta/accounts/ShowAccountPopup.h"

#include "content/CMSService.h"
#include "content/data/settings/SettingsDatabase.h"
#include "foundation/Injection.h"
#include "ui/framework/MoravelLoadingScreenController.h"

namespace mirrowen {

MoravelUIPopupController* accountPopups() {
  const auto* loading = Injection::Get<MoravelLoadingScreenController>();
  if (loading && loading->isShown()) {
    // Without a controller of its own, the loading screen leaves the popup to the game's.
    if (auto* popups = loading->popupController()) return popups;
  }
  return Injection::Get<MoravelUIPopupController>();
}

const UISettings* accountPopupSettings() {
  const SettingsDatabase* settings = CMS::settings();
  return settings ? settings->m_uiSettings.get() : nullptr;
}

}  // namespace mirrowen
