#include "content/data/conditions/ConditionComparison.h"

#include "content/framework/Fields.h"

namespace mirrowen {

}  // namespace mirrowen
