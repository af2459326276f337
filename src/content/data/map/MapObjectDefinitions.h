#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Math.h"

namespace mirrowen {

class DataCondition;
class IVeskUnion;
class MapSceneDefinition;

// One object on the map, as other content names it: a marker to stand at, a prop, a thing to tap.
class MapObjectDefinition : public VeskTableItem {
  MIRROWEN_RECORD(MapObjectDefinition, VeskTableItem)

 protected:
  MapObjectDefinition() = default;
};

// Made from a template. The map itself only knows objects of scenes.
class MapTemplateObjectDefinition : public MapObjectDefinition {
 public:
  Ref<VeskAssetReferenceWrapper> m_template;
  MIRROWEN_RECORD(MapTemplateObjectDefinition, MapObjectDefinition)
};

// Part of a scene.
class MapSceneObjectDefinition : public MapObjectDefinition {
 public:
  VeskItemReference<MapSceneDefinition> m_scene;
  // In the world, for when the scene is not loaded; (0, 0, 0) when nobody recorded it.
  Vector3 m_cachedPosition;
  MIRROWEN_RECORD(MapSceneObjectDefinition, MapObjectDefinition)
};

extern const IVeskUnion MapObjectDefinitionInheritance;

// Another material for an object while a live event runs.
class MapMaterialOverrideDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_overrideMaterial;
  VeskItemReference<MapSceneObjectDefinition> m_objectToOverride;
  std::vector<Ref<DataCondition>> m_conditions;
  MIRROWEN_RECORD(MapMaterialOverrideDefinition, VeskTableItem)
};

}  // namespace mirrowen
