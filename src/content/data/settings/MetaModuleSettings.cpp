/*
 * Numbers the fields of the map screen's settings and turns a zoom factor into a camera distance.
 * The distance comes from the two limits held in the settings, so it changes with the content and
 * needs no state besides.
 */
#include "content/data/settings/MetaModuleSettings.h"

#include <algorithm>

#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/settings/TipJarTimerDefinition.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Lines are grouped by topic and not by number: 40 to 46 stand among the first and last ones. The
// numbers 9, 13, 16, 24, 26, 27 and 32 are not used here. When a line moves, its number must move
// with it, and a new member needs a number that no other line has.
MIRROWEN_FIELDS(MetaModuleSettings,
                FIELD(0, m_metaControllerScene),
                FIELD(1, m_navMeshScene),
                FIELD(2, m_hudController),
                FIELD(40, m_hudTopBarController),
                FIELD(41, m_hudRewardController),
                FIELD(43, m_hudScreenBannerController),
                FIELD(46, m_inGameNotificationController),
                FIELD(3, m_bubbleController),
                FIELD(4, m_chatDisplay),
                FIELD(5, m_tutorialDisplay),
                FIELD(6, m_settingsPopup),
                FIELD(7, m_rewardsPopup),
                FIELD(25, m_simpleRewardsPopup),
                FIELD(42, m_playerLevelUpPopup),
                FIELD(8, m_cafeCenter),
                FIELD(38, m_defaultCameraZoomFactor),
                FIELD(39, m_focusCameraZoomFactor),
                FIELD(10, m_cameraMinDistance),
                FIELD(11, m_cameraMaxDistance),
                FIELD(12, m_areaUnlockSequence),
                FIELD(14, m_storyTaskPopup),
                FIELD(15, m_mapUpgradePopUp),
                FIELD(28, m_upgradeHighlightSpriteMaterial),
                FIELD(29, m_upgradeHighlightMeshMaterial),
                FIELD(17, m_endOfStoryPopup),
                FIELD(18, m_chatDebugSelectorDisplay),
                FIELD(19, m_tutorialTipJar),
                FIELD(20, m_tipJarSelectionPopUp),
                FIELD(21, m_tipJarRewardPopUp),
                FIELD(22, m_notificationsPromptPopup),
                FIELD(23, m_notificationsPermissionErrorPopup),
                FIELD(30, m_liveOpsForeshadowingPopup),
                FIELD(44, m_storyCustomerIntroPopup),
                FIELD(45, m_storyCustomerReceivedPopup),
                FIELD(31, m_liveOpTutorial),
                FIELD(33, m_preLevelBoosterTutorial1),
                FIELD(34, m_preLevelBoosterTutorial2),
                FIELD(35, m_preLevelBoosterTutorial3),
                FIELD(36, m_itemShopConfirmPopUp),
                FIELD(37, m_displayNotificationsPromptAtStartup))

float MetaModuleSettings::GetCameraDistance(float zoomFactor) const {
  // Goes in a straight line from the nearest to the farthest distance. With limits of 10 and 30, a
  // factor of 0.25 gives 10 + 0.25 * 20 = 15. The clamp keeps the camera within the limits: 1.5
  // gives 30 and -1 gives 10.
  return m_cameraMinDistance + std::clamp(zoomFactor, 0.f, 1.f) * (m_cameraMaxDistance - m_cameraMinDistance);
}

}  // namespace mirrowen
