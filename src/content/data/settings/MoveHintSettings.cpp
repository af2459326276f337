/*
 * Numbers the fields of the move hint settings.
 */
#include "content/data/settings/MoveHintSettings.h"

#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The numbers 4 and 2 are out of sequence. The level limits are whole numbers, while the two hints
// refer to definitions.
MIRROWEN_FIELDS(MoveHintSettings,
                FIELD(0, m_timeIdleTilDisplaySeconds),
                FIELD(1, m_playerLevelToStopHintingGenerators),
                FIELD(4, m_playerLevelToStopHintingGoButton),
                FIELD(2, m_playerLevelToStopForcingHintsAt),
                FIELD(3, m_orderReadyHint),
                FIELD(5, m_taskReadyHint))

}  // namespace mirrowen
