#pragma once

#include <vector>

#include "engine/Event.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

enum class PresetQuality : int32_t { VeryLow, Low, Medium, High };

// One thing that weak devices get less of: a value for each preset, and a name for testers.
struct QualityProfile : Object {
  struct Preset {
    PresetQuality quality;
    int32_t value;
    const char* name;
  };
  QualityProfile(const char* name, PresetQuality computed, std::vector<Preset> presets)
      : name(name), computed(computed), presets(std::move(presets)) {}

  const char* const name;
  const PresetQuality computed;  // by what the device has
  const std::vector<Preset> presets;
  PresetQuality activePreset = computed;
  Event<> OnSettingsChanged;

  int32_t value() const;
  // False, and nothing changes, for one that is not offered.
  bool SetPreset(PresetQuality preset);
};

// How much the game asks of this device. Chosen anew at each start.
class QualitySettings final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Shell;
  QualitySettings(int32_t memoryMB, int32_t processors);

  QualityProfile frameRate;      // frames a second
  QualityProfile mapMemory;      // megabytes for the town's pictures: a third of what its presets are called
  QualityProfile townCustomers;  // in each area; 0 for as many as content allows
  QualityProfile decoration;     // 0 switches off what only looks nice
  std::vector<QualityProfile*> all{&frameRate, &mapMemory, &townCustomers, &decoration};
};

}  // namespace mirrowen
