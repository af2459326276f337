/*
 * Records for what an upgrade shows and hides, and for its icons. The config refers to icon rows,
 * and a row in turn holds the asset.
 */
#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class MapObjectDefinition;
class MapSceneDefinition;

class MapUpgradeIcon;

class MapUpgradeToggleList : public VeskItem {
 public:
  // Scenes can be shown but have no list for hiding; objects have both.
  std::vector<VeskItemReference<MapSceneDefinition>> m_showList;
  std::vector<VeskItemReference<MapObjectDefinition>> m_hideObjectList;
  std::vector<VeskItemReference<MapObjectDefinition>> m_showObjectList;
  MIRROWEN_RECORD(MapUpgradeToggleList, VeskItem)
};

class MapUpgradeIcon : public VeskTableItem {
 public:
  // The asset hangs on the row, so icons named in several places can share it.
  Ref<VeskAssetReferenceWrapper> m_upgradeIcon;
  MIRROWEN_RECORD(MapUpgradeIcon, VeskTableItem)
};

class MapUpgradeIconConfig : public VeskItem {
 public:
  std::vector<VeskItemReference<MapUpgradeIcon>> m_defaultLargeUpgradeVariantIcons;
  VeskItemReference<MapUpgradeIcon> m_defaultSmallUpgradeVariantIcon;
  MIRROWEN_RECORD(MapUpgradeIconConfig, VeskItem)
};

}  // namespace mirrowen
