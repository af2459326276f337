/*
 * Picks the text to show for messages that bring their own translations. With in-place translation
 * on and at least one entry, it tries the selected language, then the default one, then the base
 * text, and returns what it finds as written. Otherwise it replaces the tokens in the base text by
 * the game's texts.
 */
#include "content/data/localisation/InPlaceLocalisableText.h"

#include "content/data/localisation/ILocalisation.h"
#include "content/framework/Fields.h"
#include "foundation/Log.h"

namespace mirrowen {

MIRROWEN_FIELDS(InPlaceLocalisedText, FIELD(0, m_languageCode), FIELD(1, m_text))

MIRROWEN_FIELDS(InPlaceLocalisableText,
                FIELD(0, m_baseText),
                FIELD(1, m_useInPlaceLocalisation),
                FIELD(2, m_localisedTexts))

std::string InPlaceLocalisableText::GetLocalisedText(const ILocalisation& localisation) const {
  if (!m_useInPlaceLocalisation || m_localisedTexts.empty()) {
    return ApplyInPlaceLocalisation(m_baseText, localisation);
  }
  const std::string selected = localisation.GetSelectedLanguageCode();
  // An entry with an empty text counts as missing too, because the lookup gives an empty string in
  // both cases.
  if (std::string text = GetLocalisedText(selected); !text.empty()) return text;
  Log::MessageRelease("In Place Localised Text has missing localisation for language " + selected +
                      ". Falling back to Default Language");
  if (std::string text = GetLocalisedText(localisation.GetDefaultLanguageCode()); !text.empty()) return text;
  Log::MessageRelease(
      "In Place Localised Text doesn't have a localisation for Default Language. Falling back to baseText");
  return m_baseText;
}

std::string InPlaceLocalisableText::GetLocalisedText(std::string_view languageCode) const {
  for (const Ref<InPlaceLocalisedText>& text : m_localisedTexts) {
    // The first entry with exactly this code decides, so "en" does not find "en-GB".
    if (text && text->m_languageCode == languageCode) return text->m_text;
  }
  return {};
}

std::string InPlaceLocalisableText::ApplyInPlaceLocalisation(std::string_view text,
                                                             const ILocalisation& localisation) {
  static constexpr std::string_view opening = "[locstring:";
  std::string result;
  while (true) {
    // In "Hi [locstring:abc]!" token is 3, the id starts at 14 and end is 17, which leaves "!" for
    // the next round.
    const size_t token = text.find(opening);
    // An id has at least one character, so a bracket right behind the colon belongs to it.
    const size_t end = token == text.npos ? text.npos : text.find(']', token + opening.size() + 1);
    // Without a further token, or without its closing bracket, the rest is copied unchanged.
    if (end == text.npos) return result.append(text);
    const size_t id = token + opening.size();
    result.append(text.substr(0, token)).append(localisation.GetTranslationById(text.substr(id, end - id)));
    text.remove_prefix(end + 1);
  }
}

}  // namespace mirrowen
