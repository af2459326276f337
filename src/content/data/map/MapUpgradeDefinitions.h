#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Math.h"

namespace mirrowen {

class CustomerLocation;
class MapAreaDefinition;
class MapObjectDefinition;
class MapSceneDefinition;
class ShopItemDefinition;

// What an upgrade, or one option of it, changes on the map.
class MapUpgradeToggleList : public VeskItem {
 public:
  std::vector<VeskItemReference<MapSceneDefinition>> m_showList;
  std::vector<VeskItemReference<MapObjectDefinition>> m_showObjectList;
  std::vector<VeskItemReference<MapObjectDefinition>> m_hideObjectList;
  MIRROWEN_RECORD(MapUpgradeToggleList, VeskItem)
};

// One look that an upgrade can have. With a required item it is on offer once that was bought or the story
// gave it.
class MapUpgradeOption : public VeskItem {
 public:
  Ref<MapUpgradeToggleList> m_toggleList;
  VeskItemReference<ShopItemDefinition> m_requiredItem;
  MIRROWEN_RECORD(MapUpgradeOption, VeskItem)
};

// A spot of the map that the story decorates; with several options the player chooses how.
class MapUpgradeDefinition : public VeskTableItem {
 public:
  std::vector<Ref<MapUpgradeOption>> m_options;  // what players chose is kept as a place in this list
  Ref<MapUpgradeToggleList> m_toggleList;        // whatever the option
  // Tapping one of them reaches the upgrade.
  std::vector<VeskItemReference<MapObjectDefinition>> m_colliderList;
  Vector3 m_activeCameraPosition;
  VeskItemReference<MapAreaDefinition> m_area;
  std::vector<Ref<CustomerLocation>> m_customerLocations;  // added to those of the area

  bool IsPlayerSelected() const { return m_options.size() > 1; }
  // One look comes with the story, and all others are prizes.
  bool IsSmall() const;
  // The option, the nearest one for a place that content no longer has, or null when there are none.
  MapUpgradeOption* GetOptionAtIndex(int32_t index) const;
  MIRROWEN_RECORD(MapUpgradeDefinition, VeskTableItem)
};

class MapUpgradeIcon : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_upgradeIcon;
  MIRROWEN_RECORD(MapUpgradeIcon, VeskTableItem)
};

// The icons of options that have none of their own.
class MapUpgradeIconConfig : public VeskItem {
 public:
  // By the option's place on the screen.
  std::vector<VeskItemReference<MapUpgradeIcon>> m_defaultLargeUpgradeVariantIcons;
  VeskItemReference<MapUpgradeIcon> m_defaultSmallUpgradeVariantIcon;  // for the only option that is free
  MIRROWEN_RECORD(MapUpgradeIconConfig, VeskItem)
};

}  // namespace mirrowen
