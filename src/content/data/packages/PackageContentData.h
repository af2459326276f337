/*
 * Holds the data of progression and feature packages, with the settings for downloading and
 * generating them. PackageDatabase is the root: its Refs lead to both kinds of package and to the
 * settings, and the generation settings lead on to those for story customers. The field tables are
 * in PackageDatabase.cpp.
 */
#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class CutsceneDefinition;
class DataCondition;
class MapSpriteAtlasDefinition;
class StoryProgressionDayDefinition;

// Named ahead, since Refs below mention these classes before their definitions.
class AssetPackageDefinition;
class FeaturePackageDefinition;
class PackageDownloadSettings;
class PackageGenerationSettings;
class StoryCustomerPackageGenerationSettings;

// A table row, not a VeskDatabase like ProgressionDatabase: it has four Refs and adds no tables.
class PackageDatabase : public VeskTableItem {
 public:
  Ref<AssetPackageDefinition> m_progressionPackages;
  Ref<FeaturePackageDefinition> m_featurePackages;
  Ref<PackageDownloadSettings> m_downloadSettings;
  Ref<PackageGenerationSettings> m_generationSettings;
  MIRROWEN_RECORD(PackageDatabase, VeskTableItem)
};

class PackageDownloadSettings : public VeskItem {
 public:
  int32_t m_progressionPackageBuffer = 3;
  MIRROWEN_RECORD(PackageDownloadSettings, VeskItem)
};

class PackageGenerationSettings : public VeskItem {
 public:
  Ref<StoryCustomerPackageGenerationSettings> m_storyCustomerPackageGenerationSettings;
  MIRROWEN_RECORD(PackageGenerationSettings, VeskItem)
};

class StoryCustomerPackageGenerationSettings : public VeskItem {
 public:
  int32_t m_playerLevelBufferForPredownloadCondition = 0;
  int32_t m_playerLevelBufferForForceDownloadCondition = 0;
  int32_t m_storyCustomerStartPlayerLevelMaxNonRemoteLimit = 0;
  MIRROWEN_RECORD(StoryCustomerPackageGenerationSettings, VeskItem)
};

class AssetPackageDefinition : public VeskTableItem {
 public:
  VeskItemReference<StoryProgressionDayDefinition> m_days;
  VeskItemReference<CutsceneDefinition> m_cutscenes;
  int32_t m_priority = 0;
  int32_t m_packageIndex = 0;
  bool m_remote = false;
  VeskItemReference<MapSpriteAtlasDefinition> m_spriteAtlases;
  MIRROWEN_RECORD(AssetPackageDefinition, VeskTableItem)
};

// Shares no package base with AssetPackageDefinition, so each has its own m_remote and code for
// both must handle them apart.
class FeaturePackageDefinition : public VeskTableItem {
 public:
  // Names no definition class, so findPackages in PackageDatabase.cpp doesn't take it for a
  // package reference.
  VeskItemReference<> m_items;
  bool m_remote = false;
  Ref<DataCondition> m_preDownloadConditions;
  Ref<DataCondition> m_forceDownloadConditions;
  VeskItemReference<FeaturePackageDefinition> m_basePackages;
  VeskItemReference<> m_gameEntitiesAddedByGeneration;
  std::vector<std::string> m_allCMSItemsInTableAtPath;
  bool m_isBootstrapAssets = false;
  MIRROWEN_RECORD(FeaturePackageDefinition, VeskTableItem)
};

}  // namespace mirrowen
