#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {

class ILocalisation;

class InPlaceLocalisedText : public VeskItem {
 public:
  std::string m_languageCode;
  std::string m_text;
  MIRROWEN_RECORD(InPlaceLocalisedText, VeskItem)
};

// A text that brings its own translations: what the backend writes to players after the game was built.
class InPlaceLocalisableText : public VeskItem {
 public:
  // In the selected language, or else in the default one, or else as it was written.
  std::string GetLocalisedText(const ILocalisation& localisation) const;
  // The translation in that language; empty when there is none.
  std::string GetLocalisedText(std::string_view languageCode) const;
  // Replaces each "[locstring:id]" by the game's text of that id.
  static std::string ApplyInPlaceLocalisation(std::string_view text, const ILocalisation& localisation);

  std::string m_baseText;
  bool m_useInPlaceLocalisation = false;
  std::vector<Ref<InPlaceLocalisedText>> m_localisedTexts;
  MIRROWEN_RECORD(InPlaceLocalisableText, VeskItem)
};

}  // namespace mirrowen
