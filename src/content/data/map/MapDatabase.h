/*
 * One database object holds the map's tables, so that records can refer to one another across
 * them.
 */
#pragma once

#include "content/framework/VeskDatabase.h"

namespace mirrowen {

class MapAreaDefinition;
class MapMaterialOverrideDefinition;
class MapObjectDefinition;
class MapSceneDefinition;
class MapSectionDefinition;
class MapSpriteAtlasDefinition;
class MapToolConfig;
class MapUpgradeDefinition;
class MapUpgradeIcon;
class MapUpgradeIconConfig;

// The town: its sections, areas and scenes, and what can be decorated.
class MapDatabase : public VeskDatabase {
 public:
  // The default id serves callers that need no other name.
  explicit MapDatabase(std::string id = "MapDatabase");

  // Members are initialised in the order of declaration, so keep this order and the constructor's
  // list in step. Being const, a handle keeps the table it got there.
  const Ref<VeskTable<MapSectionDefinition>> m_mapSections;
  const Ref<VeskTable<MapAreaDefinition>> m_mapAreas;
  const Ref<VeskTable<MapSceneDefinition>> m_mapScenes;
  const Ref<VeskTable<MapUpgradeDefinition>> m_mapUpgrades;
  const Ref<VeskTable<MapUpgradeIcon>> m_upgradeIcons;
  const Ref<VeskTable<MapObjectDefinition>> m_mapObjects;
  const Ref<VeskTable<MapMaterialOverrideDefinition>> m_materialOverrides;
  const Ref<VeskTable<MapSpriteAtlasDefinition>> m_spriteAtlases;
  // Not set by the constructor, so check it before use.
  Ref<MapToolConfig> m_toolConfig;
  Ref<MapUpgradeIconConfig> m_upgradeIconConfig;
  MIRROWEN_RECORD(MapDatabase, VeskDatabase)
};

}  // namespace mirrowen
