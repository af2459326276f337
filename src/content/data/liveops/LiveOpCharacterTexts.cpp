/*
 * Numbers the fields of the texts that an event's character picks from.
 */
#include "content/data/liveops/LiveOpCharacterTexts.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// Wraps a LocString as an item, so that the option lists can hold it by Ref; the two single texts
// are plain LocStrings.
MIRROWEN_FIELDS(LocStringRef, FIELD(0, m_loc))

MIRROWEN_FIELDS(LiveOpCharacterTextOptions,
                FIELD(0, m_lowProgressOptions),
                FIELD(1, m_lowProgressThresholdPercent),
                FIELD(2, m_medProgressOptions),
                FIELD(3, m_medProgressThresholdPercent),
                FIELD(4, m_highProgressOptions),
                FIELD(5, m_highProgressThresholdPercent),
                FIELD(6, m_justCompletedGoalOptions),
                FIELD(7, m_allGoalsComplete),
                FIELD(8, m_eventEnded))

}  // namespace mirrowen
