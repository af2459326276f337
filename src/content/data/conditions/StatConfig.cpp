#include "content/data/conditions/StatConfig.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(StatConfig)

}  // namespace mirrowen
