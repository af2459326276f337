/*
 * Gives the presence base type an empty field table and defines its union.
 */
#include "content/data/store/ProductPresenceDefinitions.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractProductPresenceDefinition)

MIRROWEN_UNION(AbstractProductPresenceDefinitionInheritance)  // DRAFT

}  // namespace mirrowen
