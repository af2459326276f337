#include "content/data/liveops/CommunityGoalContent.h"

#include "content/framework/Fields.h"
#include "content/data/liveops/LiveOpGoalDefinitions.h"
#include "content/data/quests/AbstractTrackerDefinition.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractCommunityGoalTrackDefinition)

MIRROWEN_FIELDS(CommunityGoalTrackDefinition,
                FIELD(1, m_goals).of(AbstractLiveOpGoalDefinitionInheritance),
                FIELD(3, m_trackers).of(AbstractTrackerDefinitionInheritance))

MIRROWEN_FIELDS(CommunityGoalTrackLiveOpFeatureDefinition,
                FIELD(1, m_communityGoalTrack),
                FIELD(2, m_communityGoalMilestoneAchievedPopup),
                FIELD(3, m_simulationEaseCurve),
                FIELD(4, m_communityGoalFunFactPopup),
                FIELD(5, m_donationUrl),
                FIELD(6, m_communityGoalMissionStatementPopup),
                FIELD(7, m_waitsForEndOfScheduleToComplete),
                FIELD(8, m_communityGoalActionToolkitRewardPopup))

MIRROWEN_FIELDS(GoodCauseCommunityGoalDefinition,
                FIELD(1, m_funFact))

MIRROWEN_UNION(AbstractCommunityGoalTrackDefinitionInheritance)  // DRAFT

}  // namespace mirrowen
