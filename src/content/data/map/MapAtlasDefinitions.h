#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class MapObjectDefinition;
class MapSceneDefinition;


class MapSpriteAtlasDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_atlasSprites_HQ;
  Ref<VeskAssetReferenceWrapper> m_atlasMaterials_HQ;
  Ref<VeskAssetReferenceWrapper> m_atlasSprites_LQ;
  Ref<VeskAssetReferenceWrapper> m_atlasMaterials_LQ;
  MIRROWEN_RECORD(MapSpriteAtlasDefinition, VeskTableItem)
};

class SpecifiedMapSpriteAtlasDefinition : public MapSpriteAtlasDefinition {
 public:
  std::vector<VeskItemReference<MapSceneDefinition>> m_sourceScenes;
  MIRROWEN_RECORD(SpecifiedMapSpriteAtlasDefinition, MapSpriteAtlasDefinition)
};

class MapToolConfig : public VeskItem {
 public:
  VeskItemReference<MapObjectDefinition> m_defaultCharacterMapMarker;
  MIRROWEN_RECORD(MapToolConfig, VeskItem)
};

extern const IVeskUnion MapSpriteAtlasDefinitionInheritance;

}  // namespace mirrowen
