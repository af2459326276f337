#include "content/data/map/MapAtlasDefinitions.h"

#include "content/framework/Fields.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/map/MapSceneDefinitions.h"

namespace mirrowen {

MIRROWEN_FIELDS(MapSpriteAtlasDefinition,
                FIELD(1, m_atlasSprites_HQ),
                FIELD(2, m_atlasMaterials_HQ),
                FIELD(3, m_atlasSprites_LQ),
                FIELD(4, m_atlasMaterials_LQ))

MIRROWEN_FIELDS(SpecifiedMapSpriteAtlasDefinition,
                FIELD(1, m_sourceScenes))

MIRROWEN_FIELDS(MapToolConfig,
                FIELD(0, m_defaultCharacterMapMarker))

MIRROWEN_UNION(MapSpriteAtlasDefinitionInheritance)  // DRAFT

}  // namespace mirrowen
