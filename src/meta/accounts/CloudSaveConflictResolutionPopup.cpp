/*
 * Shows the progress on this device beside that in the cloud and reports which one the player
 * picks. Init fills both columns by the same steps; a click closes the popup and then raises the
 * matching event. No save is touched here, that is up to the listeners.
 */
#include "meta/accounts/CloudSaveConflictResolutionPopup.h"

#include "engine/ComponentType.h"
#include "engine/TimeText.h"
#include "save/player/PlayerModel.h"
#include "state/TimeUtil.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

COMPONENT_TYPE(CloudSaveConflictResolutionPopup,
               DefaultSoundsPopupBase,
               (m_cloudLevelText,
                m_cloudCoinsText,
                m_cloudGemsText,
                m_cloudDateText,
                m_localLevelText,
                m_localCoinsText,
                m_localGemsText,
                m_localDateText),
               (OnUseCloudDataClick, OnUseLocalDataClick))

// Empty for a game that was never saved to the cloud. With the time of the day, since both may be from today.
static std::string dateText(DateTime utc) {
  if (utc == DateTime()) return {};
  const DateTime local = utc + TimeUtil::localOffset();
  // The size of "09:30" includes the closing zero, so 5 characters are kept: 09:30:15 becomes
  // 09:30.
  return Loc::GetDate(local) + " " + toClockText(local.timeOfDay()).substr(0, std::size("09:30") - 1);
}

void CloudSaveConflictResolutionPopup::Init(PlayerModel& localPlayerModel, PlayerModel& cloudPlayerModel) {
  const auto show = [](PlayerModel& player, Label& level, Label& coins, Label& gems, Label& date) {
    level.m_text = std::to_string(player.progression.CurrentPlayerLevel());
    // The cast drops the fraction, so 12.7 is shown as 12 and not with a row of decimals.
    coins.m_text = std::to_string(int64_t(player.currency.GetValue(CurrencyId::Coins)));
    gems.m_text = std::to_string(int64_t(player.currency.GetValue(CurrencyId::Gems)));
    date.m_text = dateText(player.cloudSaveMetadata.lastSavedDateTime);
  };
  // The labels are dereferenced unchecked, so all eight must be set before Init.
  show(localPlayerModel, *m_localLevelText, *m_localCoinsText, *m_localGemsText, *m_localDateText);
  show(cloudPlayerModel, *m_cloudLevelText, *m_cloudCoinsText, *m_cloudGemsText, *m_cloudDateText);
}

void CloudSaveConflictResolutionPopup::OnUseCloudDataClick() {
  playClick();
  Close();
  onUseCloudData.raise();
}

void CloudSaveConflictResolutionPopup::OnUseLocalDataClick() {
  playClick();
  Close();
  onUseLocalData.raise();
}

}  // namespace mirrowen
