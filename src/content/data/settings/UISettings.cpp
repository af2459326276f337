/*
 * Registers the fields of the shared interface settings with the content framework, pairing each
 * member of UISettings with a number. It includes the reward definitions because the header merely
 * forward-declares RewardItem, while the last field needs the list of reward kinds.
 */
#include "content/data/settings/UISettings.h"

#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The numbers do not follow the order of the list: 20 stands between 1 and 2, and 28 comes last. A
// new field needs a number that no other entry has, so look through the whole list rather than
// adding one to the last line. The reward items are the one field with .of, since they can be of
// several kinds; the others are plain asset references.
MIRROWEN_FIELDS(UISettings,
                FIELD(0, m_confirmationPopup),
                FIELD(1, m_notEnoughGemsPopup),
                FIELD(20, m_notEnoughCoinsPopup),
                FIELD(2, m_outOfEnergyPopup),
                FIELD(3, m_coinPrefab),
                FIELD(4, m_foodPrefab),
                FIELD(5, m_storyPrefab),
                FIELD(6, m_titleScreenPopup),
                FIELD(7, m_starPrefab),
                FIELD(8, m_preLevelPopup),
                FIELD(9, m_preLevelPopupHard),
                FIELD(10, m_signIntoIdentityProviderIOSPopup),
                FIELD(11, m_signIntoIdentityProviderAndroidPopup),
                FIELD(12, m_cloudSaveConflictResolutionPopup),
                FIELD(13, m_cloudSaveConflictConfirmationPopup),
                FIELD(14, m_defaultErrorPopup),
                FIELD(15, m_confirmLogIntoPlatformAccountPopup),
                FIELD(16, m_customerSupportPopup),
                FIELD(17, m_confirmAccountLinkForced),
                FIELD(18, m_forceFBAccountOverwriteLinkagePopup),
                FIELD(19, m_buyBoostersPopup),
                FIELD(21, m_selectLanguagePopup),
                FIELD(23, m_applicationExitConfirmationPopup),
                FIELD(24, m_godRayRewardPopup),
                FIELD(25, m_attPrePopupWithAds),
                FIELD(26, m_attPrePopupWithoutAds),
                FIELD(27, m_progressionIssuePopup),
                FIELD(30, m_deleteAccountPopup),
                FIELD(31, m_accountDeletedPopup),
                FIELD(32, m_signOutPopupAndroid),
                FIELD(33, m_signOutPopupIOS),
                FIELD(34, m_defaultRewardDisplayPrefab),
                FIELD(28, m_progressionIssuePopupRewardItems).of(RewardItemInheritance))

}  // namespace mirrowen
