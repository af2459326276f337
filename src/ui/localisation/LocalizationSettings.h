#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "foundation/Engine.h"

namespace mirrowen {

// A language that players can choose.
struct LanguageDefinition {
  // Such as "ja". All codes are compared letter by letter.
  std::string code;
  // In the language itself.
  std::string displayName;

  // In hundredths of the letters' size, added to the space between lines, or taken in its place.
  float lineSpacingAdjustment = 0;
  std::optional<float> forcedLineSpacing;

  // Where the game's own fonts lack the letters: a font file, and how much bolder than it is it shall look.
  std::string customFont;
  float customFontEmbolden = 0;

  // What the text "ui-numbers-billions-abbr" counts: some languages have a word for another size.
  double billionsUnit = 1e9;

  // What can be said before the content is there, by the ids of the texts.
  std::map<std::string, std::string, std::less<>> preMainLoadTexts;
};

// The languages of the game, from assets/languages.json.
class LocalizationSettings : public Object {
 public:
  // Throws a std::runtime_error that says what is wrong with the file.
  static Ref<LocalizationSettings> load(const std::string& path);

  std::vector<LanguageDefinition> supportedLanguages;
  const LanguageDefinition& defaultLanguage() const { return supportedLanguages.front(); }

  // The supported one with that code, or null.
  const LanguageDefinition* GetLanguageDefinition(const std::string& code) const;
  bool IsLanguageSupported(const std::string& code) const { return GetLanguageDefinition(code) != nullptr; }

  // The theme's fonts behind which the custom font of a language stands.
  std::vector<std::string> mainFonts;
};

}  // namespace mirrowen
