/*
 * Checks where a localisable text takes its words from and how its tokens are filled in. A small
 * localisation with French selected and English as default answers the lookups, so that both the
 * fallback and the replacement show in the resulting string.
 */
#include <gtest/gtest.h>

#include "content/data/localisation/ILocalisation.h"
#include "content/data/localisation/InPlaceLocalisableText.h"

namespace mirrowen {
namespace {

class French : public ILocalisation {
 public:
  std::string GetSelectedLanguageCode() const override { return "fr"; }
  std::string GetDefaultLanguageCode() const override { return "en"; }
  std::string GetTranslationById(std::string_view id) const override {
    // The translation holds a token itself, so a second round of replacement would show in the
    // result. Unknown ids come back unchanged.
    return id == "harbour" ? "le port [locstring:harbour]" : std::string(id);
  }
};

}  // namespace

TEST(InPlaceLocalisableText, FallsBackToTheDefaultLanguageAndThenToTheBaseText) {
  const std::string base = "To [locstring:harbour]";
  InPlaceLocalisableText text;
  text.m_baseText = base;
  EXPECT_EQ(text.GetLocalisedText(French()), "To le port [locstring:harbour]");

  const auto translate = [&](const char* language, const char* translation) {
    text.m_localisedTexts.push_back(make<InPlaceLocalisedText>());
    text.m_localisedTexts.back()->m_languageCode = language;
    text.m_localisedTexts.back()->m_text = translation;
  };
  text.m_useInPlaceLocalisation = true;
  translate("de", "Zum Hafen");
  translate("fr", "");
  // The empty French text counts as none and there is no English one yet, so the base text comes
  // back with its token untouched.
  EXPECT_EQ(text.GetLocalisedText(French()), base);
  translate("en", "To the harbour");
  EXPECT_EQ(text.GetLocalisedText(French()), "To the harbour");
}

TEST(InPlaceLocalisableText, ReplacesTokensOnce) {
  // An unknown id becomes its own name, so "a" and "le port" join to "ale port". A token without
  // an id or a closing bracket stays as it is.
  for (const auto& [text, result] :
       {std::pair{"", ""},
        std::pair{"[locstring:a][locstring:harbour]!", "ale port [locstring:harbour]!"},
        std::pair{"[locstring:]", "[locstring:]"},
        std::pair{"[locstring:open", "[locstring:open"}}) {
    EXPECT_EQ(InPlaceLocalisableText::ApplyInPlaceLocalisation(text, French()), result);
  }
}

}  // namespace mirrowen
