/*
 * Describes pieces of interface that content adds to existing containers. A container carries an
 * identifier, and each object to be injected names the identifier of its target, so the identifier
 * row is what joins the two sides. An injected interface groups such objects under a list of
 * conditions.
 */
#pragma once

#include "content/framework/SkinReferences.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class DataCondition;

// Declared ahead because InjectedInterfaceDefinition lists these objects before their definition
// below.
class InjectedInterfaceObjectDefinition;
class UIContainerIdentifier;

// DRAFT
class UIContainerIdentifier : public VeskTableItem {
  MIRROWEN_RECORD(UIContainerIdentifier, VeskTableItem)
};

class UIIdentifiedContainerData : public VeskItem {
 public:
  // Refers to a row of the same table as the injected object's m_Identifier; the two meet through
  // that row.
  VeskItemReference<UIContainerIdentifier> m_Identifier;
  MIRROWEN_RECORD(UIIdentifiedContainerData, VeskItem)
};

class InjectedInterfaceDefinition : public VeskItem {
 public:
  std::vector<Ref<DataCondition>> m_conditions;
  std::vector<Ref<InjectedInterfaceObjectDefinition>> m_objects;
  MIRROWEN_RECORD(InjectedInterfaceDefinition, VeskItem)
};

class InjectedInterfaceObjectDefinition : public VeskItem {
 public:
  VeskItemReference<UIContainerIdentifier> m_Identifier;
  Ref<VeskAssetReferenceWrapper> m_objectAsset;
  bool m_repalceOriginalContent = false;
  SkinAssetReference m_skinObjectAsset;
  MIRROWEN_RECORD(InjectedInterfaceObjectDefinition, VeskItem)
};

}  // namespace mirrowen
