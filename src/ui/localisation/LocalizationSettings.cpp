/*
 * Reads the supported languages and the main fonts from a JSON file and finds a language by its
 * code. Loading throws at the first thing wrong, so whoever gets settings from it has at least one
 * language, and the first is the default. A definition that was found is a pointer into
 * supportedLanguages, so it holds only as long as that vector isn't changed.
 */
#include "ui/localisation/LocalizationSettings.h"

#include <algorithm>
#include <stdexcept>

#include "engine/Files.h"
#include "engine/Json.h"

namespace mirrowen {

static LanguageDefinition readLanguage(const Json& json) {
  LanguageDefinition language;
  language.code = json["code"].text();
  language.displayName = json["displayName"].text();
  if (language.code.empty() || language.displayName.empty())
    throw std::runtime_error("There is a language without a name");
  language.lineSpacingAdjustment = float(json["lineSpacingAdjustment"].number());
  // Without an entry this stays empty, which is not the same as a forced spacing of 0.
  if (json.has("forcedLineSpacing")) language.forcedLineSpacing = float(json["forcedLineSpacing"].number());
  language.customFont = json["customFont"].text();
  language.customFontEmbolden = float(json["customFontEmbolden"].number());
  if (json.has("billionsUnit")) language.billionsUnit = json["billionsUnit"].number();
  // Comes after the default of 1e9 may have been replaced, so only a number from the file can fail
  // here: 0 and negative ones do.
  if (language.billionsUnit <= 0) throw std::runtime_error(language.code + " counts in nothing");
  for (const auto& [id, text] : json["preMainLoadTexts"].members())
    language.preMainLoadTexts[id] = text.text();
  return language;
}

Ref<LocalizationSettings> LocalizationSettings::load(const std::string& path) {
  const std::optional<std::string> text = readFile(path);
  if (!text) throw std::runtime_error("There is no " + path);
  Ref<LocalizationSettings> settings = make<LocalizationSettings>();
  try {
    const Json json = Json::parse(*text);
    for (const Json& language : json["languages"].elements())
      settings->supportedLanguages.push_back(readLanguage(language));
    for (const Json& font : json["mainFonts"].elements()) settings->mainFonts.push_back(font.text());
  } catch (const std::exception& error) {
    // Puts the path in front, as in "assets/languages.json: There is a language without a name",
    // since readLanguage doesn't know the file.
    throw std::runtime_error(path + ": " + error.what());
  }
  // defaultLanguage() takes the front of this vector, which must not be empty for that.
  if (settings->supportedLanguages.empty()) throw std::runtime_error(path + " has no languages");
  return settings;
}

const LanguageDefinition* LocalizationSettings::GetLanguageDefinition(const std::string& code) const {
  const auto found = std::ranges::find_if(
      supportedLanguages, [&](const LanguageDefinition& language) { return language.code == code; });
  return found == supportedLanguages.end() ? nullptr : &*found;
}

}  // namespace mirrowen
