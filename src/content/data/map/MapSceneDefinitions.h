#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Math.h"

namespace mirrowen {

class MapAreaDefinition;
class MapSpriteAtlasDefinition;

// A piece of the map that is loaded and dropped as a whole while the player moves about.
class MapSceneDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_scene;
  Ref<VeskAssetReferenceWrapper> m_bakedscene;  // loaded in its place where there is one
  std::string m_processHash;                    // written by the content tools for themselves
  // Two opposite corners of what it draws, in the world.
  Vector3 m_renderMin;
  Vector3 m_renderMax;
  bool m_isEmpty = false;           // never loaded
  bool m_hasVisualContent = false;  // without it, no place on the map makes it load
  bool m_streamingHighPriority = false;
  MIRROWEN_RECORD(MapSceneDefinition, VeskTableItem)
};

// A part of the map that is downloaded at once. Until it is there, placeholder scenes show in place of its
// areas.
class MapSectionDefinition : public VeskTableItem {
 public:
  bool m_shouldAlwaysLoadMapAreas = false;  // also when not all of it is there
  std::vector<VeskItemReference<MapSceneDefinition>> m_placeholderSectionScenes;
  int32_t m_placeholderSceneDrawOrder = 0;
  VeskItemReference<MapSpriteAtlasDefinition> m_sectionAtlas;  // for areas without an atlas of their own
  std::vector<VeskItemReference<MapAreaDefinition>> m_mapAreaList;
  MIRROWEN_RECORD(MapSectionDefinition, VeskTableItem)
};

}  // namespace mirrowen
