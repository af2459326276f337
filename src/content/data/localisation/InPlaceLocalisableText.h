#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {

class InPlaceLocalisedText : public VeskItem {
 public:
  std::string m_languageCode;
  std::string m_text;
  MIRROWEN_RECORD(InPlaceLocalisedText, VeskItem)
};

// A text that brings its own translations: what the backend writes to players after the game was built.
class InPlaceLocalisableText : public VeskItem {
 public:
  std::string m_baseText;
  bool m_useInPlaceLocalisation = false;
  std::vector<Ref<InPlaceLocalisedText>> m_localisedTexts;
  MIRROWEN_RECORD(InPlaceLocalisableText, VeskItem)
};

}  // namespace mirrowen
