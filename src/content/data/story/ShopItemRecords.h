/*
 * Declares shop items, of which an upgrade option is a special kind with its own icons and bubble
 * position.
 */
#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Math.h"

namespace mirrowen {

class MapUpgradeDefinition;
class MapUpgradeIcon;


class ShopItemDefinition : public VeskTableItem {
 public:
  LocString m_name;
  MIRROWEN_RECORD(ShopItemDefinition, VeskTableItem)
};

// Inherits m_name, and can stand wherever a reference to ShopItemDefinition is asked for.
class ShopItemDefinitionUpgradeOption : public ShopItemDefinition {
 public:
  VeskItemReference<MapUpgradeDefinition> m_upgrade;
  // Starts at 0, so an index that was not set looks the same as a stored 0.
  int32_t m_optionIndex = 0;
  Vector3 m_bubblePosition;  // DRAFT absent: (0, 0, 0)
  Ref<VeskAssetReferenceWrapper> m_icon;
  Ref<VeskAssetReferenceWrapper> m_largePreviewIcon;
  VeskItemReference<MapUpgradeIcon> m_upgradeIcon;
  MIRROWEN_RECORD(ShopItemDefinitionUpgradeOption, ShopItemDefinition)
};

extern const IVeskUnion ShopItemDefinitionInheritance;

}  // namespace mirrowen
