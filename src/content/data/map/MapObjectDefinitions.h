#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class DataCondition;


// DRAFT
class MapObjectDefinition : public VeskTableItem {
  MIRROWEN_RECORD(MapObjectDefinition, VeskTableItem)
};

class MapTemplateObjectDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_template;
  MIRROWEN_RECORD(MapTemplateObjectDefinition, VeskTableItem)
};

class MapSceneObjectDefinition : public VeskTableItem {
 public:
  Guid m_scene;
  float m_cachedPosition = 0;
  MIRROWEN_RECORD(MapSceneObjectDefinition, VeskTableItem)
};

class MapMaterialOverrideDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_overrideMaterial;
  Guid m_objectToOverride;
  std::vector<Ref<DataCondition>> m_conditions;
  MIRROWEN_RECORD(MapMaterialOverrideDefinition, VeskTableItem)
};

extern const IVeskUnion MapObjectDefinitionInheritance;

}  // namespace mirrowen
