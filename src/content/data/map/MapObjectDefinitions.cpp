#include "content/data/map/MapObjectDefinitions.h"

#include "content/framework/Fields.h"
#include "content/data/conditions/DataCondition.h"

namespace mirrowen {

MIRROWEN_FIELDS(MapObjectDefinition)

MIRROWEN_FIELDS(MapTemplateObjectDefinition,
                FIELD(1, m_template))

MIRROWEN_FIELDS(MapSceneObjectDefinition,
                FIELD(1, m_scene),
                FIELD(2, m_cachedPosition))

MIRROWEN_FIELDS(MapMaterialOverrideDefinition,
                FIELD(1, m_overrideMaterial),
                FIELD(2, m_objectToOverride),
                FIELD(3, m_conditions).of(DataConditionInheritance))

MIRROWEN_UNION(MapObjectDefinitionInheritance)  // DRAFT

}  // namespace mirrowen
