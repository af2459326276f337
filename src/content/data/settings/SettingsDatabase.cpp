/*
 * Builds the settings database and describes its stored fields. The constructor passes the id to
 * the base and then creates every table under a fixed name, so the tables exist before any content
 * is read, while the single records stay unset until something fills them. The field list then
 * gives each member its number, says which ones a file must contain and names the union for tables
 * whose rows have different derived types. A new table therefore needs three matching entries: the
 * member in the header, its addTable call in the constructor and its line in the field list.
 */
#include "content/data/settings/SettingsDatabase.h"

#include "content/data/debug/DebugPopups.h"
#include "content/data/settings/ABTestDefinition.h"
#include "content/data/settings/BootstrapAssetsDefinition.h"
#include "content/data/settings/BubbleSettings.h"
#include "content/data/settings/CSVExportDefinition.h"
#include "content/data/settings/CutsceneSettings.h"
#include "content/data/settings/DailyQuestSettings.h"
#include "content/data/settings/DeviceScreenDefinition.h"
#include "content/data/settings/GameplayModuleSettings.h"
#include "content/data/settings/HapticSettings.h"
#include "content/data/settings/InGameSurveys.h"
#include "content/data/settings/InboxSettings.h"
#include "content/data/settings/InjectedInterfaceDefinition.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/PlayerAvatars.h"
#include "content/data/settings/PlayerSegmentDefinitions.h"
#include "content/data/settings/PlayerSupport.h"
#include "content/data/settings/RewardModifiers.h"
#include "content/data/settings/SaveSystemSettings.h"
#include "content/data/settings/SurveyDefinition.h"
#include "content/data/settings/TimerDefinitions.h"
#include "content/data/settings/UISettings.h"
#include "content/data/shared/FeatureDefinition.h"
#include "content/data/shops/TipJarDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The numbers identify the fields and follow no order, so a line can move but its number must go
// with it. The highest in use is 43. Among the single records only m_assetBundleSettings is not
// required, so code that reads it must expect null. No table is marked required, since the
// constructor has already made each one and a file without it leaves an existing table. The two
// references, m_dailyQuestSettings and m_bootstrapAssets, are required as well. Bubble, timer,
// feature and segment tables name a union because their rows are declared by a base type; without
// it a derived row could not be told apart.
MIRROWEN_FIELDS(SettingsDatabase,
                FIELD(3, m_uiSettings).required(),
                FIELD(1, m_metaModule).required(),
                FIELD(2, m_gameplayModule).required(),
                FIELD(4, m_metaBubbleSettings).required(),
                FIELD(10, m_cutsceneSettings).required(),
                FIELD(11, m_tutorialSettings).required(),
                FIELD(40, m_dailyQuestSettings).required(),
                FIELD(41, m_dailyQuestSettingsDefinitions),
                FIELD(13, m_assetBundleSettings),
                FIELD(5, m_bubbleDefinitions).of(BubbleDefinitionInheritance),
                FIELD(6, m_timerDefinitions).of(TimerDefinitionInheritance),
                FIELD(35, m_timers).required(),
                FIELD(21, m_rewardModifierDefinitions),
                FIELD(9, m_deviceScreenDefinitions),
                FIELD(14, m_customerSupportSettings).required(),
                FIELD(16, m_hapticSettings).required(),
                FIELD(23, m_playerAvatars),
                FIELD(31, m_tipJarConfig).required(),
                FIELD(30, m_tipJarDefinitions),
                FIELD(32, m_inboxSettings).required(),
                FIELD(33, m_inboxTagDefinitions),
                FIELD(34, m_inboxIconDefinitions),
                FIELD(36, m_inGameSurveySettings).required(),
                FIELD(17, m_features).of(FeatureDefinitionInheritance),
                FIELD(19, m_saveSystemSettings).required(),
                FIELD(22, m_playerProfileSettings).required(),
                FIELD(24, m_surveys),
                FIELD(25, m_globalRewardModifiers).required(),
                FIELD(26, m_socialLinks).required(),
                FIELD(27, m_variableIdentifiers),
                FIELD(28, m_uiContainerIdentifier),
                FIELD(37, m_csvExport),
                FIELD(38, m_segmentDefinitions).of(AbstractPlayerSegmentDefinitionInheritance),
                FIELD(39, m_abTestDefinitions),
                FIELD(42, m_bootstrapAssetDefinitions),
                FIELD(43, m_bootstrapAssets).required(),
                FIELD(29, m_debugPopups).required())

SettingsDatabase::SettingsDatabase(std::string id)
    : VeskDatabase(std::move(id)),
      m_dailyQuestSettingsDefinitions(
          addTable<DailyQuestSettingsDefinition>("dailyQuestSettingsDefinitions")),
      m_bubbleDefinitions(addTable<BubbleDefinition>("bubbleDefinitions")),
      m_timerDefinitions(addTable<TimerDefinition>("timerDefinitions")),
      m_rewardModifierDefinitions(addTable<RewardModifierDefinition>("rewardModifierDefinitions")),
      m_deviceScreenDefinitions(addTable<DeviceScreenDefinition>("deviceScreenDefinitions")),
      m_playerAvatars(addTable<PlayerAvatarIconDefinition>("playerAvatars")),
      m_tipJarDefinitions(addTable<TipJarDefinition>("tipJarDefinitions")),
      m_inboxTagDefinitions(addTable<InboxTagDefinition>("inboxTagDefinitions")),
      m_inboxIconDefinitions(addTable<InboxIconDefinition>("inboxIconDefinitions")),
      m_features(addTable<FeatureDefinition>("features")),
      m_surveys(addTable<SurveyDefinition>("surveys")),
      m_variableIdentifiers(addTable<VeskVariableIdentifier>("variableIdentifiers")),
      m_uiContainerIdentifier(addTable<UIContainerIdentifier>("uiContainerIdentifier")),
      m_csvExport(addTable<CSVExportDefinition>("csvExport")),
      m_segmentDefinitions(addTable<AbstractPlayerSegmentDefinition>("segmentDefinitions")),
      m_abTestDefinitions(addTable<ABTestDefinition>("abTestDefinitions")),
      m_bootstrapAssetDefinitions(addTable<BootstrapAssetsDefinition>("bootstrapAssetDefinitions")) {}

}  // namespace mirrowen
