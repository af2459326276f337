#include "content/data/liveops/TrackerFeatureDefinitions.h"

#include "content/framework/Fields.h"
#include "content/data/quests/AbstractTrackerDefinition.h"
#include "content/data/story/RewardDefinitions.h"

namespace mirrowen {

MIRROWEN_FIELDS(TrackerLiveOpFeatureDefinition,
                FIELD(1, m_trackers).of(AbstractTrackerDefinitionInheritance),
                FIELD(3, m_trackFinalGoalIndefinitely))

MIRROWEN_FIELDS(SurveyLiveOpFeatureDefinition,
                FIELD(1, m_surveyURL),
                FIELD(2, m_surveyPopup),
                FIELD(3, m_rewards),
                FIELD(4, m_trackingName))

}  // namespace mirrowen
