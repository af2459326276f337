/*
 * Numbers the fields of the features that count, show or reward what a player does in a live
 * event. A number goes with its member and not with its place in the list: in the feedback cell, 6
 * stands between 1 and 2.
 */
#include "content/data/liveops/TrackerFeatureDefinitions.h"

#include "content/data/quests/AbstractTrackerDefinition.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The list holds trackers by their abstract base, so of() names the union for them. The next field
// is number 3, not 2.
MIRROWEN_FIELDS(TrackerLiveOpFeatureDefinition,
                FIELD(1, m_trackers).of(AbstractTrackerDefinitionInheritance),
                FIELD(3, m_trackFinalGoalIndefinitely))

MIRROWEN_FIELDS(IncrementCurrencyLiveOpFeatureDefinition, FIELD(1, m_rewardCurrency))

MIRROWEN_FIELDS(FeedbackCellLiveOpFeatureDefiniiton,
                FIELD(1, m_skinNotificationCellIconPrefab),
                FIELD(6, m_skinNotificationCellIconCorePrefab),
                FIELD(2, m_skinNotificationCellCompletedIconPrefab),
                FIELD(3, m_feedbackShowTime),
                FIELD(4, m_feedbackShowTimeOnComplete),
                FIELD(5, m_doNotShowInCore))

MIRROWEN_FIELDS(SurveyLiveOpFeatureDefinition,
                FIELD(1, m_surveyURL),
                FIELD(2, m_surveyPopup),
                FIELD(3, m_rewards),
                FIELD(4, m_trackingName))

}  // namespace mirrowen
