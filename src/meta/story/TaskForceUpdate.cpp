/*
 * Queues a dismissible update popup when the backend's promoted version compares as Higher than
 * the running one, unless the saved notification shows a recent reminder.
 */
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
  const ForceUpdateNotification* told =
      Injection::Need<PlayerModel>().behaviour.GetForceUpdateNotification(false);
  const auto& support = Injection::Need<PlayerSupportConfig>();
  if (!told || !support.m_forceUpdateSettings) return false;
  // With an interval of 100 and a timestamp of 1000, the time 1099 still counts as lately and 1100
  // no longer does. A record for a different version doesn't hold the reminder back.
  return VersionCompareUtil::GameVersion(MIRROWEN_VERSION, told->m_version) ==
             VersionComparisonResult::Equal &&
         TimeUtil::deviceTime() - told->m_timestamp <
             support.m_forceUpdateSettings->m_promotedUpdateReminderInterval;
}

void TaskForceUpdate::SecondaryConstruct() {
  const std::string* promoted =
      Injection::Need<ITitleDataProvider>().GetTitleData(TitleDataVariable::AppVersion_Promoted);
  // No promoted version means nothing to recommend, and this test must come first because the last
  // one dereferences the pointer. Equal versions end here too.
  if (!promoted || wasToldLately() ||
      VersionCompareUtil::GameVersion(MIRROWEN_VERSION, *promoted) != VersionComparisonResult::Higher) {
    return;
  }
  BootstrapPopupBase::QueuePopupInMeta<ForceUpdatePopupController>(
      &BootstrapAssetsDefinition::m_forceUpdatePopup,
      [](ForceUpdatePopupController& popup) { popup.SetRequired(false); });
}

}  // namespace mirrowen
