/*
 * Lists the stored fields of the progression record and of its key and replacement pairs, giving
 * each member a number.
 */
#include "save/records/player/ProgressionSaveRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// The numbers run from 0 to 7 without a gap, so the next new member takes 8; a number must not
// occur twice in a record.
MIRROWEN_FIELDS(ProgressionModelDto,
                FIELD(0, m_level_current),
                FIELD(1, m_level_step),
                FIELD(2, m_disabledLevelResponderGuids),
                FIELD(3, m_story_current),
                FIELD(4, m_story_step),
                FIELD(5, m_disabledStoryResponderGuids),
                FIELD(6, m_stringReplacements),
                FIELD(7, m_pendingMetaRewardDisplayLevel))

MIRROWEN_FIELDS(StringReplacement, FIELD(0, m_key), FIELD(1, m_replacement))

}  // namespace mirrowen
