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

// The device's vibration: a phone's motor, or that of a game pad.
class Haptics final : public Object {
 public:
  ~Haptics() override;

  bool enabled = false;
  // Nothing happens on a device that has none.
  void trigger(HapticPreset preset);

 private:
  bool open();

  bool m_hasLooked = false, m_isOpen = false;
  void* m_motor = nullptr;
};

}  // namespace engine
