/*
 * Numbers the fields of the localisation database, its assets and its joining words. GenericLoc
 * counts from 0, the others from 1.
 */
#include "content/data/localisation/LocalisationDatabase.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(LocAssetDefinition, FIELD(1, m_font))

MIRROWEN_FIELDS(GenericLoc, FIELD(0, m_or), FIELD(1, m_and))

MIRROWEN_FIELDS(LocalisationDatabase, FIELD(1, m_locTexts), FIELD(2, m_locAssets), FIELD(3, m_generic))

}  // namespace mirrowen
