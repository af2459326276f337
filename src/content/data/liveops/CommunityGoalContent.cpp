/*
 * Numbers the fields of community goal tracks, of a goal with a fun fact and of the feature that
 * runs a track in an event. The feature points to its track by reference, and the track holds
 * goals and trackers by abstract type, each list with its union.
 */
#include "content/data/liveops/CommunityGoalContent.h"

#include "content/data/quests/AbstractTrackerDefinition.h"
#include "content/framework/Fields.h"
#include "content/framework/VeskAnimationCurve.h"

namespace mirrowen {

// The abstract track has no fields, yet it takes tag 0 in the union below, with the concrete track
// as 1.
MIRROWEN_FIELDS(AbstractCommunityGoalTrackDefinition)

MIRROWEN_FIELDS(CommunityGoalTrackDefinition,
                FIELD(1, m_goals).of(AbstractLiveOpGoalDefinitionInheritance),
                FIELD(3, m_trackers).of(AbstractTrackerDefinitionInheritance))

MIRROWEN_UNION(AbstractCommunityGoalTrackDefinitionInheritance,
               {&AbstractCommunityGoalTrackDefinition::Record, 0},
               {&CommunityGoalTrackDefinition::Record, 1})

MIRROWEN_FIELDS(GoodCauseCommunityGoalDefinition, FIELD(1, m_funFact))

MIRROWEN_FIELDS(CommunityGoalTrackLiveOpFeatureDefinition,
                FIELD(2, m_communityGoalMilestoneAchievedPopup),
                FIELD(4, m_communityGoalFunFactPopup),
                FIELD(6, m_communityGoalMissionStatementPopup),
                FIELD(8, m_communityGoalActionToolkitRewardPopup),
                FIELD(1, m_communityGoalTrack),
                FIELD(7, m_waitsForEndOfScheduleToComplete),
                FIELD(3, m_simulationEaseCurve),
                FIELD(5, m_donationUrl))

}  // namespace mirrowen
