/*
 * Two content records: a plain item that lists customers, areas and packages by reference, and a
 * table row that holds the template of a loading screen.
 */
#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

// Declarations are enough, because the members below hold these types through references.
class CharacterDefinition;
class FeaturePackageDefinition;
class MapAreaDefinition;


class GenericCustomerDefinition : public VeskItem {
 public:
  std::vector<VeskItemReference<CharacterDefinition>> m_customerOptions;
  std::vector<VeskItemReference<MapAreaDefinition>> m_neverPutCustomersInAreas;
  std::vector<VeskItemReference<FeaturePackageDefinition>> m_requiredFeaturePackages;
  bool m_isAlwaysRunSortingUpdate = false;
  MIRROWEN_RECORD(GenericCustomerDefinition, VeskItem)
};

class LoadingScreenDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_template;
  MIRROWEN_RECORD(LoadingScreenDefinition, VeskTableItem)
};

}  // namespace mirrowen
