#pragma once

#include "content/framework/SkinReferences.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class FeaturePackageDefinition;

class AbstractSkinKV;

class SkinObjectDefinition : public VeskTableItem {
 public:
  std::vector<Ref<AbstractSkinKV>> m_mapping;
  MIRROWEN_RECORD(SkinObjectDefinition, VeskTableItem)
};

class PackageDependentSkinObjectDefinition : public SkinObjectDefinition {
 public:
  std::vector<VeskItemReference<FeaturePackageDefinition>> m_requiredFeaturePackages;
  MIRROWEN_RECORD(PackageDependentSkinObjectDefinition, SkinObjectDefinition)
};

class AbstractSkinKV : public VeskItem {
 public:
  Guid m_key;
  bool m_isNull = false;
  MIRROWEN_RECORD(AbstractSkinKV, VeskItem)
};

extern const IVeskUnion SkinObjectDefinitionInheritance;

extern const IVeskUnion AbstractSkinKVInheritance;

}  // namespace mirrowen
