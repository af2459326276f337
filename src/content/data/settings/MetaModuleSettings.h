/*
 * Holds the settings of the map screen as one flat record, mostly references to assets, with a few
 * to other content definitions. The camera limits are the only values that the class itself works
 * with; the rest is plain data for its readers. A member added here also needs a numbered line in
 * the field table of the .cpp file.
 */
#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

// Declarations are enough here, as the members only refer to these types. Code that looks inside
// one must include its definition.
class MapObjectDefinition;
class TipJarTimerDefinition;
class TutorialDefinition;

// The map screen, which hosts the board: its scene, the layers of its HUD, its popups and its camera.
class MetaModuleSettings : public VeskItem {
 public:
  // How far the map camera stands for a zoom factor: 0 is nearest, 1 farthest.
  float GetCameraDistance(float zoomFactor) const;

  Ref<VeskAssetReferenceWrapper> m_metaControllerScene;
  Ref<VeskAssetReferenceWrapper> m_navMeshScene;
  Ref<VeskAssetReferenceWrapper> m_hudController;
  Ref<VeskAssetReferenceWrapper> m_hudTopBarController;
  Ref<VeskAssetReferenceWrapper> m_hudRewardController;
  Ref<VeskAssetReferenceWrapper> m_hudScreenBannerController;
  Ref<VeskAssetReferenceWrapper> m_inGameNotificationController;
  Ref<VeskAssetReferenceWrapper> m_bubbleController;
  Ref<VeskAssetReferenceWrapper> m_chatDisplay;
  Ref<VeskAssetReferenceWrapper> m_tutorialDisplay;
  Ref<VeskAssetReferenceWrapper> m_settingsPopup;
  Ref<VeskAssetReferenceWrapper> m_rewardsPopup;
  Ref<VeskAssetReferenceWrapper> m_simpleRewardsPopup;
  Ref<VeskAssetReferenceWrapper> m_playerLevelUpPopup;
  VeskItemReference<MapObjectDefinition> m_cafeCenter;
  // A factor and not a distance. Nothing limits it here; GetCameraDistance clamps what it is
  // given.
  float m_defaultCameraZoomFactor = 0;
  float m_focusCameraZoomFactor = 0;
  // Must be in the same unit as the maximum and not above it, or a greater factor would bring the
  // camera nearer. While both are 0, every factor gives 0.
  float m_cameraMinDistance = 0;
  float m_cameraMaxDistance = 0;
  Ref<VeskAssetReferenceWrapper> m_areaUnlockSequence;
  Ref<VeskAssetReferenceWrapper> m_storyTaskPopup;
  Ref<VeskAssetReferenceWrapper> m_mapUpgradePopUp;
  Ref<VeskAssetReferenceWrapper> m_upgradeHighlightSpriteMaterial;
  Ref<VeskAssetReferenceWrapper> m_upgradeHighlightMeshMaterial;
  Ref<VeskAssetReferenceWrapper> m_endOfStoryPopup;
  Ref<VeskAssetReferenceWrapper> m_chatDebugSelectorDisplay;
  VeskItemReference<TipJarTimerDefinition> m_tutorialTipJar;
  Ref<VeskAssetReferenceWrapper> m_tipJarSelectionPopUp;
  Ref<VeskAssetReferenceWrapper> m_tipJarRewardPopUp;
  Ref<VeskAssetReferenceWrapper> m_notificationsPromptPopup;
  Ref<VeskAssetReferenceWrapper> m_notificationsPermissionErrorPopup;
  Ref<VeskAssetReferenceWrapper> m_liveOpsForeshadowingPopup;
  Ref<VeskAssetReferenceWrapper> m_storyCustomerIntroPopup;
  Ref<VeskAssetReferenceWrapper> m_storyCustomerReceivedPopup;
  VeskItemReference<TutorialDefinition> m_liveOpTutorial;
  // Three members and not a list, so a fourth tutorial would need a member and a field number of
  // its own.
  VeskItemReference<TutorialDefinition> m_preLevelBoosterTutorial1;
  VeskItemReference<TutorialDefinition> m_preLevelBoosterTutorial2;
  VeskItemReference<TutorialDefinition> m_preLevelBoosterTutorial3;
  Ref<VeskAssetReferenceWrapper> m_itemShopConfirmPopUp;
  bool m_displayNotificationsPromptAtStartup = false;
  MIRROWEN_RECORD(MetaModuleSettings, VeskItem)
};

}  // namespace mirrowen
