/*
 * Plays a preset as one rumble on the first haptic device that SDL lists. trigger() first tells
 * those who listen to heard(), then has open() look for the motor, and last turns the preset into
 * a strength and a duration.
 */
#include "engine/Haptics.h"

#include <SDL.h>

#include <utility>

#include "engine/EnumNames.h"
#include "engine/audio/Heard.h"

namespace engine {
namespace {

// Motors know how strong and how long, and nothing of presets.
struct Rumble {
  float strength;
  uint32_t milliseconds;
};

Rumble rumbleOf(HapticPreset preset) {
  switch (preset) {
    case HapticPreset::Selection:
      return {0.15f, 10};
    case HapticPreset::SoftImpact:
      return {0.25f, 25};
    case HapticPreset::LightImpact:
      return {0.35f, 15};
    case HapticPreset::MediumImpact:
      return {0.6f, 25};
    case HapticPreset::RigidImpact:
      return {0.7f, 12};
    case HapticPreset::HeavyImpact:
      return {1, 35};
    case HapticPreset::Success:
      return {0.6f, 60};
    case HapticPreset::Warning:
      return {0.7f, 90};
    case HapticPreset::Failure:
      return {0.9f, 140};
    default:
      return {0, 0};
  }
}

}  // namespace

// The motor is closed before the subsystem that it came from.
Haptics::~Haptics() {
  if (m_motor) SDL_HapticClose(static_cast<SDL_Haptic*>(m_motor));
  if (m_isOpen) SDL_QuitSubSystem(SDL_INIT_HAPTIC);
}

// Looked for only once something is to be felt: that takes a moment.
bool Haptics::open() {
  // The mark is set before looking, so a device without a motor is searched only once, and later
  // calls give the same answer.
  if (!std::exchange(m_hasLooked, true)) {
    m_isOpen = SDL_InitSubSystem(SDL_INIT_HAPTIC) == 0;
    SDL_Haptic* motor = m_isOpen && SDL_NumHaptics() > 0 ? SDL_HapticOpen(0) : nullptr;
    if (motor && SDL_HapticRumbleInit(motor) != 0) {
      SDL_HapticClose(motor);
      motor = nullptr;
    }
    m_motor = motor;
  }
  return m_motor != nullptr;
}

void Haptics::trigger(HapticPreset preset) {
  if (preset == HapticPreset::None) return;
  // Told even while vibration is off or there is no motor. The text, like "vibration Success", is
  // built only when somebody listens.
  if (!heard().empty()) heard().raise("vibration " + std::string(enumName<HapticPreset>(int32_t(preset))), 0);
  if (!enabled || !open()) return;
  const Rumble rumble = rumbleOf(preset);
  SDL_HapticRumblePlay(static_cast<SDL_Haptic*>(m_motor), rumble.strength, rumble.milliseconds);
}

}  // namespace engine
