#include "meta/story/TaskForceUpdate.h"

#include "content/data/settings/PlayerSupport.h"
#include "content/framework/VersionCompareUtil.h"
#include "foundation/Injection.h"
#include "meta/popups/ForceUpdatePopupController.h"
#include "save/player/PlayerModel.h"
#include "services/ITitleDataService.h"
#include "state/TimeUtil.h"

namespace mirrowen {

// This very version was reminded of the other one, and not long ago.
static bool wasToldLately() {
  const PlayerModel* player = Injection::Get<PlayerModel>();
  const ForceUpdateNotification* told =
      player ? player->behaviour.GetForceUpdateNotification(false) : nullptr;
  const auto* support = Injection::Get<PlayerSupportConfig>();
  if (!told || !support || !support->m_forceUpdateSettings) return false;
  return VersionCompareUtil::GameVersion(MIRROWEN_VERSION, told->m_version) ==
             VersionComparisonResult::Equal &&
         TimeUtil::deviceTime() - told->m_timestamp <
             support->m_forceUpdateSettings->m_promotedUpdateReminderInterval;
}

void TaskForceUpdate::SecondaryConstruct() {
  const auto* titleData = Injection::Get<ITitleDataProvider>();
  const std::string* promoted =
      titleData ? titleData->GetTitleData(TitleDataVariable::AppVersion_Promoted) : nullptr;
  if (!promoted || wasToldLately() ||
      VersionCompareUtil::GameVersion(MIRROWEN_VERSION, *promoted) != VersionComparisonResult::Higher) {
    return;
  }
  BootstrapPopupBase::QueuePopupInMeta<ForceUpdatePopupController>(
      &BootstrapAssetsDefinition::m_forceUpdatePopup,
      [](ForceUpdatePopupController& popup) { popup.SetRequired(false); });
}

}  // namespace mirrowen
