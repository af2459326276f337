/*
 * Numbers the fields of the objects that content puts on screens. The conditions also name
 * DataConditionInheritance, as their elements can be of several kinds.
 */
#include "content/data/settings/InjectedInterfaceDefinition.h"

#include "content/data/conditions/DataCondition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Adds no field of its own to the table item.
MIRROWEN_FIELDS(UIContainerIdentifier)

MIRROWEN_FIELDS(InjectedInterfaceDefinition,
                FIELD(0, m_conditions).of(DataConditionInheritance),
                FIELD(2, m_objects))

MIRROWEN_FIELDS(InjectedInterfaceObjectDefinition,
                FIELD(0, m_Identifier),
                FIELD(3, m_skinObjectAsset),
                FIELD(1, m_objectAsset),
                FIELD(2, m_repalceOriginalContent))

}  // namespace mirrowen
