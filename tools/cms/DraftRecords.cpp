// DRAFT: every class, until the databases and saves reach them all.
#include <vector>

#include "content/data/ads/AdsDatabase.h"
#include "content/data/collection/CardDefinitions.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/collection/CollectionFeatureConfig.h"
#include "content/data/collection/PackDefinitions.h"
#include "content/data/collection/PackRules.h"
#include "content/data/conditions/BoardAndOrderConditions.h"
#include "content/data/conditions/DataCondition.h"
#include "content/data/conditions/ExperimentConditions.h"
#include "content/data/conditions/LeaderboardConditions.h"
#include "content/data/conditions/LiveOpConditions.h"
#include "content/data/conditions/StatConfig.h"
#include "content/data/conditions/StoreConditions.h"
#include "content/data/conditions/StoreSpendOverTime.h"
#include "content/data/conditions/VariableModifiers.h"
#include "content/data/currency/CurrencyAmount.h"
#include "content/data/currency/CurrencyDatabase.h"
#include "content/data/currency/DailyScheduleDatabase.h"
#include "content/data/currency/RewardTypeSettings.h"
#include "content/data/cutscenes/ChatContent.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/cutscenes/CutsceneStageCommands.h"
#include "content/data/cutscenes/CutsceneWorldCommands.h"
#include "content/data/debug/DebugPopups.h"
#include "content/data/experiments/ABTestConfiguration.h"
#include "content/data/experiments/ABTestDefinition.h"
#include "content/data/gameplay/BlockerComponent.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardEffectsAndAreas.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/BoosterDefinitions.h"
#include "content/data/gameplay/BubbleSettings.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/FurtherItemComponents.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GameplaySettings.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/InventoryDefinitions.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/ItemEffortSettings.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/Recipes.h"
#include "content/data/gameplay/SpawnDefinitions.h"
#include "content/data/gameplay/SpawnLists.h"
#include "content/data/gameplay/TimerCosts.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "content/data/gameplay/ViewAndSequenceComponents.h"
#include "content/data/gameplay/ViewEntityDefinitions.h"
#include "content/data/leaderboards/LeaderboardDefinitions.h"
#include "content/data/leaderboards/LeaderboardNameDefinitions.h"
#include "content/data/liveops/CommunityGoalContent.h"
#include "content/data/liveops/FurtherFeatureDefinitions.h"
#include "content/data/liveops/GoalListDefinitions.h"
#include "content/data/liveops/GoalTrackerComponents.h"
#include "content/data/liveops/LeaderboardFeatureDefinitions.h"
#include "content/data/liveops/LeaderboardRewardSettings.h"
#include "content/data/liveops/LiveOpCharacterTexts.h"
#include "content/data/liveops/LiveOpContentComponents.h"
#include "content/data/liveops/LiveOpCutsceneSets.h"
#include "content/data/liveops/LiveOpEventComponents.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpFeatureDefinitions.h"
#include "content/data/liveops/LiveOpGoalDefinitions.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/liveops/LiveOpItemDefinitions.h"
#include "content/data/liveops/LiveOpLogicDefinitions.h"
#include "content/data/liveops/LiveOpNotifications.h"
#include "content/data/liveops/LiveOpPhaseAssetSets.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/liveops/LiveOpPresentationRules.h"
#include "content/data/liveops/LiveOpSchedules.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "content/data/liveops/MilestonePoolDefinitions.h"
#include "content/data/liveops/QuestFeatureDefinitions.h"
#include "content/data/liveops/RewardOverrideComponents.h"
#include "content/data/liveops/ScheduleDeliveryData.h"
#include "content/data/liveops/SeasonPassDefinitions.h"
#include "content/data/liveops/TrackerFeatureDefinitions.h"
#include "content/data/localisation/InPlaceLocalisableText.h"
#include "content/data/localisation/LocalisationDatabase.h"
#include "content/data/map/CharacterDefinitions.h"
#include "content/data/map/CustomerConfiguration.h"
#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/map/MapAtlasDefinitions.h"
#include "content/data/map/MapDatabase.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/map/MapSceneDefinitions.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/map/WorldMarker.h"
#include "content/data/orders/CostBehaviour.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/orders/OrderGenerationSettings.h"
#include "content/data/orders/OrderSettings.h"
#include "content/data/orders/OrderSlots.h"
#include "content/data/orders/PlayerLevels.h"
#include "content/data/packages/PackageDatabase.h"
#include "content/data/quests/AbstractTrackerDefinition.h"
#include "content/data/quests/DailyQuestContent.h"
#include "content/data/quests/GameplayTrackerDefinitions.h"
#include "content/data/quests/QuestContent.h"
#include "content/data/quests/QuestDatabase.h"
#include "content/data/quests/QuestTrackerAssets.h"
#include "content/data/rewards/CollectionRewards.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/GoodCauseRewards.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItem.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/rewards/SupportGifts.h"
#include "content/data/settings/ABTestDefinition.h"
#include "content/data/settings/BootstrapAssetsDefinition.h"
#include "content/data/settings/BubbleSettings.h"
#include "content/data/settings/CSVExportDefinition.h"
#include "content/data/settings/ContentRemoteData.h"
#include "content/data/settings/CutsceneSettings.h"
#include "content/data/settings/DailyQuestSettings.h"
#include "content/data/settings/DeviceScreenDefinition.h"
#include "content/data/settings/GameplayModuleSettings.h"
#include "content/data/settings/HapticSettings.h"
#include "content/data/settings/InGameSurveys.h"
#include "content/data/settings/InboxMessageDefinition.h"
#include "content/data/settings/InboxMessageStatus.h"
#include "content/data/settings/InboxSettings.h"
#include "content/data/settings/InjectedInterfaceDefinition.h"
#include "content/data/settings/KeyValueProperty.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/MoveHintSettings.h"
#include "content/data/settings/PlayerAvatars.h"
#include "content/data/settings/PlayerSegmentDefinitions.h"
#include "content/data/settings/PlayerSupport.h"
#include "content/data/settings/RetiredSettings.h"
#include "content/data/settings/RewardConversions.h"
#include "content/data/settings/RewardModifiers.h"
#include "content/data/settings/SaveSystemSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/SurveyDefinition.h"
#include "content/data/settings/TimerDefinitions.h"
#include "content/data/settings/TipJarTimerDefinition.h"
#include "content/data/settings/UISettings.h"
#include "content/data/shared/AudioDefinitions.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/shared/EntrypointDefinitions.h"
#include "content/data/shared/FeatureDefinition.h"
#include "content/data/shared/LoadingScreenDefinition.h"
#include "content/data/shared/RecolorConfig.h"
#include "content/data/shared/SharedValueTypes.h"
#include "content/data/shared/SkinDatabase.h"
#include "content/data/shared/SkinnedObjects.h"
#include "content/data/shared/SocialDatabase.h"
#include "content/data/shops/ShopDefinition.h"
#include "content/data/shops/TipJarDefinition.h"
#include "content/data/store/ActivationControls.h"
#include "content/data/store/BankProductDetails.h"
#include "content/data/store/BankProducts.h"
#include "content/data/store/ListProducts.h"
#include "content/data/store/PresentationRuleDefinitions.h"
#include "content/data/store/PricePointDefinitions.h"
#include "content/data/store/ProductPresenceDefinitions.h"
#include "content/data/store/StoreBankPopupSettings.h"
#include "content/data/store/StoreCostDefinitions.h"
#include "content/data/store/StorePlacements.h"
#include "content/data/store/StorePopupSettings.h"
#include "content/data/store/StoreProductDefinitions.h"
#include "content/data/store/StoreSettings.h"
#include "content/data/store/StoreShops.h"
#include "content/data/story/ProgressionDefinitions.h"
#include "content/data/story/ProgressionResponders.h"
#include "content/data/story/StoryProgression.h"
#include "content/data/tutorials/TutorialBoardCommands.h"
#include "content/data/tutorials/TutorialCommands.h"
#include "content/data/tutorials/TutorialConditions.h"
#include "content/data/tutorials/TutorialConfigs.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/data/tutorials/TutorialGameCommands.h"
#include "content/data/tutorials/TutorialObjects.h"
#include "content/data/tutorials/TutorialScreenCommands.h"
#include "content/data/tutorials/TutorialTriggers.h"
#include "save/records/board/BoardItemSaveRecords.h"
#include "save/records/board/BoardPartSaveRecords.h"
#include "save/records/board/GameplaySaveRecords.h"
#include "save/records/board/OrderSaveRecords.h"
#include "save/records/board/SpawnQueueSaveRecords.h"
#include "save/records/economy/AdsSaveRecords.h"
#include "save/records/economy/BoardActivityTrackingRecords.h"
#include "save/records/economy/CloudSaveRecords.h"
#include "save/records/economy/CollectionSaveRecords.h"
#include "save/records/economy/CurrencySaveRecords.h"
#include "save/records/economy/CustomerAndQuestRecords.h"
#include "save/records/economy/ItemShopRecords.h"
#include "save/records/economy/LiveOpEventRecord.h"
#include "save/records/economy/LiveOpFeatureSaveRecords.h"
#include "save/records/economy/LiveOpGoalRecords.h"
#include "save/records/economy/LiveOpLogicRecords.h"
#include "save/records/economy/LiveOpOccurrenceAndExecutionRecords.h"
#include "save/records/economy/LiveOpPhaseRecords.h"
#include "save/records/economy/LiveOpPurchaseRecords.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "save/records/economy/LiveOpsSaveRootRecords.h"
#include "save/records/economy/RetiredFeatureRecords.h"
#include "save/records/player/MapSaveRecords.h"
#include "save/records/player/MonetisationModelDto.h"
#include "save/records/player/MonetisationRegistryRecords.h"
#include "save/records/player/PendingMetaRewardRecords.h"
#include "save/records/player/PlayerBehaviourSaveRecords.h"
#include "save/records/player/PlayerFeaturesModelDto.h"
#include "save/records/player/PlayerModelDto.h"
#include "save/records/player/ProgressionSaveRecords.h"
#include "save/records/player/PurchaseSaveRecords.h"
#include "save/records/player/QuestSaveRecords.h"
#include "save/records/player/RegistrySaveRecords.h"
#include "save/records/player/ScheduleSaveRecords.h"
#include "save/records/player/SegmentationSaveRecords.h"
#include "save/records/player/StorePlacementStateRecords.h"
#include "save/records/player/StoreProductStateRecords.h"
#include "save/records/player/SurveySaveRecords.h"
#include "save/records/player/TimerSaveRecords.h"
#include "save/records/player/TipJarAndShopSaveRecords.h"
#include "save/records/player/TutorialAndABTestRecords.h"

namespace mirrowen {
// Each entry is the address of a class's static Record, abstract bases included; the list owns
// none of them. A const at namespace scope would be private to its file, so `extern` is needed for
// other files to reach the list by declaring it. The vector is filled at start-up: taking
// addresses doesn't depend on the records being initialised yet, but a static initialiser in
// another file may still find the list empty. A new class needs its header above and its line
// here, and a Record that is declared but not defined shows up as a link error.
extern const std::vector<const RecordType*> draftRecords = {
    &AdPlacementDefinition::Record,
    &CardDefinition::Record,
    &RarityDefinition::Record,
    &RoomDefinition::Record,
    &RoomRarityWeight::Record,
    &RoomText::Record,
    &RoomTotalCardReward::Record,
    &CollectionDatabase::Record,
    &CollectionFeatureConfigDefinition::Record,
    &AbstractPoolSource::Record,
    &CardPoolSource::Record,
    &RoomPoolSource::Record,
    &RarityPoolSource::Record,
    &CardDropDefinition::Record,
    &PackDefinition::Record,
    &AbstractPackRuleDefinition::Record,
    &AbstractIntraPackRuleDefinition::Record,
    &AbstractCardGuaranteeRuleDefinition::Record,
    &CardRarityGuaranteeRuleDefinition::Record,
    &CardRoomGuaranteeRuleDefinition::Record,
    &DuplicateCardIntraPackRuleDefinition::Record,
    &MergePathItemOnBoardCondition::Record,
    &SelectedItemIsHighestLevelCondition::Record,
    &CustomerOrderStartedCondition::Record,
    &CustomerOrderSlotPopulatedCondition::Record,
    &DataCondition::Record,
    &ABTestCondition::Record,
    &EndOfContentCondition::Record,
    &IdentifiedVariableCondition::Record,
    &LeaderboardRankCondition::Record,
    &PreviousLeaderboardRankCondition::Record,
    &PreviousLeaderboardLeagueCondition::Record,
    &EnergyChaserTriggerCondition::Record,
    &SegmentCondition::Record,
    &LiveOpRunningCondition::Record,
    &HasSeasonPassPremiumCondition::Record,
    &HasPlayedLiveOpCondition::Record,
    &NumberOfTimesPlayedLopOpCondition::Record,
    &LiveOpProgressCondition::Record,
    &StatConfig::Record,
    &AbstractStoreCondition::Record,
    &StoreSpendOverTime::Record,
    &AbstractVariableModifier::Record,
    &IdentifiedVariableModifiersList::Record,
    &CurrencyAmount::Record,
    &CurrencyDatabase::Record,
    &CurrencyMapping::Record,
    &EnergyRefillCostSettings::Record,
    &NotEnoughGemsSettings::Record,
    &NotEnoughGemsContextMapping::Record,
    &DailyScheduleDatabase::Record,
    &DailyScheduleDefinition::Record,
    &DailyScheduleRefreshSettings::Record,
    &RewardTypeSettingOverride::Record,
    &RewardTypeSettings::Record,
    &CurrencySettingOverride::Record,
    &OutOfEnergyOverride::Record,
    &SpecialtyRewardOverride::Record,
    &ChatNode::Record,
    &ChatConfig::Record,
    &ChatBubbleConfig::Record,
    &ChatDefinition::Record,
    &ChatCharacterConfiguration::Record,
    &ChatNodeTemplate::Record,
    &ChatNodeInput::Record,
    &PlayableAnimationDefinition::Record,
    &CutsceneDefinition::Record,
    &CutsceneTemplateDefinition::Record,
    &CutsceneTemplateStep::Record,
    &CutsceneTemplateCommand::Record,
    &CutsceneCommandConfig::Record,
    &DebugPopups::Record,
    &ABTestConfiguration::Record,
    &ABTestAbstractVariantConfiguration::Record,
    &ABTestVariant::Record,
    &ABTestVariantEntity::Record,
    &ABTestVariantEntityReplacement::Record,
    &BoardDefinition::Record,
    &BoardDefinitionCustomers::Record,
    &TileHighlightSettings::Record,
    &BoardLayoutDefinition::Record,
    &HitBoardEffect::Record,
    &HammerBoardEffect::Record,
    &SpawnOnBoardEffect::Record,
    &AbstractSpawnOnBoardEffectItem::Record,
    &SpawnOnBoardEffectEntityItem::Record,
    &BoardArea::Record,
    &CrossBlastBoardArea::Record,
    &LineBlastBoardArea::Record,
    &RadiusBoardArea::Record,
    &GameEntityDefinition::Record,
    &GameplayMergePathDefinition::Record,
    &CoreBackgroundDefinition::Record,
    &CoreCustomerDefinition::Record,
    &CoreCustomerRewardCelebration::Record,
    &EntityLayer::Record,
    &BoosterTypeDefinition::Record,
    &BoosterCloneDefinition::Record,
    &BoosterInstantTimeSkipDefinition::Record,
    &BoosterDefinition::Record,
    &BonusItemSettings::Record,
    &GemPriceChance::Record,
    &ItemPathChance::Record,
    &Lvl1OutputObjectData::Record,
    &GameplayDatabase::Record,
    &GenericGameplaySettings::Record,
    &BlockerLists::Record,
    &GameplayOrderSettings::Record,
    &GameplaySequences::Record,
    &BonusItemSpawnChance::Record,
    &InventoryDefinition::Record,
    &UnlockItemData::Record,
    &InventoryCost::Record,
    &ItemEffortSettings::Record,
    &EffortGeneratorLimitSetting::Record,
    &LevelLayoutItem::Record,
    &MergePathLevelLayoutItem::Record,
    &SkinnedMergePathLevelLayoutItem::Record,
    &GameEntityLevelLayoutItem::Record,
    &SpriteChooserLevelLayoutItem::Record,
    &AbstractRecipeDefinition::Record,
    &MergeRecipeDefinition::Record,
    &SpawnDefinition::Record,
    &QueueDefinition::Record,
    &SpawnDefinitionItem::Record,
    &LevelSpawnerDefinition::Record,
    &SpawnListDefinition::Record,
    &SpawnQueueDefinition::Record,
    &TimerCostDefinition::Record,
    &TimerCostDefinitionItem::Record,
    &ViewEntityDefinition::Record,
    &AbstractUIContextOverlayDefinition::Record,
    &AbstractLeaderboardPlayerDefinition::Record,
    &AbstractLeaderboardDefinition::Record,
    &LocalLeaderboardDefinition::Record,
    &LocalLeaderboardPlayerDefinition::Record,
    &AbstractNameGenerationPostProcessor::Record,
    &AbstractLeaderboardNameDefinition::Record,
    &LeaderboardRandomizedNameDefinition::Record,
    &LeaderboardGeneratedNameDefinition::Record,
    &LeaderboardGeneratedNameSection::Record,
    &LeaderboardGeneratedNameElement::Record,
    &AbstractLiveOpEventDefinition::Record,
    &LiveOpEventDefinition::Record,
    &AbstractCommunityGoalTrackDefinition::Record,
    &CommunityGoalTrackDefinition::Record,
    &CommunityGoalTrackLiveOpFeatureDefinition::Record,
    &GoodCauseCommunityGoalDefinition::Record,
    &LiveOpMonetisationFeatureDefinition::Record,
    &RewardBehaviourLiveOpFeatureDefinition::Record,
    &FeedbackCellLiveOpFeatureDefiniiton::Record,
    &ActionToolkitLiveOpFeatureDefinition::Record,
    &CoinDonationLiveOpFeatureDefinition::Record,
    &GoalListLiveOpFeatureDefinition::Record,
    &CollectionGoalListLiveOpFeatureDefinition::Record,
    &ShopGoalListLiveOpFeatureDefinition::Record,
    &ShopSlotDefinition::Record,
    &GoalTrackerLiveOpComponent::Record,
    &GoalTrackerProgressFlyItemIndicatorComponent::Record,
    &GoalTrackerProgressQuestTooltipIndicatorComponent::Record,
    &GoalStringFormatLiveOpComponent::Record,
    &AbstractLeaderboardLiveOpFeatureDefinition::Record,
    &LocalLeaderboardLiveOpFeatureDefinition::Record,
    &RankedRewardsLiveOpFeatureDefinition::Record,
    &LeaderboardRewardSetting::Record,
    &CoinDonationSettings::Record,
    &LiveOpCharacterTextOptions::Record,
    &LocStringRef::Record,
    &SecondBoardLiveOpComponent::Record,
    &CoreBackgroundOverrideComponent::Record,
    &DynamicCharacterLiveOpComponent::Record,
    &AssetPackageLiveOpComponent::Record,
    &LiveOpExtraAssetsDataComponent::Record,
    &LiveOpInjectionInterfaceComponent::Record,
    &RewardModifiersLiveOpComponent::Record,
    &LeaderboardDataComponent::Record,
    &LiveOpCutscenesComponent::Record,
    &LiveOpNotificationComponent::Record,
    &LiveOpTutorialsComponent::Record,
    &LiveOpCutscenes::Record,
    &EndOfContentCutscenes::Record,
    &LiveOpBoardCutscenes::Record,
    &LiveOpSeasonPassCutscenes::Record,
    &LiveOpSeasonPassCutscenesIds::Record,
    &LiveOpSeasonPassCutsceneEntry::Record,
    &LiveOpSeasonPassCutsceneIdEntry::Record,
    &LiveOpGoodCauseCutscenes::Record,
    &LiveOpConditionalCutscenes::Record,
    &Cutscene::Record,
    &ProgressionCutscene::Record,
    &ConditionalCutscene::Record,
    &AbstractLiveOpDataComponentDefinition::Record,
    &LiveOpStartingPhaseRewardComponent::Record,
    &LiveOpCompletedPhaseRewardComponent::Record,
    &UICharacterTextLiveOpComponent::Record,
    &InfoPopupLiveopComponent::Record,
    &AbstractLiveOpFeatureDefinition::Record,
    &AbstractIdentifiedLiveOpFeatureDefinition::Record,
    &AbstractConditionalIdentifiedLiveOpFeatureDefinition::Record,
    &LiveOpFeatureId::Record,
    &AbstractLiveOpGoalDefinition::Record,
    &CollectionGoalDefinition::Record,
    &RewardTierGoalDefinition::Record,
    &MilestoneGoalDefinition::Record,
    &LiveOpConditionalRewardItem::Record,
    &LiveOpThemeId::Record,
    &LiveOpEventId::Record,
    &LiveOpCutsceneId::Record,
    &LiveOpShopItemId::Record,
    &GameplayMergePathId::Record,
    &LiveOpItemDefinitionsComponent::Record,
    &LiveOpShopItemDefinitionData::Record,
    &LiveOpCutsceneDefinitionData::Record,
    &GameplayMergePathDefinitionData::Record,
    &AbstractLiveOpLogicDefinition::Record,
    &GoalBasedLiveOpLogicDefinition::Record,
    &GoalWithShopLiveOpLogicDefinition::Record,
    &LeaderboardOfflineLiveOpLogicDefinition::Record,
    &SeasonPassLiveOpLogicDefinition::Record,
    &ShopLiveOpLogicDefinition::Record,
    &RewardBehaviourConfig::Record,
    &AbstractNotificationDefinition::Record,
    &NotificationDefinition::Record,
    &RandomizedNotificationDefinition::Record,
    &AbstractNotificationTrigger::Record,
    &EventOffsetNotificationTrigger::Record,
    &TimeOffsetNotificationTrigger::Record,
    &ScheduleTimeNotificationTrigger::Record,
    &AbstractLiveOpExtraAssets::Record,
    &LeaderboardStartPhaseAssets::Record,
    &LeaderboardRunningPhaseAssets::Record,
    &LeaderboardCompletedPhaseAssets::Record,
    &BoardRunningPhaseAssets::Record,
    &SeasonPassRunningPhaseAssets::Record,
    &GoodCauseRunningPhaseAssets::Record,
    &AbstractLiveOpPhaseDefinition::Record,
    &CurrencyResetSetting::Record,
    &AbstractLiveOpTargetDefinition::Record,
    &AbstractLiveOpActivationControlDefinition::Record,
    &LiveOpPresentationRuleId::Record,
    &AbstractLiveOpPresentationRuleDefinition::Record,
    &LiveOpPresentationRuleDefinition::Record,
    &ConditionalLiveOpActivationControlDefinition::Record,
    &AbstractLiveOpScheduleDefinition::Record,
    &AbstractLiveOpTimeSchedule::Record,
    &AbstractLiveOpCalendarSchedule::Record,
    &LiveOpRepeatingSchedule::Record,
    &LiveOpCalendarSchedule::Record,
    &LiveOpEndOfContentSchedule::Record,
    &LiveOpCalendarEvent::Record,
    &EndOfContentLiveOpCalendarEvent::Record,
    &LiveOpsDatabase::Record,
    &LiveOpSettings::Record,
    &AbstractMilestonePoolLogic::Record,
    &MilestonePoolLiveOpFeatureDefinition::Record,
    &RandomMilestonePoolLogic::Record,
    &AbstractQuestsLiveOpFeatureDefinition::Record,
    &QuestSet::Record,
    &MetaItemPreviewPopupReferenceComponent::Record,
    &RewardOverrideComponent::Record,
    &AbstractRewardTiersLiveOpFeatureDefinition::Record,
    &RewardTiersLiveOpFeatureDefinition::Record,
    &BonusBankRewardTiersLiveOpFeatureDefinition::Record,
    &IncrementCurrencyLiveOpFeatureDefinition::Record,
    &AbstractScheduleOccurrenceStateOverwrite::Record,
    &ScheduleDeliveryData::Record,
    &AbstractScheduleTemplateDefinition::Record,
    &LiveOpScheduleTemplateDefinition::Record,
    &AbstractScheduleSegmentationData::Record,
    &LiveOpScheduleSegmentationData::Record,
    &AbstractScheduleOccurrenceDefinition::Record,
    &LiveOpScheduleOccurrenceDefinition::Record,
    &EndOfContentScheduleOccurrenceDefinition::Record,
    &RuntimeScheduleOccurrenceStateOverride::Record,
    &ScheduleTemplateOverwrite::Record,
    &SeasonPassLiveOpFeatureDefinition::Record,
    &SeasonPassGoalPopupDefinition::Record,
    &SeasonPassGoalConfirmationPopupData::Record,
    &TrackerLiveOpFeatureDefinition::Record,
    &SurveyLiveOpFeatureDefinition::Record,
    &LocalisationDatabase::Record,
    &LocAssetDefinition::Record,
    &GenericLoc::Record,
    &InPlaceLocalisableText::Record,
    &InPlaceLocalisedText::Record,
    &CharacterDefinition::Record,
    &ChacterBodyDefinition::Record,
    &CharacterPortraitDefinition::Record,
    &CharacterTempChatHead::Record,
    &CustomerConfig::Record,
    &CriticConfig::Record,
    &CustomerLocation::Record,
    &DynamicMapCharacterConfig::Record,
    &EntrypointDefinition::Record,
    &DeeplinkDefinition::Record,
    &FeatureDefinition::Record,
    &FeatureTutorial::Record,
    &GenericCustomerDefinition::Record,
    &LoadingScreenDefinition::Record,
    &MapAreaDefinition::Record,
    &ConditionalMapAreaDefinition::Record,
    &MapSpriteAtlasDefinition::Record,
    &SpecifiedMapSpriteAtlasDefinition::Record,
    &MapToolConfig::Record,
    &MapObjectDefinition::Record,
    &MapTemplateObjectDefinition::Record,
    &MapSceneObjectDefinition::Record,
    &MapMaterialOverrideDefinition::Record,
    &MapSceneDefinition::Record,
    &MapSectionDefinition::Record,
    &MapUpgradeDefinition::Record,
    &MapUpgradeOption::Record,
    &MapUpgradeToggleList::Record,
    &MapUpgradeIcon::Record,
    &MapUpgradeIconConfig::Record,
    &WorldMarker::Record,
    &CallACustomerSettings::Record,
    &CostBehaviour::Record,
    &AbstractCustomerOrderDefinition::Record,
    &CustomerOrderDefinition::Record,
    &StoryCustomerOrderDefinition::Record,
    &TimedCustomerOrderDefinition::Record,
    &CustomerOrderReferenceDefinition::Record,
    &EntityCustomerOrderItemDefinition::Record,
    &OrderGenerationSettings::Record,
    &OrderGenerationSlot::Record,
    &ExclusionDifficulty::Record,
    &AbstractOrderSettings::Record,
    &LegacyOrderSettings::Record,
    &DefaultOrderSettings::Record,
    &CustomerOrderSlotDefinition::Record,
    &CustomerProceduralOrderSlotDefinition::Record,
    &CustomerTimedProceduralOrderSlotDefinition::Record,
    &OrderCooldownSettings::Record,
    &ProceduralSlotMappingItem::Record,
    &TimedProceduralSlotMappingItem::Record,
    &TimedProceduralOrderScheduleMappingItem::Record,
    &PlayerLevelDataDefinition::Record,
    &PlayerLevelTimelineDefinition::Record,
    &PlayerLevelCollectionDefinition::Record,
    &PlayerLevelDefinition::Record,
    &ProgressionExperienceSettings::Record,
    &ProgressionDatabase::Record,
    &PackageDatabase::Record,
    &PackageDownloadSettings::Record,
    &PackageGenerationSettings::Record,
    &StoryCustomerPackageGenerationSettings::Record,
    &AssetPackageDefinition::Record,
    &FeaturePackageDefinition::Record,
    &AbstractTrackerDefinition::Record,
    &DailyQuestDefinition::Record,
    &DailyQuestChainDefinition::Record,
    &DailyQuestMilestoneDefinition::Record,
    &DailyQuestList::Record,
    &CurrencyTrackerDefinition::Record,
    &CurrencyTrackerData::Record,
    &RewardSourceData::Record,
    &CurrencySpentTrackerDefinition::Record,
    &CurrentCurrencyTrackerDefinition::Record,
    &RewardTrackerDefinition::Record,
    &BubbleSpendTrackerDefinition::Record,
    &StoreItemSpendTrackerDefinition::Record,
    &BoardLogic::Record,
    &ChainedQuestDefinition::Record,
    &QuestDatabase::Record,
    &QuestDefinition::Record,
    &QuestList::Record,
    &SynchronisedQuest::Record,
    &TrackerAssetDefinition::Record,
    &QuestTrackerAssets::Record,
    &ABTestDefinition::Record,
    &AbstractABTestVariantDefinition::Record,
    &ABTestVariantConfiguration::Record,
    &BubbleDefinition::Record,
    &BubbleSettings::Record,
    &CSVExportDefinition::Record,
    &EnvironmentRemoteData::Record,
    &CustomerSupportSettings::Record,
    &PlayerSupportConfig::Record,
    &PlayerSupportUrls::Record,
    &SocialLinkSettings::Record,
    &CutsceneSettings::Record,
    &TutorialSettings::Record,
    &DailyQuestSettingsDefinition::Record,
    &DailyQuestSettings::Record,
    &DeviceScreenDefinition::Record,
    &GameplayModuleSettings::Record,
    &HapticSettings::Record,
    &HapticSetting::Record,
    &InGameSurveySettings::Record,
    &InGameSurveyDefinition::Record,
    &InGameSurveyAnswer::Record,
    &InboxMessageDefinition::Record,
    &InboxMessageStatus::Record,
    &PlayerInboxMessagesStatus::Record,
    &InboxSettings::Record,
    &InboxTagDefinition::Record,
    &InboxIconDefinition::Record,
    &KeyValueProperty::Record,
    &MetaModuleSettings::Record,
    &MiniMetaModuleSettings::Record,
    &MoveHintSettings::Record,
    &AbstractNotification::Record,
    &TimeRelativeNotification::Record,
    &PlayerAvatarIconDefinition::Record,
    &PlayerProfileSettings::Record,
    &ScreenBannerSettings::Record,
    &AbstractPlayerSegmentDefinition::Record,
    &AbstractConditionalSegmentDefinition::Record,
    &SkerrinSegmentDefinition::Record,
    &RewardConversion::Record,
    &CurrencyToCurrencyConversion::Record,
    &CurrencyToGameEntityConversion::Record,
    &CurrencyToRewardPoolConversion::Record,
    &CurrencyToCurrencyThresholdConversion::Record,
    &CurrencyConstantConversion::Record,
    &EffortToGameEntityConversion::Record,
    &EffortToCurrencyThresholdConversion::Record,
    &CurrencyToGameEntityThreshold::Record,
    &CurrencyToRewardPoolThreshold::Record,
    &CurrencyToCurrencyThreshold::Record,
    &RewardModifierDefinition::Record,
    &GlobalRewardModifiers::Record,
    &SaveSystemSettings::Record,
    &ForceUpdateSettings::Record,
    &SettingsDatabase::Record,
    &AdsDatabase::Record,
    &InboxLocalisedText::Record,
    &InboxInPlaceLocalisableText::Record,
    &ShellDataDatabase::Record,
    &TipJarDatabase::Record,
    &SocialDatabase::Record,
    &SkinDatabase::Record,
    &BootstrapAssetsDefinition::Record,
    &AssetBundleSettings::Record,
    &SurveyOfferBehaviour::Record,
    &SurveyDefinition::Record,
    &SurveyLocalisedUrl::Record,
    &TimedSurveyOfferBehaviour::Record,
    &PlayerLevelSurveyOfferBehaviour::Record,
    &TimerDefinition::Record,
    &RechargeTimerDefinition::Record,
    &EnergyRechargeTimerDefinition::Record,
    &UnlimitedEnergyTimerDefinition::Record,
    &SaleTimerDefinition::Record,
    &UnlimitedSinglePreLevelBoosterTimerDefinition::Record,
    &UnlimitedCrossPreLevelBoosterTimerDefinition::Record,
    &Unlimited3x3PreLevelBoosterTimerDefinition::Record,
    &TimerModelConfiguration::Record,
    &TipJarTimerDefinition::Record,
    &UIContainerIdentifier::Record,
    &UIIdentifiedContainerData::Record,
    &InjectedInterfaceDefinition::Record,
    &InjectedInterfaceObjectDefinition::Record,
    &UISettings::Record,
    &ContentDatabase::Record,
    &MapDatabase::Record,
    &ConditionalComponentDataStructure::Record,
    &ErrorReportingRejectionRules::Record,
    &ErrorReportingRejectionRule::Record,
    &SkinObjectDefinition::Record,
    &PackageDependentSkinObjectDefinition::Record,
    &AbstractSkinKV::Record,
    &GiftLinkDefinition::Record,
    &ShopDefinition::Record,
    &SectionShopDefinition::Record,
    &CustomItemShopDefinition::Record,
    &CustomItemShopSlotDefinition::Record,
    &ShopSection::Record,
    &RefreshableShopSection::Record,
    &TipJarDefinition::Record,
    &TipJarConfig::Record,
    &TipJarMilestones::Record,
    &AbstractActivationControlDateRange::Record,
    &AbstractStoreActivationControlDefinition::Record,
    &StoreOfferId::Record,
    &TriggerActivationControlDefinition::Record,
    &ConditionalActivationControlDefinition::Record,
    &UniqueOfferActivationControlDefinition::Record,
    &ActivationControlAbsoluteDateRange::Record,
    &ActivationControlRelativeDateRange::Record,
    &ActivationControlRelativeLiveOpDateRange::Record,
    &DateTimeRelative::Record,
    &DynamicBankProductDefinition::Record,
    &MockMetadata::Record,
    &DynamicPricePointDefinition::Record,
    &BankProductAssetDetailDefinition::Record,
    &AbstractBankProductDefinition::Record,
    &BankProductDefinition::Record,
    &BankOfferABTestDefinition::Record,
    &BankSectionDefinition::Record,
    &AbstractCompositeListSelectionLogic::Record,
    &AbstractCompositeStoreProductDefinition::Record,
    &AbstractStoreProductDefinition::Record,
    &CompositeListProductDefinition::Record,
    &CompositeBoardItemsListProductDefinition::Record,
    &StoreBoardItemResultItemDefinition::Record,
    &StorePresentationRuleTrigger::Record,
    &AbstractStorePresentationRuleDefinition::Record,
    &AbstractStorePricePointDefinition::Record,
    &StorePricePointDefinition::Record,
    &AbstractProductPresenceDefinition::Record,
    &StoreBankPopupSettings::Record,
    &StoreAnalyticsSettings::Record,
    &RealCostDefinition::Record,
    &CurrencyCostDefinition::Record,
    &AdCostDefinition::Record,
    &AbstractStorePlacementFeatureDefinition::Record,
    &AbstractStorePlacementDefinition::Record,
    &PresencePlacementDefinition::Record,
    &BankSectionPlacementDefinition::Record,
    &RefreshCyclePlacementFeatureDefinition::Record,
    &SortPiorityPlacementFeatureDefinition::Record,
    &ProductProxyPlacementFeatureDefinition::Record,
    &SaleStartRequirements::Record,
    &StorePopupSettings::Record,
    &BankSectionConfig::Record,
    &StoreProductDefinition::Record,
    &BundleProductDefinition::Record,
    &ItemProductDefinition::Record,
    &StoreDeliverableWithAmount::Record,
    &DeliverableItemDefinition::Record,
    &TimedSale::Record,
    &OfferTrackProductDefinition::Record,
    &LegacyStoreConversionConfiguration::Record,
    &StoreLegacyProductMapping::Record,
    &MorningTriggerSettings::Record,
    &StoreValueCalloutSettings::Record,
    &StoreValueCalloutSettingsItem::Record,
    &ProductList::Record,
    &DailyOfferList::Record,
    &DailyOfferSettings::Record,
    &BoardItemShopSettings::Record,
    &BoardItemShopSlotDefinition::Record,
    &FreeItemShopSettings::Record,
    &MetaItemShopDefinition::Record,
    &MetaItemShopSlotDefinition::Record,
    &ActionToolKitPopupContent::Record,
    &ActionToolKitPopupTextItem::Record,
    &ActionToolKitPopupImageItem::Record,
    &ProgressionResponderDefinition::Record,
    &ProgressionResponderLocation::Record,
    &CharacterIdleConfig::Record,
    &CharacterIdlePose::Record,
    &RecolorConfig::Record,
    &ColorPalette::Record,
    &ColorMapping::Record,
    &HighlightShadow::Record,
    &RewardItem::Record,
    &RewardDefinition::Record,
    &SupportGiftsDto::Record,
    &RewardItemTimer::Record,
    &RewardMapArea::Record,
    &RewardItemShopItem::Record,
    &RewardItemCutscene::Record,
    &RewardItemGameEntity::Record,
    &RewardItemSupportGameEntity::Record,
    &RewardItemSupportShopItem::Record,
    &RewardItemSupportProgressionAdjustment::Record,
    &RewardItemLiveOpPoints::Record,
    &RewardItemSupportCurrencySpentAdjustment::Record,
    &RewardItemGenericAsset::Record,
    &RewardItemStorage::Record,
    &ShopItemDefinition::Record,
    &ShopItemDefinitionUpgradeOption::Record,
    &StoryProgressionDataDefinition::Record,
    &StoryProgressionTimelineDefinition::Record,
    &StoryProgressionDayDefinition::Record,
    &StoryProgressionDayItemDefinition::Record,
    &DayOutroDataDefinition::Record,
    &DayIntroDataDefinition::Record,
    &DayTaskDataDefinition::Record,
    &ProgressionConfig::Record,
    &TutorialCommandAnimateAcrossGridTiles::Record,
    &TutorialCommand::Record,
    &TutorialCommandConfigure::Record,
    &TutorialConfig::Record,
    &TutorialConfigText::Record,
    &TutorialConfigSprite::Record,
    &TutorialConfigAnimation::Record,
    &AbstractTutorialMappingDefinition::Record,
    &TutorialConfiguration::Record,
    &TutorialCommandAnimateAcrossGridTilesDefaultSetting::Record,
    &TutorialMappingDefinition::Record,
    &TutorialIdentifier::Record,
    &AbstractTutorialDefinition::Record,
    &HintDefinition::Record,
    &TutorialDefinition::Record,
    &TutorialStep::Record,
    &TutorialCommandShowArrow::Record,
    &TutorialCommandMask::Record,
    &TutorialObject::Record,
    &GameEntityDto::Record,
    &GameplayBonusItemModelDto::Record,
    &GameplayCallACustomerDto::Record,
    &GameplayBoardTrackingModelDto::Record,
    &GameplayInventoryModelDto::Record,
    &GameplayItemQueueModelDto::Record,
    &GameplayBoardModelDto::Record,
    &GameplayItemDiscoveryModelDto::Record,
    &GameplayGlobalTallyModelDto::Record,
    &GameplayQueueStateDto::Record,
    &GameplayModelDto::Record,
    &GameplayBoardDto::Record,
    &GameplayOrdersModelDto::Record,
    &PlayerLevelOrderProgressDto::Record,
    &IdentifiedOrdersProgressDto::Record,
    &TimedOrdersProgressDto::Record,
    &PredefinedGameplayOrderDto::Record,
    &ProceduralGameplayOrderDto::Record,
    &TimedProceduralGameplayOrderDto::Record,
    &GameplayOrderCooldownDto::Record,
    &GameEntityRewardDto::Record,
    &GameplayOrderGenerationDto::Record,
    &GenerationData::Record,
    &DifficultyData::Record,
    &GameplaySpawnQueueModelDto::Record,
    &LeaderboardModelDto::Record,
    &LocalLeaderboardDto::Record,
    &LocalLeaderboardPlayerDto::Record,
    &AdsModelDto::Record,
    &AdRecordDto::Record,
    &CoreStateDiffTrackingDto::Record,
    &CoreStateDiffTrackingBoardDto::Record,
    &MergeCoreStateDiffObjectDto::Record,
    &MergeCoreStateDiffEnergyEarnedDto::Record,
    &CloudSaveMetadataDto::Record,
    &IdentityLinkageDto::Record,
    &CollectionModelDto::Record,
    &CollectionCardDto::Record,
    &CollectionRoomDto::Record,
    &AbstractCollectionHistoryDto::Record,
    &PackCollectionHistoryDto::Record,
    &PrestigePurchaseCollectionHistoryDto::Record,
    &CurrencyModelDto::Record,
    &CurrencyValueDto::Record,
    &DailyQuestModelDto::Record,
    &DropModelDto::Record,
    &DropBagRecordDto::Record,
    &CustomerModelDto::Record,
    &CustomerAtTableDto::Record,
    &ItemShopModelDto::Record,
    &ItemShopPurchaseRecordDto::Record,
    &LiveOpEventDto::Record,
    &LiveOpIterationDto::Record,
    &LiveOpEventBoardDto::Record,
    &AbstractLiveOpFeatureDto::Record,
    &LiveOpGoalRecordDto::Record,
    &AbstractLiveOpLogicDto::Record,
    &GoalBasedLiveOpLogicDto::Record,
    &GoalWithShopLiveOpLogicDto::Record,
    &LeaderboardBasedLiveOpLogicDto::Record,
    &SeasonPassLiveOpLogicDto::Record,
    &SeasonPassQuestDto::Record,
    &LiveOpOccurenceDto::Record,
    &LiveOpRepeatedOccurenceDto::Record,
    &LiveOpCalendarOccurenceDto::Record,
    &LiveOpExecutionRecord::Record,
    &LiveOpRepeatedExecutionRecord::Record,
    &LiveOpCalendarExecutionRecord::Record,
    &LiveOpPhaseDto::Record,
    &LiveOpPurchaseDataDto::Record,
    &LiveOpPurchaseRecord::Record,
    &AbstractLiveOpResultDto::Record,
    &LiveOpResultGoalDto::Record,
    &LiveOpResultLeaderboardDto::Record,
    &LocalLeaderboardResultPlayer::Record,
    &LiveOpResultItemStoreDto::Record,
    &LiveOpResultShopDto::Record,
    &LiveOpsModelDto::Record,
    &LiveOpsPersistentDataDto::Record,
    &EnergyRefillCostDto::Record,
    &FeedTheDogModelDto::Record,
    &MapUpgradeModelDto::Record,
    &MapUpgradeRecordDto::Record,
    &MapAreaRecordDto::Record,
    &MetaInteractionTrackingDto::Record,
    &CharacterInteractionTrackingPair::Record,
    &MonetisationModelDto::Record,
    &MonetisationRegistryDto::Record,
    &MonetisationRegistryObjectDto::Record,
    &MonetisationObjectRecordDto::Record,
    &MonetisationObjectActivationRecordDto::Record,
    &MonetisationObjectSeenRecordDto::Record,
    &MonetisationObjectPurchasedRecordDto::Record,
    &MonetisationObjectDailyRecordDto::Record,
    &MonetisationRegistryPresentationRuleDto::Record,
    &MonetisationRegistryActivationRecordDto::Record,
    &MonetisationRegistryPurchaseRecordDto::Record,
    &PendingMetaRewardsDto::Record,
    &PendingMetaRewardItemDto::Record,
    &LiveOpCutsceneDataDto::Record,
    &PlayerBehaviourModelDto::Record,
    &BehaviourSessionDto::Record,
    &ForceUpdateNotification::Record,
    &BehaviourPropertiesDto::Record,
    &PlayerFeaturesModelDto::Record,
    &PlayerModelDto::Record,
    &ProgressionModelDto::Record,
    &StringReplacement::Record,
    &PurchasesModelDto::Record,
    &BankCatalogDto::Record,
    &BankProductStateDto::Record,
    &LiveOpBankCatalogDto::Record,
    &ProductShuffleListDto::Record,
    &QuestDto::Record,
    &AbstractQuestDto::Record,
    &DailyQuestDto::Record,
    &RegistryModelDto::Record,
    &LiveOpsRegistryModelDto::Record,
    &ScheduleModelDto::Record,
    &ScheduleOccurrenceDto::Record,
    &PlayerTraitHistoryDto::Record,
    &SegmentationModelDto::Record,
    &PlayerTraitDto::Record,
    &PlayerTraitInt::Record,
    &PlayerTraitIntHistoryDto::Record,
    &DynamicPresentationRuleStateDTO::Record,
    &StorePlacementStateDTO::Record,
    &RefreshCyclePlacementFeatureDefinitionStateDTO::Record,
    &AbstractStorePlacementFeatureStateDTO::Record,
    &StorePresentationRuleStateDTO::Record,
    &CompositeProductStateDTO::Record,
    &StoreProductStateDTO::Record,
    &DynamicBoardItemProductFeatureStateDTO::Record,
    &StockProductFeatureStateDTO::Record,
    &AbstractStoreProductFeatureStateDTO::Record,
    &StorePurchaseRecordDto::Record,
    &SurveyModelDto::Record,
    &SurveyOfferDto::Record,
    &SurveyOfferPlayerLevelDto::Record,
    &TimersModelDto::Record,
    &TimerStateDto::Record,
    &ServerTimerStateDto::Record,
    &TimedCustomerSchedulesDto::Record,
    &TipJarModelDto::Record,
    &TokenShopModelDto::Record,
    &TitleDataModelDto::Record,
    &TitleDataModelKVPDto::Record,
    &TutorialModelDto::Record,
    &ABTestModelDto::Record,
    &TestStateDto::Record,
};
}
