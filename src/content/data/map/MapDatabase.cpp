/*
 * Builds the map database and lists what content can fill in it. The constructor hands the id to
 * the base first, because addTable works on that base, and then creates eight tables, named like
 * their members without the prefix. The two configs are single objects, not tables, and the
 * constructor leaves them unset.
 */
#include "content/data/map/MapDatabase.h"

#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/map/MapAtlasDefinitions.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/map/MapSceneDefinitions.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Areas, objects and atlases come in several types, so these three tables name a union that picks
// the type of a row.
MIRROWEN_FIELDS(MapDatabase,
                FIELD(1, m_mapSections),
                FIELD(2, m_mapAreas).of(MapAreaDefinitionInheritance),
                FIELD(3, m_mapScenes),
                FIELD(4, m_mapUpgrades),
                FIELD(10, m_upgradeIcons),
                FIELD(5, m_mapObjects).of(MapObjectDefinitionInheritance),
                FIELD(8, m_materialOverrides),
                FIELD(6, m_spriteAtlases).of(MapSpriteAtlasDefinitionInheritance),
                FIELD(7, m_toolConfig),
                FIELD(9, m_upgradeIconConfig))

MapDatabase::MapDatabase(std::string id)
    : VeskDatabase(std::move(id)),
      m_mapSections(addTable<MapSectionDefinition>("mapSections")),
      m_mapAreas(addTable<MapAreaDefinition>("mapAreas")),
      m_mapScenes(addTable<MapSceneDefinition>("mapScenes")),
      m_mapUpgrades(addTable<MapUpgradeDefinition>("mapUpgrades")),
      m_upgradeIcons(addTable<MapUpgradeIcon>("upgradeIcons")),
      m_mapObjects(addTable<MapObjectDefinition>("mapObjects")),
      m_materialOverrides(addTable<MapMaterialOverrideDefinition>("materialOverrides")),
      m_spriteAtlases(addTable<MapSpriteAtlasDefinition>("spriteAtlases")) {}

}  // namespace mirrowen
