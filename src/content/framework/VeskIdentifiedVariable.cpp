#include "content/framework/VeskIdentifiedVariable.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(VeskVariableIdentifier)

}  // namespace mirrowen
