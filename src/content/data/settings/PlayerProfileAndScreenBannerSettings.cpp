/*
 * Numbers the fields of the avatar icons, the profile settings and the screen banner's labels.
 */
#include "content/data/settings/PlayerProfileAndScreenBannerSettings.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// The icon has 1 and the priority 2; 0 is not used here.
MIRROWEN_FIELDS(PlayerAvatarIconDefinition,
                FIELD(1, m_icon),
                FIELD(2, m_priority))

MIRROWEN_FIELDS(PlayerProfileSettings,
                FIELD(0, m_playerAvatarCellPrefab))

MIRROWEN_FIELDS(ScreenBannerSettings,
                FIELD(0, m_labelBoardFull),
                FIELD(1, m_labelRecharging))

}  // namespace mirrowen
