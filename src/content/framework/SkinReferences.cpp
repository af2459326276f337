#include "content/framework/SkinReferences.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(SkinItemId)

}  // namespace mirrowen
