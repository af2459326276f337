#pragma once

#include "content/framework/VeskItemReference.h"
#include "engine/Math.h"

namespace mirrowen {

class CustomerLocation;
class MapAreaDefinition;
class MapObjectDefinition;
class MapUpgradeToggleList;
class ShopItemDefinition;

class MapUpgradeOption;

class MapUpgradeDefinition : public VeskTableItem {
 public:
  std::vector<Ref<MapUpgradeOption>> m_options;
  Ref<MapUpgradeToggleList> m_toggleList;
  std::vector<VeskItemReference<MapObjectDefinition>> m_colliderList;
  std::vector<Vector3> m_activeCameraPosition;  // DRAFT absent: (0, 0, 0)
  VeskItemReference<MapAreaDefinition> m_area;
  std::vector<Ref<CustomerLocation>> m_customerLocations;
  MIRROWEN_RECORD(MapUpgradeDefinition, VeskTableItem)
};

class MapUpgradeOption : public VeskItem {
 public:
  Ref<MapUpgradeToggleList> m_toggleList;
  VeskItemReference<ShopItemDefinition> m_requiredItem;
  MIRROWEN_RECORD(MapUpgradeOption, VeskItem)
};

}  // namespace mirrowen
