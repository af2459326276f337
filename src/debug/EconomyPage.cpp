#include "debug/DebugOptions.h"
#include "economy/CurrencyManager.h"
#include "economy/CurrencyName.h"
#include "engine/EnumNames.h"
#include "foundation/Injection.h"
#include "state/QualitySettings.h"

namespace mirrowen {

void qualityPage(DebugPage& page) {
  for (QualityProfile* profile : Injection::Need<QualitySettings>().all) {
    std::vector<std::string> names;
    for (const auto& preset : profile->presets)
      names.emplace_back(enumName<PresetQuality>(int32_t(preset.quality)));
    page.choice(profile->name,
                std::string(enumName<PresetQuality>(int32_t(profile->activePreset))),
                names,
                [profile](const std::string& chosen) {
                  for (const auto& preset : profile->presets)
                    if (enumName<PresetQuality>(int32_t(preset.quality)) == chosen)
                      profile->SetPreset(preset.quality);
                });
  }
}

void economyPage(DebugPage& page) {
  page.heading("Currencies");
  auto* currencies = Injection::Get<CurrencyManager>();
  if (!currencies) return;
  for (const Ref<CurrencyStat>& stat : currencies->GetCurrencies()) {
    page.number(CurrencyName::InCode(stat->id), int64_t(stat->GetValue()), [stat](int64_t amount) {
      stat->SetValue(float(amount), true);
    });
  }
}

}  // namespace mirrowen
