#include "ui/localisation/LocalizationSettings.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/Files.h"

namespace mirrowen {

using Json = nlohmann::json;

static LanguageDefinition readLanguage(const Json& json) {
  LanguageDefinition language;
  language.code = json.at("code");
  language.displayName = json.at("displayName");
  language.lineSpacingAdjustment = json.value("lineSpacingAdjustment", 0.f);
  if (json.contains("forcedLineSpacing")) language.forcedLineSpacing = json["forcedLineSpacing"].get<float>();
  language.customFont = json.value("customFont", "");
  language.customFontEmbolden = json.value("customFontEmbolden", 0.f);
  for (const auto& [id, text] : json.at("preMainLoadTexts").items()) language.preMainLoadTexts[id] = text;
  return language;
}

Ref<LocalizationSettings> LocalizationSettings::load(const std::string& path) {
  const std::optional<std::string> text = readFile(path);
  if (!text) throw std::runtime_error("There is no " + path);
  Ref<LocalizationSettings> settings = make<LocalizationSettings>();
  try {
    const Json json = Json::parse(*text);
    for (const Json& language : json.at("languages")) {
      settings->supportedLanguages.push_back(readLanguage(language));
    }
    json.at("mainFonts").get_to(settings->mainFonts);
  } catch (const Json::exception& error) {
    throw std::runtime_error(path + ": " + error.what());
  }
  if (settings->supportedLanguages.empty()) throw std::runtime_error(path + " has no languages");
  return settings;
}

const LanguageDefinition* LocalizationSettings::GetLanguageDefinition(const std::string& code) const {
  const auto found = std::find_if(supportedLanguages.begin(),
                                  supportedLanguages.end(),
                                  [&](const LanguageDefinition& language) { return language.code == code; });
  return found == supportedLanguages.end() ? nullptr : &*found;
}

}  // namespace mirrowen
