/*
 * Numbers the fields of the recolouring records, which nest from the config through palettes and
 * channel mappings down to pairs of highlight and shadow colours.
 */
#include "content/data/shared/RecolorConfig.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(HighlightShadow, FIELD(0, m_highlightColor), FIELD(1, m_shadowColor))

MIRROWEN_FIELDS(ColorMapping, FIELD(0, m_splatColor), FIELD(1, m_colorOptions))

MIRROWEN_FIELDS(ColorPalette, FIELD(0, m_colorMappings))

MIRROWEN_FIELDS(RecolorConfig, FIELD(1, m_palettes))

}  // namespace mirrowen
