/*
 * Lists which members belong to the record of each staging command and config, and under which
 * number. What holds for a step as such, like the camera's blend, sits in the command; what it
 * acts on, like the characters and their places, sits in the config. Commands without settings
 * have an empty list. The single entries for positions and poses are records too, held by the list
 * configs, and they number from 0 where the commands and configs start at 1.
 */
#include "content/data/cutscenes/CutsceneStageCommands.h"

#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The numbers are written out, so the order of the lines doesn't matter; giving a member another
// number changes the format of the record.
MIRROWEN_FIELDS(CutsceneTemplateCommandFadeOut)

MIRROWEN_FIELDS(CutsceneCommandConfigFadeOut, FIELD(1, m_dayStart))

MIRROWEN_FIELDS(CutsceneTemplateCommandFadeIn)

MIRROWEN_FIELDS(CutsceneTemplateCommandFadeClearTitle)

MIRROWEN_FIELDS(CutsceneTemplateCommandWaitForLoad)

MIRROWEN_FIELDS(CutsceneTemplateCommandCameraMove,
                FIELD(1, m_target),
                FIELD(2, m_distance),
                FIELD(3, m_blend))

MIRROWEN_FIELDS(CutsceneCommandConfigCameraPosition,
                FIELD(1, m_position),
                FIELD(2, m_upgrade),
                FIELD(3, m_ignoreCharacters))

MIRROWEN_FIELDS(CutsceneTemplateCommandCameraShake, FIELD(1, m_time), FIELD(2, m_strength))

MIRROWEN_FIELDS(CutsceneTemplateCommandCharacterPosition)

MIRROWEN_FIELDS(CutsceneCommandCharacterPosition,
                FIELD(0, m_character),
                FIELD(1, m_position),
                FIELD(2, m_rawPosition),
                FIELD(3, m_useRawPosition))

MIRROWEN_FIELDS(CutsceneCommandConfigPositionList, FIELD(1, m_positionList))

MIRROWEN_FIELDS(CutsceneTemplateCommandCharacterPose, FIELD(1, m_noBlend), FIELD(2, m_configuredTime))

MIRROWEN_FIELDS(CutsceneCommandCharacterPose,
                FIELD(0, m_character),
                FIELD(1, m_pose),
                FIELD(2, m_facing),
                FIELD(3, m_delayTime),
                FIELD(4, m_delayAppearance),
                FIELD(5, m_waitForIntro),
                FIELD(6, m_skipIntro),
                FIELD(7, m_forceRestart),
                FIELD(8, m_forceHoldDirectionDuringDelay))

MIRROWEN_FIELDS(CutsceneCommandConfigPoseList, FIELD(1, m_poseList))

}  // namespace mirrowen
