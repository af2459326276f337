#include "content/data/conditions/DataCondition.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(DataCondition)

MIRROWEN_UNION(DataConditionInheritance)  // DRAFT

}  // namespace mirrowen
