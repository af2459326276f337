/*
 * Sends the player to the store or to a help page, both taken from the player support settings.
 * SetRequired decides whether the popup can be dismissed, and that choice is written to the
 * player's data when the popup has been shown. The help content is switched on or off while the
 * popup is being placed.
 */
#include "meta/popups/ForceUpdatePopupController.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/settings/PlayerSupport.h"
#include "engine/ComponentType.h"
#include "foundation/Log.h"
#include "foundation/MoravelStringUtil.h"
#include "save/player/PlayerModel.h"
#include "state/conditions/DataConditionalResolver.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"
#include "ui/popups/WebPages.h"

namespace mirrowen {

SCREEN_TYPE(ForceUpdatePopupController,
            BootstrapPopupBase,
            (CloseButton, TroubleshootContent),
            (NavigateToStore, NavigateToHelp))

static const ForceUpdateSettings& settings() {
  // Stands in when the support configuration is absent, so callers can read the fields without a
  // check for null.
  static const auto none = make<ForceUpdateSettings>();
  const auto* support = Injection::Get<PlayerSupportConfig>();
  return support && support->m_forceUpdateSettings ? *support->m_forceUpdateSettings : *none;
}

void ForceUpdatePopupController::DoPlace() {
  BootstrapPopupBase::DoPlace();
  const bool offersHelp =
      DataConditionalResolver::Instance().Resolve(settings().m_thoubleshootLinkConditions, ResolveLogic::All);
  for (const auto& content : TroubleshootContent) {
    if (content) content->setActive(offersHelp);
  }
}

void ForceUpdatePopupController::SetRequired(bool required) {
  // Must be set before the popup has been shown, as DoCompleteShow records it.
  m_required = required;
  if (CloseButton) CloseButton->setActive(!required);
}

void ForceUpdatePopupController::DoCompleteShow() {
  BootstrapPopupBase::DoCompleteShow();
  // The player model is optional here; without one the popup is still shown and nothing is
  // recorded.
  if (auto* player = Injection::Get<PlayerModel>()) player->behaviour.SetForceUpdateNotification(m_required);
}

void ForceUpdatePopupController::NavigateToStore() {
  const std::string& link = settings().m_playStoreLink;
  if (!MoravelStringUtil::IsBlank(link)) return WebPages::open(link, "update");
  // Behind one that is required there is no game.
  m_required ? Log::Error("There is no page of the store") : Close();
}

void ForceUpdatePopupController::NavigateToHelp() {
  std::string link = settings().m_thoubleshootLink;
  if (MoravelStringUtil::IsBlank(link)) return Log::Error("Help link is null");
  const LanguageDefinition* language = Loc::GetCurrentLanguage();
  // A copy is changed, not the setting. With the code "de", "help/{LANG}" becomes "help/de";
  // without a language the mark is simply removed.
  MoravelStringUtil::ReplaceAll(link, "{LANG}", language ? language->code : "");
  WebPages::open(link, "help");
}

}  // namespace mirrowen
