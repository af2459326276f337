/*
 * Gives the ten members of one animation command their field numbers. Each number from 1 to 10 is
 * used once, so a further member would need a number outside that range.
 */
#include "content/data/tutorials/TutorialAnimationCommand.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(TutorialCommandAnimateAcrossGridTiles,
                FIELD(2, m_startObjectKey),
                FIELD(7, m_endObjectKey),
                FIELD(9, m_useCustomTemplate),
                FIELD(4, m_template),
                FIELD(1, m_templateObjectKey),
                FIELD(8, m_useCustomTiming),
                FIELD(3, m_timePerTile),
                FIELD(5, m_startDelay),
                FIELD(6, m_endDelay),
                FIELD(10, m_restartDelay))

}  // namespace mirrowen
