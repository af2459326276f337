#pragma once

#include "content/framework/VeskDatabase.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class CutsceneDefinition;
class DataCondition;
class MapSpriteAtlasDefinition;
class StoryProgressionDayDefinition;

// The assets of a stretch of the story. Packages are fetched ahead of the player in the order of their index.
class AssetPackageDefinition : public VeskTableItem {
 public:
  std::vector<VeskItemReference<StoryProgressionDayDefinition>> m_days;
  std::vector<VeskItemReference<CutsceneDefinition>> m_cutscenes;
  std::vector<VeskItemReference<MapSpriteAtlasDefinition>> m_spriteAtlases;
  int32_t m_packageIndex = 0;
  bool m_remote = false;
  int32_t m_priority = 0;
  MIRROWEN_RECORD(AssetPackageDefinition, VeskTableItem)
};

// The assets of a feature or a live event. One that is not remote ships with the game.
class FeaturePackageDefinition : public VeskTableItem {
 public:
  bool m_remote = false;
  std::vector<VeskItemReference<FeaturePackageDefinition>> m_basePackages;  // needed with it
  // It is fetched in the background once the first hold, and at once when the others do; never without
  // conditions.
  std::vector<Ref<DataCondition>> m_preDownloadConditions;
  std::vector<Ref<DataCondition>> m_forceDownloadConditions;
  std::vector<VeskItemReference<VeskTableItem>> m_items;
  std::vector<VeskItemReference<VeskTableItem>> m_gameEntitiesAddedByGeneration;
  std::vector<std::string> m_allCMSItemsInTableAtPath;
  bool m_isBootstrapAssets = false;
  MIRROWEN_RECORD(FeaturePackageDefinition, VeskTableItem)
};

// All that a row asks for anywhere below it, in that order, also more than once.
std::vector<FeaturePackageDefinition*> FindAllNestedFeaturePackageDefinitions(VeskTableItem& row);

class PackageDownloadSettings : public VeskItem {
 public:
  int32_t m_progressionPackageBuffer = 3;  // how many story packages are fetched ahead
  MIRROWEN_RECORD(PackageDownloadSettings, VeskItem)
};

class StoryCustomerPackageGenerationSettings : public VeskItem {
 public:
  int32_t m_storyCustomerStartPlayerLevelMaxNonRemoteLimit = 0;
  int32_t m_playerLevelBufferForPredownloadCondition = 0;
  int32_t m_playerLevelBufferForForceDownloadCondition = 0;
  MIRROWEN_RECORD(StoryCustomerPackageGenerationSettings, VeskItem)
};

class PackageGenerationSettings : public VeskItem {
 public:
  Ref<StoryCustomerPackageGenerationSettings> m_storyCustomerPackageGenerationSettings;
  MIRROWEN_RECORD(PackageGenerationSettings, VeskItem)
};

// How the game's assets are grouped for download.
class PackageDatabase : public VeskDatabase {
 public:
  explicit PackageDatabase(std::string id = "PackageDatabase") : VeskDatabase(std::move(id)) {}

  Ref<PackageDownloadSettings> m_downloadSettings;
  Ref<PackageGenerationSettings> m_generationSettings;
  const Ref<VeskTable<AssetPackageDefinition>> m_progressionPackages =
      addTable<AssetPackageDefinition>("progressionPackages");
  const Ref<VeskTable<FeaturePackageDefinition>> m_featurePackages =
      addTable<FeaturePackageDefinition>("featurePackages");
  MIRROWEN_RECORD(PackageDatabase, VeskDatabase)
};

}  // namespace mirrowen
