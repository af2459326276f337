/*
 * Shows the popup by the template from the gameplay settings, and leads from its button to the
 * store link in the player support settings.
 */
#include "meta/popups/RateUsPopup.h"

#include "content/CMSService.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GameplaySettings.h"
#include "content/data/settings/PlayerSupport.h"
#include "engine/ComponentType.h"
#include "engine/Links.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/popups/WebPages.h"

namespace mirrowen {

SCREEN_TYPE(RateUsPopup, DefaultSoundsPopupBase, (), (OnConfirmButton))

Ref<PopupInstance> RateUsPopup::ShowPopup() {
  return Injection::Need<MoravelUIPopupController>().ShowPopup<RateUsPopup>(
      assetGuid(CMS::gameplay()->m_gameplaySettings->m_rateUsPopup));
}

void RateUsPopup::OnConfirmButton() {
  const auto& support = Injection::Need<PlayerSupportConfig>();
  // The force update settings may be missing, so the link is read only when they are there.
  const std::string page =
      support.m_forceUpdateSettings ? support.m_forceUpdateSettings->m_playStoreLink : "";
  // A page that does not open is only logged; the popup closes either way.
  if (!Links::open(WebPages::addressOf(page))) Log::Error("PlayStoreNotFound");
  Close();
}

}  // namespace mirrowen
