#include "content/data/settings/SurveyDefinition.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(SurveyOfferBehaviour)

MIRROWEN_FIELDS(SurveyDefinition,
                FIELD(12, m_priority),
                FIELD(8, m_enabled),
                FIELD(1, m_conditions).of(DataConditionInheritance),
                FIELD(3, m_defaultUrl),
                FIELD(5, m_localisedUrls),
                FIELD(4, m_popup),
                FIELD(9, m_maxOfferCount),
                FIELD(6, m_behaviour).of(SurveyOfferBehaviourInheritance),
                FIELD(10, m_rewards).of(RewardItemInheritance),
                FIELD(13, m_trackingName))

MIRROWEN_FIELDS(SurveyLocalisedUrl, FIELD(0, m_languageCode), FIELD(1, m_url))

MIRROWEN_FIELDS(TimedSurveyOfferBehaviour, FIELD(1, m_timeBetweenOffers))

MIRROWEN_FIELDS(PlayerLevelSurveyOfferBehaviour, FIELD(1, m_startingLevel), FIELD(2, m_levelUpsBetweenOffers))

MIRROWEN_UNION(SurveyOfferBehaviourInheritance,
               {&SurveyOfferBehaviour::Record, 0},
               {&TimedSurveyOfferBehaviour::Record, 1},
               {&PlayerLevelSurveyOfferBehaviour::Record, 2})

}  // namespace mirrowen
