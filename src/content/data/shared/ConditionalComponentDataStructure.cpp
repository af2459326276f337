/*
 * Registers the condition list, whose entries can be of any kind in the conditions' union.
 */
#include "content/data/shared/ConditionalComponentDataStructure.h"

#include "content/data/conditions/DataCondition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(ConditionalComponentDataStructure, FIELD(0, m_Conditions).of(DataConditionInheritance))

}  // namespace mirrowen
