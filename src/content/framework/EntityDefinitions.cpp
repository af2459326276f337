#include "content/framework/EntityDefinitions.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_NO_TABLE(AbstractComponentDefinition)
MIRROWEN_NO_TABLE(AbstractEntityDefinition)
MIRROWEN_NO_TABLE(AbstractComponentDto)

}  // namespace mirrowen
