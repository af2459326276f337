/*
 * Numbers the members of the rules about app version, tracking answer, language and device.
 */
#include "content/data/conditions/DeviceConditions.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// Even a class without members needs its entry, since DataConditionInheritance takes the address
// of its Record. For iOSCondition or AndroidCondition the kind alone is the whole question.
MIRROWEN_FIELDS(AppVersionCondition, FIELD(1, m_compare), FIELD(2, m_version))

MIRROWEN_FIELDS(AttTrackingStatusCondition, FIELD(1, m_logic))

MIRROWEN_FIELDS(ChangedLanguageCondition, FIELD(1, m_compare), FIELD(2, m_languageCode))

MIRROWEN_FIELDS(DeviceCondition)

MIRROWEN_FIELDS(OSCondition)

MIRROWEN_FIELDS(iOSCondition)

MIRROWEN_FIELDS(AndroidCondition)

MIRROWEN_FIELDS(iOSDeviceGenerationCondition, FIELD(1, m_generation))

MIRROWEN_FIELDS(DeviceNameCondition, FIELD(1, m_deviceName))

MIRROWEN_FIELDS(DeviceModelCondition, FIELD(1, m_modelName), FIELD(2, m_matchMethod))

MIRROWEN_FIELDS(DeviceSystemMemoryCondition, FIELD(1, m_systemMemoryMB), FIELD(2, m_compareMethod))

MIRROWEN_FIELDS(ScreenHasSafeAreaCondition)

}  // namespace mirrowen
