/*
 * Puts a language's custom font behind the theme's main fonts and takes such fonts away again. The
 * main fonts' fallbacks hold the fonts themselves, while m_languages notes whose they are.
 * Clearing empties both and then adds the selected language in the usual way.
 */
#include "ui/localisation/SpecialFontSupport.h"

#include "engine/canvas/Theme.h"
#include "engine/draw/Font.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"
#include "ui/localisation/LocalizationSettings.h"

namespace mirrowen {

SpecialFontSupport::SpecialFontSupport(const std::vector<std::string>& mainFonts) {
  for (const std::string& name : mainFonts) {
    // Names that the theme gives no font for are skipped.
    if (Ref<Font> font = Theme::current().font(name)) m_mainFonts.push_back(std::move(font));
  }
}

bool SpecialFontSupport::AddCustomFontFallbackToMainFontAssets(const LanguageDefinition& language) {
  // A language that the main fonts can write themselves counts as a success.
  if (language.customFont.empty()) return true;
  for (const Ref<Font>& main : m_mainFonts) {
    // Loaded for each main font, because its boldness is added: 0.2 for the language and 0.5 for
    // the main font make 0.7.
    const Ref<Font> font =
        Font::load(language.customFont, {.embolden = language.customFontEmbolden + main->embolden()});
    if (!font) {
      Log::Error("Font assetReference failed to load.");
      return false;
    }
    std::vector<Ref<Font>>& fallbacks = main->m_fallbacks;
    if (!contains(fallbacks, font)) fallbacks.push_back(font);
  }
  if (!contains(m_languages, language.code)) m_languages.push_back(language.code);
  return true;
}

void SpecialFontSupport::ClearUnusedFallbackFonts(const LanguageDefinition& selected) {
  // Held until the selected language's font is back in its place, so that it is not loaded anew.
  std::vector<Ref<Font>> before;
  for (const Ref<Font>& main : m_mainFonts) {
    before.insert(before.end(), main->m_fallbacks.begin(), main->m_fallbacks.end());
    main->m_fallbacks.clear();
  }
  // Empties the list while going through the old codes. The call below enters the selected
  // language again if it has a font of its own.
  for (const std::string& code : std::exchange(m_languages, {})) {
    if (code != selected.code)
      Log::MessageRelease("SpecialFontSupport.ClearUnusedFallbackFonts: Unloading " + code + " - Dynamic");
  }
  AddCustomFontFallbackToMainFontAssets(selected);
}

}  // namespace mirrowen
