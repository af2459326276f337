/*
 * Keeps the slots of a retired feature's record, so that saves holding one still match a layout.
 */
#include "save/records/economy/RetiredFeatureRecords.h"

#include "content/framework/Fields.h"
#include "save/records/player/TimerSaveRecords.h"

namespace mirrowen {

MIRROWEN_FIELDS(FeedTheDogModelDto, FIELD(0, m_timerState), FIELD(1, m_cyclesSinceOrigin), FIELD(2, m_state))

}  // namespace mirrowen
