/*
 * Binds the safe-area rule to its field numbers, with 2 left out. The conditions name a union
 * because their list is typed with the base DataCondition.
 */
#include "content/data/settings/DeviceScreenDefinition.h"

#include "content/data/conditions/DataCondition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(DeviceScreenDefinition,
                FIELD(1, m_conditions).of(DataConditionInheritance),
                FIELD(3, m_priority),
                FIELD(7, m_overwriteSafeArea),
                FIELD(4, m_uiSafeArea),
                FIELD(5, m_uiSafeAreaOffset),
                FIELD(6, m_referenceResolution))

}  // namespace mirrowen
