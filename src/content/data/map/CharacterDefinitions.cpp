#include "content/data/map/CharacterDefinitions.h"

#include "content/data/shared/RecolorConfig.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(CharacterDefinition,
                FIELD(1, m_body),
                FIELD(2, m_portrait),
                FIELD(3, m_displayName),
                FIELD(4, m_color),
                FIELD(5, m_presenceCondition),
                FIELD(6, m_bubbleOffset),
                FIELD(7, m_recolorConfig))

MIRROWEN_FIELDS(ChacterBodyDefinition, FIELD(0, m_template), FIELD(1, m_poseSearches))

MIRROWEN_FIELDS(CharacterPortraitDefinition,
                FIELD(0, m_template),
                FIELD(1, m_tempChatHead),
                FIELD(2, m_portraitBackgroundColor),
                FIELD(3, m_tempChatHeadList))

MIRROWEN_FIELDS(CharacterTempChatHead, FIELD(0, m_emotion), FIELD(1, m_normal), FIELD(2, m_camera))

}  // namespace mirrowen
