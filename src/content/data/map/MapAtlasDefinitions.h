#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class IVeskUnion;
class MapObjectDefinition;
class MapSceneDefinition;

// The pictures of a section or an area, for devices with much memory and with little. The row "content0"
// serves areas without an atlas.
class MapSpriteAtlasDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_atlasSprites_HQ;
  Ref<VeskAssetReferenceWrapper> m_atlasMaterials_HQ;
  Ref<VeskAssetReferenceWrapper> m_atlasSprites_LQ;
  Ref<VeskAssetReferenceWrapper> m_atlasMaterials_LQ;
  MIRROWEN_RECORD(MapSpriteAtlasDefinition, VeskTableItem)
};

// Says which scenes its pictures come from.
class SpecifiedMapSpriteAtlasDefinition : public MapSpriteAtlasDefinition {
 public:
  std::vector<VeskItemReference<MapSceneDefinition>> m_sourceScenes;
  MIRROWEN_RECORD(SpecifiedMapSpriteAtlasDefinition, MapSpriteAtlasDefinition)
};

extern const IVeskUnion MapSpriteAtlasDefinitionInheritance;

// For the content tools.
class MapToolConfig : public VeskItem {
 public:
  VeskItemReference<MapObjectDefinition> m_defaultCharacterMapMarker;
  MIRROWEN_RECORD(MapToolConfig, VeskItem)
};

}  // namespace mirrowen
