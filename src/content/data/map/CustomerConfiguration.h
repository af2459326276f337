#pragma once

#include "content/data/map/CharacterDefinitions.h"
#include "content/data/packages/IFeaturePackageDependentItem.h"

namespace mirrowen {

class MapAreaDefinition;
class MapObjectDefinition;

// A spot where a customer can stand: a marker on the map.
class CustomerLocation : public VeskItem {
 public:
  VeskItemReference<MapObjectDefinition> m_marker;
  CharacterFacing m_facing = CharacterFacing::Left;
  MIRROWEN_RECORD(CustomerLocation, VeskItem)
};

// Who visits the map and who does not. The story can put another one in force
// (CustomerConfigResponderDefinition); customers always come from the one of the content database.
class CustomerConfig : public VeskItem {
 public:
  std::vector<VeskItemReference<CharacterDefinition>> m_customers;
  std::vector<VeskItemReference<CharacterDefinition>> m_disabledCustomers;
  bool m_isLimitCustomers = false;
  int32_t m_maxCustomersPresent = 0;  // when limited
  std::vector<VeskItemReference<MapObjectDefinition>> m_disabledLocations;
  std::vector<VeskItemReference<MapAreaDefinition>> m_disabledAreas;
  MIRROWEN_RECORD(CustomerConfig, VeskItem)
};

// Who takes the customers' places in the area of an event at the end of the story.
class CriticConfig : public VeskItem {
 public:
  std::vector<VeskItemReference<CharacterDefinition>> m_critics;
  MIRROWEN_RECORD(CriticConfig, VeskItem)
};

// People without a name who fill the map.
class GenericCustomerDefinition : public VeskItem, public IFeaturePackageDependentItem {
 public:
  std::vector<VeskItemReference<CharacterDefinition>> m_customerOptions;
  std::vector<VeskItemReference<MapAreaDefinition>> m_neverPutCustomersInAreas;
  bool m_isAlwaysRunSortingUpdate = false;  // nothing reads it: the town sorts people in every frame
  std::vector<VeskItemReference<FeaturePackageDefinition>> m_requiredFeaturePackages;

  std::vector<FeaturePackageDefinition*> GetRequiredFeaturePackages() const override;
  MIRROWEN_RECORD(GenericCustomerDefinition, VeskItem)
};

// Someone whom a live event brings to the map, at one of the markers in one of the poses.
class DynamicMapCharacterConfig : public VeskTableItem, public ICharacterPoseSource {
 public:
  VeskItemReference<CharacterDefinition> m_character;
  std::vector<Ref<CustomerLocation>> m_markers;
  std::vector<Ref<CharacterIdlePose>> m_poses;

  CharacterDefinition* GetCharacterDefinition() const override { return m_character.value(); }
  MIRROWEN_RECORD(DynamicMapCharacterConfig, VeskTableItem)
};

}  // namespace mirrowen
