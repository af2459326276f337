/*
 * Binds the cutscene and tutorial settings to their field numbers, listed in ascending order from
 * 0 without gaps. When a line moves, its number has to move with it, since the number goes with
 * the member.
 */
#include "content/data/settings/CutsceneAndTutorialSettings.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(CutsceneSettings,
                FIELD(0, m_cutsceneVirtualCameraPrefab),
                FIELD(1, m_cutsceneFadePrefab),
                FIELD(2, m_dayStartCutsceneFadePrefab),
                FIELD(3, m_presetCameraDistances),
                FIELD(4, m_cutsceneOverlayPrefab),
                FIELD(5, m_dayStartDayLabel))

MIRROWEN_FIELDS(TutorialSettings,
                FIELD(0, m_tutorialCameraPrefab),
                FIELD(1, m_genericTooltip))

}  // namespace mirrowen
