/*
 * Binds the survey popup, the surveys and their answers to field numbers. Rewards and both lists
 * of conditions name a union for their concrete types, while the answers are of one fixed type and
 * need none.
 */
#include "content/data/settings/InGameSurveys.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/localisation/InPlaceLocalisableText.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// In the survey record 4, 6 and 8 are left out, and 9 and 10 stand before 3.
MIRROWEN_FIELDS(InGameSurveySettings, FIELD(0, m_popup))

MIRROWEN_FIELDS(InGameSurveyDefinition,
                FIELD(0, m_enabled),
                FIELD(1, m_questionText),
                FIELD(2, m_answers),
                FIELD(9, m_randomiseAnswerOrder),
                FIELD(10, m_keepLastAnswerPosition),
                FIELD(3, m_rewards).of(RewardItemInheritance),
                FIELD(5, m_triggerConditions).of(DataConditionInheritance),
                FIELD(7, m_resurfacingConditions).of(DataConditionInheritance))

MIRROWEN_FIELDS(InGameSurveyAnswer, FIELD(0, m_id), FIELD(1, m_text))

}  // namespace mirrowen
