#pragma once

#include "content/framework/SkinReferences.h"

namespace mirrowen {

class FeaturePackageDefinition;

// A skin whose assets come with downloaded feature packages.
class PackageDependentSkinObjectDefinition : public SkinObjectDefinition {
 public:
  std::vector<VeskItemReference<FeaturePackageDefinition>> m_requiredFeaturePackages;
  MIRROWEN_RECORD(PackageDependentSkinObjectDefinition, SkinObjectDefinition)
};

extern const IVeskUnion SkinObjectDefinitionInheritance;

}  // namespace mirrowen
