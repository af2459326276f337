#include "content/data/settings/HapticSettings.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(HapticSettings,
                FIELD(0, m_haptics))

MIRROWEN_FIELDS(HapticSetting,
                FIELD(0, m_feature),
                FIELD(1, m_type))

}  // namespace mirrowen
