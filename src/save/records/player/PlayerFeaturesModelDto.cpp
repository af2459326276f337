/*
 * Saves the store ban of a player in slot 0.
 */
#include "save/records/player/PlayerFeaturesModelDto.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(PlayerFeaturesModelDto, FIELD(0, m_isStoreBanned))

}  // namespace mirrowen
