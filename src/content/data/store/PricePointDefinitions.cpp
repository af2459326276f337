#include "content/data/store/PricePointDefinitions.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractStorePricePointDefinition)

MIRROWEN_FIELDS(StorePricePointDefinition)

MIRROWEN_UNION(AbstractStorePricePointDefinitionInheritance)  // DRAFT

}  // namespace mirrowen
