#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Math.h"

namespace mirrowen {

class MapAreaDefinition;
class MapSpriteAtlasDefinition;

class MapSceneDefinition;

class MapSceneDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_scene;
  std::string m_processHash;
  std::vector<Vector3> m_renderMin;  // DRAFT absent: (0, 0, 0)
  Vector3 m_renderMax;  // DRAFT absent: (0, 0, 0)
  bool m_streamingHighPriority = false;
  Ref<VeskAssetReferenceWrapper> m_bakedscene;
  bool m_isEmpty = false;
  bool m_hasVisualContent = false;
  MIRROWEN_RECORD(MapSceneDefinition, VeskTableItem)
};

class MapSectionDefinition : public VeskTableItem {
 public:
  std::vector<VeskItemReference<MapAreaDefinition>> m_mapAreaList;
  std::vector<VeskItemReference<MapSceneDefinition>> m_placeholderSectionScenes;
  bool m_shouldAlwaysLoadMapAreas = false;
  VeskItemReference<MapSpriteAtlasDefinition> m_sectionAtlas;
  int32_t m_placeholderSceneDrawOrder = 0;
  MIRROWEN_RECORD(MapSectionDefinition, VeskTableItem)
};

}  // namespace mirrowen
