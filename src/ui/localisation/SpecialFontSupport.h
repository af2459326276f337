#pragma once

#include <string>
#include <vector>

#include "foundation/Engine.h"

namespace mirrowen {

struct LanguageDefinition;

// Lets the game's main fonts write the letters of other scripts: the font of a language that needs one stands
// behind each of them, as bold as it is. Such fonts are large, so only that of the selected language stays,
// beside those of all languages while players choose one.
class SpecialFontSupport {
 public:
  // The theme's fonts of these names.
  explicit SpecialFontSupport(const std::vector<std::string>& mainFonts);

  // False when the language needs a font and it can't be loaded.
  bool AddCustomFontFallbackToMainFontAssets(const LanguageDefinition& language);
  // Leaves the main fonts no fallback but that of the selected language.
  void ClearUnusedFallbackFonts(const LanguageDefinition& selected);

 private:
  std::vector<Ref<Font>> m_mainFonts;
  // Whose fonts stand behind them.
  std::vector<std::string> m_languages;
};

}  // namespace mirrowen
