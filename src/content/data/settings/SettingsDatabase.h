#pragma once

#include "content/framework/VeskIdentifiedVariable.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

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


class SettingsDatabase : public VeskTableItem {
 public:
  Ref<MetaModuleSettings> m_metaModule;
  Ref<GameplayModuleSettings> m_gameplayModule;
  Ref<UISettings> m_uiSettings;
  Ref<BubbleSettings> m_metaBubbleSettings;
  Ref<BubbleDefinition> m_bubbleDefinitions;
  Ref<TimerDefinition> m_timerDefinitions;
  Ref<DeviceScreenDefinition> m_deviceScreenDefinitions;
  Ref<CutsceneSettings> m_cutsceneSettings;
  Ref<TutorialSettings> m_tutorialSettings;
  Ref<AssetBundleSettings> m_assetBundleSettings;
  Ref<CustomerSupportSettings> m_customerSupportSettings;
  Ref<HapticSettings> m_hapticSettings;
  Ref<FeatureDefinition> m_features;
  Ref<SaveSystemSettings> m_saveSystemSettings;
  Ref<RewardModifierDefinition> m_rewardModifierDefinitions;
  Ref<PlayerProfileSettings> m_playerProfileSettings;
  Ref<PlayerAvatarIconDefinition> m_playerAvatars;
  Ref<SurveyDefinition> m_surveys;
  Ref<GlobalRewardModifiers> m_globalRewardModifiers;
  Ref<SocialLinkSettings> m_socialLinks;
  VeskIdentifiedVariable<float> m_variableIdentifiers;
  Ref<UIContainerIdentifier> m_uiContainerIdentifier;
  Ref<DebugPopups> m_debugPopups;
  Ref<TipJarDefinition> m_tipJarDefinitions;
  Ref<TipJarConfig> m_tipJarConfig;
  Ref<InboxSettings> m_inboxSettings;
  Ref<InboxTagDefinition> m_inboxTagDefinitions;
  Ref<InboxIconDefinition> m_inboxIconDefinitions;
  Ref<TimerModelConfiguration> m_timers;
  Ref<InGameSurveySettings> m_inGameSurveySettings;
  Ref<CSVExportDefinition> m_csvExport;
  Ref<AbstractPlayerSegmentDefinition> m_segmentDefinitions;
  Ref<ABTestDefinition> m_abTestDefinitions;
  VeskItemReference<DailyQuestSettingsDefinition> m_dailyQuestSettings;
  Ref<DailyQuestSettingsDefinition> m_dailyQuestSettingsDefinitions;
  Ref<BootstrapAssetsDefinition> m_bootstrapAssetDefinitions;
  VeskItemReference<BootstrapAssetsDefinition> m_bootstrapAssets;
  MIRROWEN_RECORD(SettingsDatabase, VeskTableItem)
};

}  // namespace mirrowen
