/*
 * Describes the fields of the three base classes for event features and lists the feature classes
 * under fixed numbers. An event's m_featureComponents names this union, so one list can hold
 * features of quite different classes. The classes themselves are spread over several headers,
 * which are included here because the union refers to the Record of each. A feature that an event
 * should be able to carry in its list therefore needs an entry here besides its class, with a
 * number that no other entry has.
 */
#include "content/data/liveops/LiveOpFeatureDefinitions.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/liveops/CommunityGoalContent.h"
#include "content/data/liveops/GoalListDefinitions.h"
#include "content/data/liveops/LeaderboardFeatureDefinitions.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/liveops/MilestonePoolDefinitions.h"
#include "content/data/liveops/QuestFeatureDefinitions.h"
#include "content/data/liveops/SeasonPassDefinitions.h"
#include "content/data/liveops/SmallLiveOpFeatures.h"
#include "content/data/liveops/TrackerFeatureDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// This class has no fields of its own, yet its Record is used as entry 0 of the union. The two
// classes below build on each other and both use field number 1, for m_featureId and for
// m_conditions: numbers only have to differ within one class. The union leaves gaps between
// families, so a new kind of quest can take 103 next to 100 to 102 without moving another entry.
MIRROWEN_FIELDS(AbstractLiveOpFeatureDefinition)

MIRROWEN_FIELDS(AbstractIdentifiedLiveOpFeatureDefinition, FIELD(1, m_featureId))

MIRROWEN_FIELDS(AbstractConditionalIdentifiedLiveOpFeatureDefinition,
                FIELD(1, m_conditions).of(DataConditionInheritance))

// The ids are grouped by family.
MIRROWEN_UNION(AbstractLiveOpFeatureDefinitionInheritance,
               {&AbstractLiveOpFeatureDefinition::Record, 0},
               {&AbstractIdentifiedLiveOpFeatureDefinition::Record, 1},
               {&AbstractConditionalIdentifiedLiveOpFeatureDefinition::Record, 2},
               {&LiveOpMaterialOverrideFeatureDefinition::Record, 10},
               {&ContentGateFeatureDefinition::Record, 11},
               {&AbstractLeaderboardLiveOpFeatureDefinition::Record, 20},
               {&LocalLeaderboardLiveOpFeatureDefinition::Record, 21},
               {&CoinDonationLiveOpFeatureDefinition::Record, 30},
               {&CollectRewardItemsFromBoardFeatureDefintion::Record, 31},
               {&TrackerLiveOpFeatureDefinition::Record, 40},
               {&FeedbackCellLiveOpFeatureDefiniiton::Record, 41},
               {&IncrementCurrencyLiveOpFeatureDefinition::Record, 42},
               {&GoalListLiveOpFeatureDefinition::Record, 50},
               {&CollectionGoalListLiveOpFeatureDefinition::Record, 51},
               {&AbstractRewardTiersLiveOpFeatureDefinition::Record, 52},
               {&RewardTiersLiveOpFeatureDefinition::Record, 53},
               {&BonusBankRewardTiersLiveOpFeatureDefinition::Record, 54},
               {&ShopGoalListLiveOpFeatureDefinition::Record, 55},
               {&RankedRewardsLiveOpFeatureDefinition::Record, 60},
               {&MilestonePoolLiveOpFeatureDefinition::Record, 61},
               {&MetaRewardForWinnerLiveOpFeatureDefinition::Record, 62},
               {&RewardBehaviourLiveOpFeatureDefinition::Record, 70},
               {&CommunityGoalTrackLiveOpFeatureDefinition::Record, 90},
               {&AbstractQuestsLiveOpFeatureDefinition::Record, 100},
               {&DailyQuestsLiveOpFeatureDefinition::Record, 101},
               {&SeasonalQuestsLiveOpFeatureDefinition::Record, 102},
               {&SeasonPassLiveOpFeatureDefinition::Record, 110},
               {&GiftOpLiveOpFeatureDefinition::Record, 120},
               {&DefaultLiveOpResultFeatureDefinition::Record, 121},
               {&SurveyLiveOpFeatureDefinition::Record, 122},
               {&ActionToolkitLiveOpFeatureDefinition::Record, 123},
               {&LiveOpMonetisationFeatureDefinition::Record, 200})

}  // namespace mirrowen
