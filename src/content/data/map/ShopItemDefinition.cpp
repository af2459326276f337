/*
 * Numbers the fields of shop items and tags the two kinds in a union: 0 for a plain item, 1 for an
 * upgrade option.
 */
#include "content/data/map/ShopItemDefinition.h"

#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The derived item uses 1 again, for its upgrade, apart from the name here.
MIRROWEN_FIELDS(ShopItemDefinition, FIELD(1, m_name))

MIRROWEN_FIELDS(ShopItemDefinitionUpgradeOption,
                FIELD(1, m_upgrade),
                FIELD(2, m_optionIndex),
                FIELD(3, m_bubblePosition),
                FIELD(4, m_icon),
                FIELD(5, m_largePreviewIcon),
                FIELD(7, m_upgradeIcon))

MIRROWEN_UNION(ShopItemDefinitionInheritance,
               {&ShopItemDefinition::Record, 0},
               {&ShopItemDefinitionUpgradeOption::Record, 1})

}  // namespace mirrowen
