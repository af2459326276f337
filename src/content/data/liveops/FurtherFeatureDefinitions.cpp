/*
 * Gives the members of five feature definitions the field numbers that their records list. Each
 * list belongs to one class and counts from 1 by itself, so the same number in two lists means two
 * unrelated members. The lists name the members as the header declares them, so a renamed member
 * has to be renamed in both places.
 */
#include "content/data/liveops/FurtherFeatureDefinitions.h"

#include "content/framework/Fields.h"
#include "content/data/liveops/LeaderboardRewardSettings.h"
#include "content/data/store/PresentationRuleDefinitions.h"
#include "content/data/store/StorePlacements.h"

namespace mirrowen {

// The two lists hold references to store items, whose headers are included above.
MIRROWEN_FIELDS(LiveOpMonetisationFeatureDefinition,
                FIELD(1, m_presentationRules),
                FIELD(2, m_placements),
                FIELD(3, m_forceEvaluateOnActivate))

MIRROWEN_FIELDS(RewardBehaviourLiveOpFeatureDefinition,
                FIELD(1, m_rewardBehaviour),
                FIELD(2, m_collectionBehaviour),
                FIELD(3, m_liveOpEndBehaviour))

MIRROWEN_FIELDS(FeedbackCellLiveOpFeatureDefiniiton,
                FIELD(1, m_skinNotificationCellIconPrefab),
                FIELD(2, m_skinNotificationCellCompletedIconPrefab),
                FIELD(3, m_feedbackShowTime),
                FIELD(4, m_feedbackShowTimeOnComplete),
                FIELD(5, m_doNotShowInCore),
                FIELD(6, m_skinNotificationCellIconCorePrefab))

MIRROWEN_FIELDS(ActionToolkitLiveOpFeatureDefinition,
                FIELD(1, m_actionToolkitPopup),
                FIELD(2, m_actionPopup))

MIRROWEN_FIELDS(CoinDonationLiveOpFeatureDefinition,
                FIELD(1, m_coinDonationSettings),
                FIELD(2, m_exchangePopup))

}  // namespace mirrowen
