#pragma once

#include <cstdint>

#include "engine/Object.h"

namespace engine {

enum class HapticPreset : int32_t {
  None,
  Selection,
  SoftImpact,
  LightImpact,
  MediumImpact,
  RigidImpact,
  HeavyImpact,
  Success,
  Warning,
  Failure,
};

// The device's vibration. What the game is built on here has none: a device that does overrides `play`.
class Haptics : public Object {
 public:
  bool enabled = false;

  void trigger(HapticPreset preset) {
    if (enabled && preset != HapticPreset::None) play(preset);
  }

 protected:
  virtual void play(HapticPreset /*preset*/) {}
};

}  // namespace engine
