#include "content/data/localisation/InPlaceLocalisableText.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(InPlaceLocalisedText, FIELD(0, m_languageCode), FIELD(1, m_text))

MIRROWEN_FIELDS(InPlaceLocalisableText,
                FIELD(0, m_baseText),
                FIELD(1, m_useInPlaceLocalisation),
                FIELD(2, m_localisedTexts))

}  // namespace mirrowen
