/*
 * Numbers the fields of map objects and material overrides, and gives the three kinds of object
 * their union tags, 0 to 2.
 */
#include "content/data/map/MapObjectDefinitions.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/map/MapSceneDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The base object has no fields of its own, yet it still needs its record, because the union lists
// it under tag 0.
MIRROWEN_FIELDS(MapObjectDefinition)

MIRROWEN_FIELDS(MapTemplateObjectDefinition, FIELD(1, m_template))

MIRROWEN_FIELDS(MapSceneObjectDefinition, FIELD(1, m_scene), FIELD(2, m_cachedPosition))

MIRROWEN_UNION(MapObjectDefinitionInheritance,
               {&MapObjectDefinition::Record, 0},
               {&MapTemplateObjectDefinition::Record, 1},
               {&MapSceneObjectDefinition::Record, 2})

MIRROWEN_FIELDS(MapMaterialOverrideDefinition,
                FIELD(1, m_overrideMaterial),
                FIELD(2, m_objectToOverride),
                FIELD(3, m_conditions).of(DataConditionInheritance))

}  // namespace mirrowen
