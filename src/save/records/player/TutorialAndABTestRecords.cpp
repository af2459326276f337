/*
 * Numbers the fields of the tutorial record and of the test records, where active and past states
 * are separate fields of one model.
 */
#include "save/records/player/TutorialAndABTestRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// The two deprecated fields still occupy 0 and 1, so m_seenTutorialIdentifiers stays at 2.
MIRROWEN_FIELDS(TutorialModelDto,
                FIELD(0, m_deprecated_seenScriptedTutorials).deprecated(),
                FIELD(1, m_deprecated_seenCustomTutorials).deprecated(),
                FIELD(2, m_seenTutorialIdentifiers))

MIRROWEN_FIELDS(ABTestModelDto,
                FIELD(0, m_activeStates),
                FIELD(1, m_newUserProcessed),
                FIELD(2, m_pastStates))

MIRROWEN_FIELDS(TestStateDto,
                FIELD(0, m_testId),
                FIELD(1, m_variantId),
                FIELD(2, m_pending),
                FIELD(3, m_timestamp),
                FIELD(4, m_revision))

}  // namespace mirrowen
