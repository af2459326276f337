/*
 * Finds the vibration for a moment by walking the configured list in order, and binds both records
 * to their field numbers.
 */
#include "content/data/settings/HapticSettings.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(HapticSetting, FIELD(0, m_feature), FIELD(1, m_type))

MIRROWEN_FIELDS(HapticSettings, FIELD(0, m_haptics))

HapticType HapticSettings::GetType(HapticFeature feature) const {
  for (const Ref<HapticSetting>& haptic : m_haptics) {
    // Null entries are skipped, and a second entry for the same feature has no effect.
    if (haptic && haptic->m_feature == feature) return haptic->m_type;
  }
  // A moment without an entry stays still.
  return HapticType::None;
}

}  // namespace mirrowen
