/*
 * Numbers the fields of the mini meta settings.
 */
#include "content/data/settings/MiniMetaModuleSettings.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// Here the numbers run from 0 to 8 in the order of the members, so the next free one is 9.
MIRROWEN_FIELDS(MiniMetaModuleSettings,
                FIELD(0, m_isActive),
                FIELD(1, m_metaControllerScene),
                FIELD(2, m_hudController),
                FIELD(3, m_tutorialDisplay),
                FIELD(4, m_settingsPopup),
                FIELD(5, m_outOfLevelsPopup),
                FIELD(6, m_baseCoinsForLevelWin),
                FIELD(7, m_miniMetaTitleScreenPopup),
                FIELD(8, m_miniMetaBackground))

}  // namespace mirrowen
