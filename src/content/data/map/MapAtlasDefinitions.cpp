/*
 * Numbers the fields of the atlas records and of the tool settings. The union lets one table hold
 * plain atlases, tag 0, and those that name their source scenes, tag 1.
 */
#include "content/data/map/MapAtlasDefinitions.h"

#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/map/MapSceneDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The derived atlas starts again at 1, apart from these.
MIRROWEN_FIELDS(MapSpriteAtlasDefinition,
                FIELD(1, m_atlasSprites_HQ),
                FIELD(2, m_atlasMaterials_HQ),
                FIELD(3, m_atlasSprites_LQ),
                FIELD(4, m_atlasMaterials_LQ))

MIRROWEN_FIELDS(SpecifiedMapSpriteAtlasDefinition, FIELD(1, m_sourceScenes))

MIRROWEN_UNION(MapSpriteAtlasDefinitionInheritance,
               {&MapSpriteAtlasDefinition::Record, 0},
               {&SpecifiedMapSpriteAtlasDefinition::Record, 1})

MIRROWEN_FIELDS(MapToolConfig, FIELD(0, m_defaultCharacterMapMarker))

}  // namespace mirrowen
