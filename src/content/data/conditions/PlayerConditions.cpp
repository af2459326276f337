/*
 * Numbers the members of the rules about the player: level, story, install, payments, sessions,
 * features and segments. The includes bring in the feature and segment definitions that these
 * rules refer to.
 */
#include "content/data/conditions/PlayerConditions.h"

#include "content/data/settings/PlayerSegmentDefinitions.h"
#include "content/data/shared/FeatureDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Rules that compare keep m_compare at 1 and the value to compare with at 2, and the two that
// count days add m_negateLogic as 3. NewPlayerCondition has no fields, so its kind is the whole
// question.
MIRROWEN_FIELDS(PlayerLevelCondition, FIELD(1, m_compare), FIELD(2, m_playerLevel))

MIRROWEN_FIELDS(StoryProgressionCondition, FIELD(1, m_compare), FIELD(2, m_storyProgression))

MIRROWEN_FIELDS(NewPlayerCondition)

MIRROWEN_FIELDS(PlayerInstallVersionCondition, FIELD(1, m_compare), FIELD(2, m_installVersion))

MIRROWEN_FIELDS(PlayerDaysSinceInstallCondition,
                FIELD(1, m_compare),
                FIELD(2, m_days),
                FIELD(3, m_negateLogic))

MIRROWEN_FIELDS(PlayerDaysSincePaymentCondition,
                FIELD(1, m_compare),
                FIELD(2, m_days),
                FIELD(3, m_negateLogic))

MIRROWEN_FIELDS(PlayerValueToDateCondition, FIELD(1, m_compare), FIELD(2, m_valueInUsdCents))

MIRROWEN_FIELDS(PlayerTimeSinceLastSession, FIELD(1, m_compare), FIELD(2, m_time))

MIRROWEN_FIELDS(FeatureCondition, FIELD(1, m_Feature), FIELD(2, m_logic))

MIRROWEN_FIELDS(IdentityLinkedCondition, FIELD(1, m_logic))

MIRROWEN_FIELDS(SegmentCondition, FIELD(1, m_segment), FIELD(2, m_logic))

}  // namespace mirrowen
