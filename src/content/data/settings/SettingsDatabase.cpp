#include "content/data/settings/SettingsDatabase.h"

#include "content/framework/Fields.h"
#include "content/data/debug/DebugPopups.h"
#include "content/data/map/FeatureDefinitions.h"
#include "content/data/settings/ABTestSettings.h"
#include "content/data/settings/BubbleSettings.h"
#include "content/data/settings/CSVExportDefinition.h"
#include "content/data/settings/CustomerSupportAndSocialLinks.h"
#include "content/data/settings/CutsceneAndTutorialSettings.h"
#include "content/data/settings/DailyQuestSettings.h"
#include "content/data/settings/DeviceScreenDefinition.h"
#include "content/data/settings/GameplayModuleSettings.h"
#include "content/data/settings/HapticSettings.h"
#include "content/data/settings/InGameSurveys.h"
#include "content/data/settings/InboxSettingsTagsAndIcons.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/PlayerProfileAndScreenBannerSettings.h"
#include "content/data/settings/PlayerSegmentDefinitions.h"
#include "content/data/settings/RewardModifiers.h"
#include "content/data/settings/SaveSystemSettings.h"
#include "content/data/settings/StartUpAssets.h"
#include "content/data/settings/SurveysAndSurveyOffers.h"
#include "content/data/settings/TimerDefinitions.h"
#include "content/data/settings/UIContainersAndInjectedInterfaces.h"
#include "content/data/settings/UISettings.h"
#include "content/data/shops/TipJarContent.h"

namespace mirrowen {

MIRROWEN_FIELDS(SettingsDatabase,
                FIELD(1, m_metaModule),
                FIELD(2, m_gameplayModule),
                FIELD(3, m_uiSettings),
                FIELD(4, m_metaBubbleSettings),
                FIELD(5, m_bubbleDefinitions).of(BubbleDefinitionInheritance),
                FIELD(6, m_timerDefinitions).of(TimerDefinitionInheritance),
                FIELD(9, m_deviceScreenDefinitions),
                FIELD(10, m_cutsceneSettings),
                FIELD(11, m_tutorialSettings),
                FIELD(13, m_assetBundleSettings),
                FIELD(14, m_customerSupportSettings),
                FIELD(16, m_hapticSettings),
                FIELD(17, m_features).of(FeatureDefinitionInheritance),
                FIELD(19, m_saveSystemSettings),
                FIELD(21, m_rewardModifierDefinitions),
                FIELD(22, m_playerProfileSettings),
                FIELD(23, m_playerAvatars),
                FIELD(24, m_surveys),
                FIELD(25, m_globalRewardModifiers),
                FIELD(26, m_socialLinks),
                FIELD(27, m_variableIdentifiers),
                FIELD(28, m_uiContainerIdentifier),
                FIELD(29, m_debugPopups),
                FIELD(30, m_tipJarDefinitions),
                FIELD(31, m_tipJarConfig),
                FIELD(32, m_inboxSettings),
                FIELD(33, m_inboxTagDefinitions),
                FIELD(34, m_inboxIconDefinitions),
                FIELD(35, m_timers),
                FIELD(36, m_inGameSurveySettings),
                FIELD(37, m_csvExport),
                FIELD(38, m_segmentDefinitions).of(AbstractPlayerSegmentDefinitionInheritance),
                FIELD(39, m_abTestDefinitions),
                FIELD(40, m_dailyQuestSettings),
                FIELD(41, m_dailyQuestSettingsDefinitions),
                FIELD(42, m_bootstrapAssetDefinitions),
                FIELD(43, m_bootstrapAssets))

}  // namespace mirrowen
