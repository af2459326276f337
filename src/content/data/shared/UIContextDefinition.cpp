/*
 * Numbers the enabled flag and defines a union whose sole kind is UIContextDefinition itself.
 */
#include "content/data/shared/UIContextDefinition.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(UIContextDefinition, FIELD(1, m_enabled))

MIRROWEN_UNION(UIContextDefinitionInheritance, {&UIContextDefinition::Record, 0})

}  // namespace mirrowen
