/*
 * Numbers the three fields of DynamicMapCharacterConfig from 1: character, markers and poses.
 */
#include "content/data/map/DynamicMapCharacterConfig.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(DynamicMapCharacterConfig,
                FIELD(1, m_character),
                FIELD(2, m_markers),
                FIELD(3, m_poses))

}  // namespace mirrowen
