/*
 * Gives the four popup references of the debug record their numbers, 0 to 3.
 */
#include "content/data/debug/DebugPopups.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(DebugPopups,
                FIELD(0, m_coreDebug),
                FIELD(1, m_adDebug),
                FIELD(2, m_questsDebug),
                FIELD(3, m_liveOpsDebug))

}  // namespace mirrowen
