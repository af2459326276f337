/*
 * Picks a preset for each quality profile from the device's memory and processors, and lets it be
 * changed later. The constructor computes the presets, then sends them through SetPreset, the same
 * path that later changes take, so they are logged and announced alike. Readers ask value(), which
 * looks up the active preset in the profile's own list.
 */
#include "state/QualitySettings.h"

#include <algorithm>
#include <string>

#include "engine/EnumNames.h"
#include "foundation/Log.h"

namespace mirrowen {

// The search result is used unchecked, so activePreset must be in the list. SetPreset refuses
// others, but a computed preset has to be listed by whoever builds the profile.
int32_t QualityProfile::value() const {
  return std::ranges::find(presets, activePreset, &Preset::quality)->value;
}

bool QualityProfile::SetPreset(PresetQuality preset) {
  const std::string quality(enumName<PresetQuality>(int32_t(preset)));
  if (!std::ranges::count(presets, preset, &Preset::quality)) {
    Log::MessageRelease("Cannot set preset of " + std::string(name) + " to " + quality +
                        " as it is not defined for this class");
    return false;
  }
  Log::MessageRelease("[QualitySettings] Setting preset for " + std::string(name) + " to " + quality +
                      " quality");
  activePreset = preset;
  // Raised after the change, so that listeners already read the new value. Setting the same preset
  // again raises it too.
  OnSettingsChanged.raise();
  return true;
}

static constexpr PresetQuality VeryLow = PresetQuality::VeryLow, Low = PresetQuality::Low,
                               Medium = PresetQuality::Medium, High = PresetQuality::High;

// With 4 processors and 3500 MB the frame rate is 30, because it needs both conditions; the map
// gets 202, customers are High, and decoration stays Low, just short of 3584.
QualitySettings::QualitySettings(int32_t memoryMB, int32_t processors)
    : frameRate("FrameRate",
                processors >= 4 && memoryMB >= 4096 ? High : Low,
                {{High, 60, "60 FPS"}, {Low, 30, "30 FPS"}}),
      mapMemory(
          "MetaMemory",
          memoryMB >= 6144   ? High
          : memoryMB >= 3072 ? Medium
                             : Low,
          {{High, 337, "1024 MB"}, {Medium, 202, "614 MB"}, {Low, 101, "307 MB"}, {VeryLow, 0, "0 MB"}}),
      townCustomers("Customers",
                    memoryMB >= 3072 ? High : Low,
                    {{High, 0, "Max Customers"}, {Low, 1, "Min Customers"}}),
      decoration(
          "Textures", memoryMB >= 3584 ? High : Low, {{High, 1, "HQ Atlases"}, {Low, 0, "LQ Atlases"}}) {
  // So that the log tells it.
  for (QualityProfile* profile : all) profile->SetPreset(profile->computed);
}

}  // namespace mirrowen
