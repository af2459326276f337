/*
 * Numbers the fields of map upgrades and answers two questions about their options: which one a
 * stored place means, and whether just one of them is free. Both answers come from the option list
 * alone and change nothing.
 */
#include "content/data/map/MapUpgradeDefinitions.h"

#include <algorithm>

#include "content/data/map/CustomerConfiguration.h"
#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/map/MapSceneDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Hiding has number 1 and showing objects 2, against the order of the list.
MIRROWEN_FIELDS(MapUpgradeToggleList,
                FIELD(0, m_showList),
                FIELD(2, m_showObjectList),
                FIELD(1, m_hideObjectList))

MIRROWEN_FIELDS(MapUpgradeOption, FIELD(1, m_toggleList), FIELD(2, m_requiredItem))

MIRROWEN_FIELDS(MapUpgradeDefinition,
                FIELD(1, m_options),
                FIELD(2, m_toggleList),
                FIELD(3, m_colliderList),
                FIELD(4, m_activeCameraPosition),
                FIELD(5, m_area),
                FIELD(6, m_customerLocations))

MIRROWEN_FIELDS(MapUpgradeIcon, FIELD(1, m_upgradeIcon))

MIRROWEN_FIELDS(MapUpgradeIconConfig,
                FIELD(0, m_defaultLargeUpgradeVariantIcons),
                FIELD(1, m_defaultSmallUpgradeVariantIcon))

MapUpgradeOption* MapUpgradeDefinition::GetOptionAtIndex(int32_t index) const {
  // Without options the upper bound below would be -1, under the lower bound 0, which std::clamp
  // does not allow.
  if (m_options.empty()) return nullptr;
  // With three options, -1 gives the first and 7 the last.
  return m_options[size_t(std::clamp<int64_t>(index, 0, int64_t(m_options.size()) - 1))].get();
}

bool MapUpgradeDefinition::IsSmall() const {
  // Null entries do not count. One free option and two with a required item give true; two free
  // ones, or none, give false.
  return std::ranges::count_if(m_options, [](const Ref<MapUpgradeOption>& option) {
           return option && !option->m_requiredItem.hasReference();
         }) == 1;
}

}  // namespace mirrowen
