/*
 * Holds the state of one switchable feature and its place in a tree of features. What content
 * defines, what the backend overrides and what the conditions last said are kept apart and put
 * together at each question. The model feeds them in through the setters; other code keeps a
 * pointer, asks IsActive and listens to onActiveChanged. The constants are ids by which code finds
 * its features.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/Event.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Declared only, which is why the destructor and definition() have their bodies in the source
// file.
class FeatureDefinition;

// The name of a feature, as content and the backend know it.
using GameFeatureId = std::string;

// A part of the game that can be switched off: by content, by conditions there, or by the backend. It is on
// only while the feature that it belongs to is on as well.
class GameFeature final : public Object {
 public:
  // Starts out inactive, without definition, override or parent. These may arrive in any order.
  explicit GameFeature(GameFeatureId id) : m_id(std::move(id)) {}
  ~GameFeature() override;

  // May have become active, or have ceased to be.
  Event<GameFeature&> onActiveChanged;

  // Refers to the feature's own text, so it is good for as long as the feature lives.
  const GameFeatureId& id() const { return m_id; }
  // Null for one that content does not have; such a feature is never active.
  const FeatureDefinition* definition() const;
  // Null at the top of the tree.
  GameFeature* parentFeature() const { return m_parentFeature; }

  // Whether it may be on at all: what the backend says, or else content.
  bool IsEnabled() const;
  // Needs three things at once: an active parent, if there is one, IsEnabled, and a yes from the
  // conditions. An override of true therefore doesn't get round the start and end conditions.
  bool IsActive() const;
  // Under which name the player's own choice about the feature is remembered on this device. Content may name
  // several, by key.
  std::string GetPlayerPrefKey(const std::string& key = {}) const;
  // Shows the combined results first and then the parts they are made of, so a log tells which
  // part keeps a feature off.
  std::string ToString() const;

  // For the model.
  void SetDefinition(const Ref<FeatureDefinition>& definition);
  // Takes the answer of the conditions alone. Setting the same value again tells nobody.
  void SetActive(bool isActive);
  // Tells nobody. IsActive heeds the new value at once, but m_active follows with the next
  // evaluation, so the model evaluates right after setting overrides.
  void SetRemoteActivationOverride(std::optional<bool> isEnabled) { m_remoteActivationOverride = isEnabled; }
  // False when that would make the feature its own parent.
  bool AddChildFeature(GameFeature& feature);

  // Each constant must equal the id in content letter for letter, as ids are compared exactly. A
  // misspelt one raises no error: IsFeatureActive just answers false. In the backend's title data
  // the same id stands behind "feature_", so this one is "feature_ABTest-Feature".
  static constexpr const char* ABTest_Feature = "ABTest-Feature";
  static constexpr const char* ANRInvestigations_OnPause_DisableCloudSave =
      "ANRInvestigations-OnPause-DisableCloudSave";
  static constexpr const char* ANRInvestigations_OnPause_DisableMetaUnload =
      "ANRInvestigations-OnPause-DisableMetaUnload";
  // A name creates no tie between features; parents come from the definitions in content.
  static constexpr const char* ANRInvestigations_Parent = "ANRInvestigations-Parent";
  static constexpr const char* Ads_AllAds = "Ads-AllAds";
  static constexpr const char* Ads_BubbleUnlock = "Ads-BubbleUnlock";
  static constexpr const char* Ads_EnergyDiscount = "Ads-EnergyDiscount";
  static constexpr const char* Ads_EnergyRefresh = "Ads-EnergyRefresh";
  static constexpr const char* Ads_GeneratorSpeedup = "Ads-GeneratorSpeedup";
  static constexpr const char* Ads_StoreItem = "Ads-StoreItem";
  static constexpr const char* Ads_StoreRefresh = "Ads-StoreRefresh";
  static constexpr const char* Analytics_ClearDBOnRepeat = "Analytics-ClearDBOnRepeat";
  static constexpr const char* CallACustomer_Feature = "CallACustomer-Feature";
  // Written without a hyphen, unlike the ids around it, so the key in the title data is
  // "feature_CollectionFeature".
  static constexpr const char* CollectionFeature = "CollectionFeature";
  static constexpr const char* Content_GenericCustomers = "Content-GenericCustomers";
  static constexpr const char* Core_ShowGeneratorTimers = "Core-ShowGeneratorTimers";
  static constexpr const char* Core2_Bubbles2 = "Core2-Bubbles2";
  static constexpr const char* Core2_Parent = "Core2-Parent";
  static constexpr const char* EndOfContent_FinalDayCostMultiplier = "EndOfContent-FinalDayCostMultiplier";
  static constexpr const char* EndOfContent_StarExchange = "EndOfContent-StarExchange";
  static constexpr const char* LiveOps_Feature = "LiveOps-Feature";
  static constexpr const char* LiveOps_Schedule = "LiveOps-Schedule";
  static constexpr const char* Meta_DailyQuests = "Meta-DailyQuests";
  static constexpr const char* MetaTakeover_Pride2023 = "MetaTakeover-Pride2023";
  static constexpr const char* MiniShop_Feature = "MiniShop-Feature";
  static constexpr const char* Monetisation_Feature = "Monetisation-Feature";
  static constexpr const char* Settings_AskToTrackAtStartup = "Settings-AskToTrackAtStartup";
  static constexpr const char* Settings_InGameSurveys = "Settings-InGameSurveys";
  static constexpr const char* Settings_Inbox = "Settings-Inbox";
  static constexpr const char* Settings_IndicateLinkage = "Settings-IndicateLinkage";
  static constexpr const char* Settings_MetaReloadOnSessionExpiry = "Settings-MetaReloadOnSessionExpiry";
  static constexpr const char* Settings_DovraneID = "Settings-DovraneID";
  static constexpr const char* Settings_Surveys = "Settings-Surveys";
  static constexpr const char* Settings_UseDelayedQuitMethod = "Settings-UseDelayedQuitMethod";
  static constexpr const char* Store_BundleDealsPopup = "Store-BundleDealsPopup";
  static constexpr const char* Store_CatalogArcadeBoardItems = "Store-CatalogArcadeBoardItems";
  static constexpr const char* Store_CatalogBoardItems = "Store-CatalogBoardItems";
  static constexpr const char* Store_CatalogDailyOffers = "Store-CatalogDailyOffers";
  static constexpr const char* Store_CatalogDailySupplies = "Store-CatalogDailySupplies";
  static constexpr const char* Store_CatalogDynamic = "Store-CatalogDynamic";
  static constexpr const char* Store_CatalogMilestoneOffers = "Store-CatalogMilestoneOffers";
  static constexpr const char* Store_CatalogTimedCustomer = "Store-CatalogTimedCustomer";
  static constexpr const char* Store_CatalogToyshopBoardItems = "Store-CatalogToyshopBoardItems";
  static constexpr const char* Store_DynamicPricePoints = "Store-DynamicPricePoints";
  static constexpr const char* Store_DynamicPricePointsCleanup = "Store-DynamicPricePointsCleanup";
  // IsFeatureActive with such an id adds nothing to the model, whereas GetFeature makes the
  // feature if it isn't there yet.
  static constexpr const char* Store_Feature = "Store-Feature";
  static constexpr const char* Store_Maintenance = "Store-Maintenance";
  static constexpr const char* Store_ManuallyTriggeredOffers = "Store-ManuallyTriggeredOffers";
  static constexpr const char* Store_NewSessionSalePopups = "Store-NewSessionSalePopups";
  static constexpr const char* Store_OutOfEnergyChaser = "Store-OutOfEnergyChaser";
  static constexpr const char* Store_TipJar = "Store-TipJar";
  static constexpr const char* Store_TipJarChaser = "Store-TipJarChaser";
  static constexpr const char* TimedCustomers_Continue = "TimedCustomers-Continue";
  static constexpr const char* TimedCustomers_Feature = "TimedCustomers-Feature";
  static constexpr const char* Timers_ServerTimeForSkippers = "Timers-ServerTimeForSkippers";
  // The order of the constants has no effect; features are found by their text.
  static constexpr const char* Error_AllFeatures = "Error-AllFeatures";
  static constexpr const char* Error_ANR = "Error-ANR";
  static constexpr const char* Error_CrashLogEnabled = "Error-CrashLogEnabled";
  static constexpr const char* Error_ExtendedLog = "Error-ExtendedLog";
  static constexpr const char* Error_SupportToCrashLogEnabled = "Error-SupportToCrashLogEnabled";
  static constexpr const char* Error_ModelData = "Error-ModelData";
  static constexpr const char* Error_OOM = "Error-OOM";
  static constexpr const char* Error_ScreenShots = "Error-ScreenShots";
  static constexpr const char* Error_PerformanceMomentTracking = "Error-PerformanceMomentTracking";
  static constexpr const char* Error_PerformanceTracking = "Error-PerformanceTracking";
  static constexpr const char* Performance_MemoryReporterService = "Performance-MemoryReporterService";
  static constexpr const char* Logging_VerboseAds = "Logging-VerboseAds";

 private:
  // Passes a turn of this feature on to all below it that are on by their own conditions, level by
  // level.
  void tellActiveChildren();

  // Fixed for life, because the model's map finds the feature under it and SetDefinition checks
  // definitions against it.
  const GameFeatureId m_id;
  Ref<FeatureDefinition> m_definition;
  // Kept in step with m_parentFeature of each child by AddChildFeature, which changes both sides
  // together.
  std::vector<GameFeature*> m_childFeatures;  // the model owns them all
  GameFeature* m_parentFeature = nullptr;
  // Says nothing about the parent or the override, so others must ask IsActive. It starts as
  // false, so the first evaluation that finds the feature due counts as a turn.
  bool m_active = false;  // by the conditions
  // Empty is not the same as false: empty leaves the choice to content, false switches the feature
  // off whatever content says.
  std::optional<bool> m_remoteActivationOverride;
};

}  // namespace mirrowen
