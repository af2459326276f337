/*
 * Gives the members of both kinds of map area their field numbers. The union at the end tells the
 * kinds apart by a tag, 0 for a plain area and 1 for a conditional one, so a table of areas can
 * hold both.
 */
#include "content/data/map/MapAreaDefinitions.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/map/CustomerConfiguration.h"
#include "content/data/map/MapAtlasDefinitions.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/map/MapSceneDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The numbers follow neither this list nor the header: 4 stands after 8, and 9 after 13. Go by the
// number, not the place, when adding a field.
MIRROWEN_FIELDS(MapAreaDefinition,
                FIELD(2, m_unlockedScene),
                FIELD(3, m_markerScene),
                FIELD(6, m_lockedOnlyList),
                FIELD(7, m_unlockedOnlyList),
                FIELD(8, m_hasUnlockedState),
                FIELD(4, m_customerLocations),
                FIELD(12, m_maxCustomers),
                FIELD(13, m_customersAllowedFromProgression),
                FIELD(9, m_drawOrder),
                FIELD(11, m_animateUnlock),
                FIELD(10, m_spriteAtlasInfo))

MIRROWEN_FIELDS(ConditionalMapAreaDefinition,
                FIELD(1, m_loadConditions).of(DataConditionInheritance),
                FIELD(3, m_unlockConditions).of(DataConditionInheritance))

MIRROWEN_UNION(MapAreaDefinitionInheritance,
               {&MapAreaDefinition::Record, 0},
               {&ConditionalMapAreaDefinition::Record, 1})

}  // namespace mirrowen
