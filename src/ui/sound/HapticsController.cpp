/*
 * Turns a feature or a type of haptic into a preset and triggers it on the device. A feature goes
 * through the content's settings to its type, and can be disabled by itself; a type goes straight
 * to its preset. Without Haptics in the injection, both ways do nothing.
 */
#include "ui/sound/HapticsController.h"

#include "content/CMSService.h"
#include "content/data/settings/SettingsDatabase.h"
#include "engine/Preferences.h"
#include "foundation/Injection.h"

namespace mirrowen {
namespace {

HapticPreset presetOf(HapticType type) {
  switch (type) {
    case HapticType::Gentle:
      return HapticPreset::Selection;
    case HapticType::VeryLight:
      return HapticPreset::SoftImpact;
    case HapticType::Light:
      return HapticPreset::LightImpact;
    case HapticType::Medium:
      return HapticPreset::RigidImpact;
    case HapticType::Hard:
      return HapticPreset::MediumImpact;
    case HapticType::VeryHard:
      return HapticPreset::HeavyImpact;
    case HapticType::Success:
      return HapticPreset::Success;
    case HapticType::Warning:
      return HapticPreset::Warning;
    case HapticType::Failure:
      return HapticPreset::Failure;
    // A value outside the list gives no vibration instead of failing.
    default:
      return HapticPreset::None;
  }
}

}  // namespace

// The preference is read once, here. While it has never been stored it counts as 0, so vibration
// starts switched off.
HapticsController::HapticsController() {
  if (auto* haptics = Injection::Get<Haptics>())
    haptics->enabled = Injection::Need<Preferences>().getInt("VibOn", 0) == 1;
}

void HapticsController::TriggerHaptic(HapticFeature feature) const {
  auto* haptics = Injection::Get<Haptics>();
  if (haptics && IsHapticEnabled(feature)) haptics->trigger(GetHapticForFeature(feature));
}

void HapticsController::TriggerHaptic(HapticType type) {
  if (auto* haptics = Injection::Get<Haptics>()) haptics->trigger(presetOf(type));
}

// Gives None while the settings database or its haptic settings are absent.
HapticPreset HapticsController::GetHapticForFeature(HapticFeature feature) {
  const SettingsDatabase* database = CMS::settings();
  const auto settings = database ? database->m_hapticSettings : Ref<HapticSettings>();
  return settings ? presetOf(settings->GetType(feature)) : HapticPreset::None;
}

void HapticsController::SetHapticEnabled(HapticFeature feature, bool value) {
  // The set holds only what is disabled, so a feature that nobody has mentioned is enabled. The
  // casts give both branches one type, as erase and insert return different ones.
  value ? void(m_disabledHaptics.erase(feature)) : void(m_disabledHaptics.insert(feature));
}

}  // namespace mirrowen
