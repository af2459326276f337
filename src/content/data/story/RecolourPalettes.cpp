/*
 * Assigns the slots of the recolouring records.
 */
#include "content/data/story/RecolourPalettes.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// The only table item of the four, and the only one that counts from 1 and not from 0.
MIRROWEN_FIELDS(RecolorConfig,
                FIELD(1, m_palettes))

MIRROWEN_FIELDS(ColorPalette,
                FIELD(0, m_colorMappings))

MIRROWEN_FIELDS(ColorMapping,
                FIELD(0, m_splatColor),
                FIELD(1, m_colorOptions))

MIRROWEN_FIELDS(HighlightShadow,
                FIELD(0, m_highlightColor),
                FIELD(1, m_shadowColor))

}  // namespace mirrowen
