#pragma once

#include "content/data/settings/HapticSettings.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// Lets the player feel what happens, by the device's vibration.
class HapticsController : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  virtual void TriggerHaptic(HapticFeature feature) = 0;
};

}  // namespace mirrowen
