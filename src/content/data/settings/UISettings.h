/*
 * Gathers the assets for popups and prefabs that are not tied to a single feature into one
 * settings record, so that code can look them up by member. Apart from one list of reward items,
 * the members are all asset references of the same type. The compiler therefore cannot tell a
 * popup from a prefab, or notice when two are mixed up.
 */
#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

// A forward declaration is enough for the list of references below; code that works with the items
// needs the reward header.
class RewardItem;

// The popups that the whole game shares.
class UISettings : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_confirmationPopup;
  Ref<VeskAssetReferenceWrapper> m_notEnoughGemsPopup;
  Ref<VeskAssetReferenceWrapper> m_notEnoughCoinsPopup;
  Ref<VeskAssetReferenceWrapper> m_outOfEnergyPopup;
  Ref<VeskAssetReferenceWrapper> m_coinPrefab;
  Ref<VeskAssetReferenceWrapper> m_foodPrefab;
  Ref<VeskAssetReferenceWrapper> m_storyPrefab;
  Ref<VeskAssetReferenceWrapper> m_titleScreenPopup;
  Ref<VeskAssetReferenceWrapper> m_starPrefab;
  Ref<VeskAssetReferenceWrapper> m_preLevelPopup;
  Ref<VeskAssetReferenceWrapper> m_preLevelPopupHard;
  // Signing in has one popup for each platform, as signing out does further down, so the caller
  // has to pick by platform.
  Ref<VeskAssetReferenceWrapper> m_signIntoIdentityProviderIOSPopup;
  Ref<VeskAssetReferenceWrapper> m_signIntoIdentityProviderAndroidPopup;
  Ref<VeskAssetReferenceWrapper> m_cloudSaveConflictResolutionPopup;
  Ref<VeskAssetReferenceWrapper> m_cloudSaveConflictConfirmationPopup;
  Ref<VeskAssetReferenceWrapper> m_defaultErrorPopup;
  Ref<VeskAssetReferenceWrapper> m_confirmLogIntoPlatformAccountPopup;
  Ref<VeskAssetReferenceWrapper> m_customerSupportPopup;
  // An asset reference like its neighbours, not a flag, although the name lacks the usual ending.
  Ref<VeskAssetReferenceWrapper> m_confirmAccountLinkForced;
  Ref<VeskAssetReferenceWrapper> m_forceFBAccountOverwriteLinkagePopup;
  Ref<VeskAssetReferenceWrapper> m_buyBoostersPopup;
  Ref<VeskAssetReferenceWrapper> m_selectLanguagePopup;
  Ref<VeskAssetReferenceWrapper> m_applicationExitConfirmationPopup;
  Ref<VeskAssetReferenceWrapper> m_godRayRewardPopup;
  Ref<VeskAssetReferenceWrapper> m_attPrePopupWithAds;
  Ref<VeskAssetReferenceWrapper> m_attPrePopupWithoutAds;
  Ref<VeskAssetReferenceWrapper> m_progressionIssuePopup;
  Ref<VeskAssetReferenceWrapper> m_deleteAccountPopup;
  Ref<VeskAssetReferenceWrapper> m_accountDeletedPopup;
  Ref<VeskAssetReferenceWrapper> m_signOutPopupAndroid;
  Ref<VeskAssetReferenceWrapper> m_signOutPopupIOS;
  Ref<VeskAssetReferenceWrapper> m_defaultRewardDisplayPrefab;
  // The one member that is not an asset. The items may be of different reward kinds, which is why
  // they are held through references to the base type.
  std::vector<Ref<RewardItem>> m_progressionIssuePopupRewardItems;
  MIRROWEN_RECORD(UISettings, VeskItem)
};

}  // namespace mirrowen
