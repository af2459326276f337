#include "content/data/map/MapUpgradeDefinitions.h"

#include "content/data/map/CustomerConfiguration.h"
#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/map/MapUpgradeIcons.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(MapUpgradeDefinition,
                FIELD(1, m_options),
                FIELD(2, m_toggleList),
                FIELD(3, m_colliderList),
                FIELD(4, m_activeCameraPosition),
                FIELD(5, m_area),
                FIELD(6, m_customerLocations))

MIRROWEN_FIELDS(MapUpgradeOption, FIELD(1, m_toggleList), FIELD(2, m_requiredItem))

}  // namespace mirrowen
