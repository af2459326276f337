#pragma once

#include "content/framework/SkinReferences.h"
#include "content/framework/VeskAssetReferenceWrapper.h"

namespace mirrowen {

class DataCondition;

// A named place on the game's screens into which content can put objects.
class UIContainerIdentifier : public VeskTableItem {
  MIRROWEN_RECORD(UIContainerIdentifier, VeskTableItem)
};

// The object that goes into a place, and which place that is.
class InjectedInterfaceObjectDefinition : public VeskItem {
 public:
  VeskItemReference<UIContainerIdentifier> m_Identifier;
  SkinAssetReference m_skinObjectAsset;  // goes before the plain asset
  Ref<VeskAssetReferenceWrapper> m_objectAsset;
  bool m_repalceOriginalContent = false;
  MIRROWEN_RECORD(InjectedInterfaceObjectDefinition, VeskItem)
};

// Objects that a live event puts on the game's screens while its conditions hold.
class InjectedInterfaceDefinition : public VeskItem {
 public:
  std::vector<Ref<DataCondition>> m_conditions;
  std::vector<Ref<InjectedInterfaceObjectDefinition>> m_objects;
  MIRROWEN_RECORD(InjectedInterfaceDefinition, VeskItem)
};

}  // namespace mirrowen
