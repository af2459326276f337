/*
 * Numbers the fields of the toggle lists, the upgrade icons and the default icons.
 */
#include "content/data/map/MapUpgradeIcons.h"

#include "content/framework/Fields.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/map/MapSceneDefinitions.h"

namespace mirrowen {

// Here the numbers run in the order of the header, with hiding before showing objects.
MIRROWEN_FIELDS(MapUpgradeToggleList,
                FIELD(0, m_showList),
                FIELD(1, m_hideObjectList),
                FIELD(2, m_showObjectList))

MIRROWEN_FIELDS(MapUpgradeIcon,
                FIELD(1, m_upgradeIcon))

MIRROWEN_FIELDS(MapUpgradeIconConfig,
                FIELD(0, m_defaultLargeUpgradeVariantIcons),
                FIELD(1, m_defaultSmallUpgradeVariantIcon))

}  // namespace mirrowen
