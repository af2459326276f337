/*
 * Numbers the fields of the localisation database, its assets and joining words, and of the texts
 * that bring their own translations. Here the records built on VeskTableItem count from 1, those
 * built directly on VeskItem from 0.
 */
#include "content/data/localisation/LocalisationRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(LocalisationDatabase,
                FIELD(1, m_locTexts),
                FIELD(2, m_locAssets),
                FIELD(3, m_generic))

MIRROWEN_FIELDS(LocAssetDefinition,
                FIELD(1, m_font))

MIRROWEN_FIELDS(GenericLoc,
                FIELD(0, m_or),
                FIELD(1, m_and))

MIRROWEN_FIELDS(InPlaceLocalisableText,
                FIELD(0, m_baseText),
                FIELD(1, m_useInPlaceLocalisation),
                FIELD(2, m_localisedTexts))

MIRROWEN_FIELDS(InPlaceLocalisedText,
                FIELD(0, m_languageCode),
                FIELD(1, m_text))

}  // namespace mirrowen
