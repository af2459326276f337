#pragma once

#include <set>

#include "content/data/settings/HapticSettings.h"
#include "engine/Haptics.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// Lets the player feel what happens, by the device's vibration. The content says how each moment feels; the
// player has to have switched it on.
class HapticsController : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  HapticsController();

  void TriggerHaptic(HapticFeature feature) const;
  static void TriggerHaptic(HapticType type);
  static HapticPreset GetHapticForFeature(HapticFeature feature);

  bool IsHapticEnabled(HapticFeature feature) const { return !m_disabledHaptics.contains(feature); }
  void SetHapticEnabled(HapticFeature feature, bool value);

 private:
  std::set<HapticFeature> m_disabledHaptics;
};

}  // namespace mirrowen
