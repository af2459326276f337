#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "engine/Math.h"

namespace mirrowen {

class IVeskUnion;
class MapUpgradeDefinition;
class MapUpgradeIcon;

// A decoration of the map that a player can own.
class ShopItemDefinition : public VeskTableItem {
 public:
  LocString m_name;
  MIRROWEN_RECORD(ShopItemDefinition, VeskTableItem)
};

// One option of a map upgrade. Owning it unlocks the upgrade and chooses that option.
class ShopItemDefinitionUpgradeOption : public ShopItemDefinition {
 public:
  VeskItemReference<MapUpgradeDefinition> m_upgrade;
  int32_t m_optionIndex = 0;
  Vector3 m_bubblePosition;  // where the map announces it while it waits to be claimed
  Ref<VeskAssetReferenceWrapper> m_icon;
  Ref<VeskAssetReferenceWrapper> m_largePreviewIcon;
  VeskItemReference<MapUpgradeIcon> m_upgradeIcon;
  MIRROWEN_RECORD(ShopItemDefinitionUpgradeOption, ShopItemDefinition)
};

extern const IVeskUnion ShopItemDefinitionInheritance;

}  // namespace mirrowen
