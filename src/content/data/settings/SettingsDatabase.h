/*
 * Gathers the game's settings in one database that holds three kinds of member: single records by
 * Ref, tables by const Ref, and references that select a row. The constructor sets up the tables,
 * and the single records and references are filled in afterwards. Members are initialized in the
 * order in which they stand here, whatever the order in the constructor, so this order also
 * decides the order in which the tables are added.
 */
#pragma once

#include "content/framework/VeskDatabase.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

// Declarations keep this widely shared header light. Code that reads a record's fields must
// include that record's own header, as the source file of this class does.
class ABTestDefinition;
class AbstractPlayerSegmentDefinition;
class AssetBundleSettings;
class BootstrapAssetsDefinition;
class BubbleDefinition;
class BubbleSettings;
class CSVExportDefinition;
class CustomerSupportSettings;
class CutsceneSettings;
class DailyQuestSettingsDefinition;
class DebugPopups;
class DeviceScreenDefinition;
class FeatureDefinition;
class GameplayModuleSettings;
class GlobalRewardModifiers;
class HapticSettings;
class InGameSurveySettings;
class InboxIconDefinition;
class InboxSettings;
class InboxTagDefinition;
class MetaModuleSettings;
class PlayerAvatarIconDefinition;
class PlayerProfileSettings;
class RewardModifierDefinition;
class SaveSystemSettings;
class SocialLinkSettings;
class SurveyDefinition;
class TimerDefinition;
class TimerModelConfiguration;
class TipJarConfig;
class TipJarDefinition;
class TutorialSettings;
class UIContainerIdentifier;
class UISettings;
class VeskVariableIdentifier;

// How the game is wired and tuned. Code reads most settings records unchecked: a file that lacks one is
// refused.
class SettingsDatabase : public VeskDatabase {
 public:
  // Defined in the source file, where the row types are included in full for addTable.
  explicit SettingsDatabase(std::string id = "SettingsDatabase");

  Ref<UISettings> m_uiSettings;
  Ref<MetaModuleSettings> m_metaModule;
  Ref<GameplayModuleSettings> m_gameplayModule;
  Ref<BubbleSettings> m_metaBubbleSettings;
  Ref<CutsceneSettings> m_cutsceneSettings;
  Ref<TutorialSettings> m_tutorialSettings;
  // Selects a row by reference instead of owning a record, as m_bootstrapAssets does further down.
  // The table of the same row type follows.
  VeskItemReference<DailyQuestSettingsDefinition> m_dailyQuestSettings;
  // The const keeps the member on the table that the constructor added, so the database and this
  // pointer cannot drift apart. Rows can still change.
  const Ref<VeskTable<DailyQuestSettingsDefinition>> m_dailyQuestSettingsDefinitions;
  // The one single record that a file may leave out: check it for null before use.
  Ref<AssetBundleSettings> m_assetBundleSettings;
  const Ref<VeskTable<BubbleDefinition>> m_bubbleDefinitions;
  const Ref<VeskTable<TimerDefinition>> m_timerDefinitions;
  Ref<TimerModelConfiguration> m_timers;
  const Ref<VeskTable<RewardModifierDefinition>> m_rewardModifierDefinitions;
  const Ref<VeskTable<DeviceScreenDefinition>> m_deviceScreenDefinitions;
  Ref<CustomerSupportSettings> m_customerSupportSettings;
  Ref<HapticSettings> m_hapticSettings;
  const Ref<VeskTable<PlayerAvatarIconDefinition>> m_playerAvatars;
  Ref<TipJarConfig> m_tipJarConfig;
  const Ref<VeskTable<TipJarDefinition>> m_tipJarDefinitions;
  Ref<InboxSettings> m_inboxSettings;
  const Ref<VeskTable<InboxTagDefinition>> m_inboxTagDefinitions;
  const Ref<VeskTable<InboxIconDefinition>> m_inboxIconDefinitions;
  Ref<InGameSurveySettings> m_inGameSurveySettings;
  const Ref<VeskTable<FeatureDefinition>> m_features;
  Ref<SaveSystemSettings> m_saveSystemSettings;
  Ref<PlayerProfileSettings> m_playerProfileSettings;
  const Ref<VeskTable<SurveyDefinition>> m_surveys;
  Ref<GlobalRewardModifiers> m_globalRewardModifiers;
  Ref<SocialLinkSettings> m_socialLinks;
  const Ref<VeskTable<VeskVariableIdentifier>> m_variableIdentifiers;
  const Ref<VeskTable<UIContainerIdentifier>> m_uiContainerIdentifier;
  const Ref<VeskTable<CSVExportDefinition>> m_csvExport;
  const Ref<VeskTable<AbstractPlayerSegmentDefinition>> m_segmentDefinitions;
  const Ref<VeskTable<ABTestDefinition>> m_abTestDefinitions;
  const Ref<VeskTable<BootstrapAssetsDefinition>> m_bootstrapAssetDefinitions;
  // Stands after the table of its row type. The reference is required in a file, the table is not.
  VeskItemReference<BootstrapAssetsDefinition> m_bootstrapAssets;
  Ref<DebugPopups> m_debugPopups;
  MIRROWEN_RECORD(SettingsDatabase, VeskDatabase)
};

}  // namespace mirrowen
