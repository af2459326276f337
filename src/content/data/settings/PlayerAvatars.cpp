/*
 * Numbers the fields of the avatar icons and of the profile settings.
 */
#include "content/data/settings/PlayerAvatars.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(PlayerAvatarIconDefinition, FIELD(2, m_priority), FIELD(1, m_icon))

MIRROWEN_FIELDS(PlayerProfileSettings, FIELD(0, m_playerAvatarCellPrefab))

}  // namespace mirrowen
