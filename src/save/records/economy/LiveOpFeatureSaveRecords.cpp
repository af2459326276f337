/*
 * Numbers the saved members of the event features and gives each feature type a tag. An event
 * holds its features in one list of base class Refs, so the tag is what tells a loader which type
 * to create before the members of that type can be filled in. Lists of goal records name a union
 * of their own for the same reason. Both tags and numbers are part of the save format, so new ones
 * can be added, but one in use can't be given to something else.
 */
#include "save/records/economy/LiveOpFeatureSaveRecords.h"

#include "content/framework/Fields.h"
#include "save/records/economy/LiveOpGoalRecords.h"
#include "save/records/player/QuestSaveRecords.h"

namespace mirrowen {

// Numbers count separately for each class in a chain of bases. A
// CommunityGoalTrackLiveOpFeatureDto thus has three members numbered 1: m_featureId, m_goalRecords
// and m_unseenSteps, each from another class. Classes derived from another feature leave 0 unused,
// while ActionToolKitItemDto, which is no feature, starts at 0. After a list with .of() one number
// is skipped, so m_ownedUpgradesIds has 3 and not 2. In the union, related types share a group of
// ten, such as 50 to 52 for the reward tiers, which leaves room for more.
MIRROWEN_FIELDS(AbstractLiveOpFeatureDto)

MIRROWEN_FIELDS(AbstractIdentifiedLiveOpFeatureDto, FIELD(1, m_featureId))

MIRROWEN_FIELDS(AbstractLeaderboardLiveOpFeatureDto, FIELD(1, m_leaderboardId), FIELD(2, m_hasReceivedReward))

MIRROWEN_FIELDS(LocalLeaderboardLiveOpFeatureDto)

MIRROWEN_FIELDS(CollectionGoalListLiveOpFeatureDto,
                FIELD(1, m_goalRecords).of(LiveOpGoalRecordDtoInheritance))

MIRROWEN_FIELDS(CommunityGoalTrackLiveOpFeatureDto, FIELD(1, m_unseenSteps))

MIRROWEN_FIELDS(ShopGoalListLiveOpFeatureDto,
                FIELD(1, m_goalRecords).of(LiveOpGoalRecordDtoInheritance),
                FIELD(3, m_ownedUpgradesIds))

MIRROWEN_FIELDS(CoinDonationLiveOpFeatureDto, FIELD(1, m_timesUsedCoinDonation))

MIRROWEN_FIELDS(MilestonePoolLiveOpFeatureDto,
                FIELD(1, m_completedMilestoneRecords).of(LiveOpGoalRecordDtoInheritance),
                FIELD(3, m_currentMilestoneRecord))

MIRROWEN_FIELDS(AbstractRewardTiersLiveOpFeatureDto)

MIRROWEN_FIELDS(RewardTiersLiveOpFeatureDto, FIELD(1, m_goalsRecords).of(LiveOpGoalRecordDtoInheritance))

MIRROWEN_FIELDS(BonusBankRewardTiersLiveOpFeatureDto,
                FIELD(1, m_goalsRecords).of(LiveOpGoalRecordDtoInheritance))

MIRROWEN_FIELDS(AbstractQuestsLiveOpFeatureDto)

MIRROWEN_FIELDS(DailyQuestsLiveOpFeatureDto, FIELD(1, m_activeQuests), FIELD(2, m_finishedQuests))

MIRROWEN_FIELDS(SeasonalQuestsLiveOpFeatureDto, FIELD(1, m_activeQuests), FIELD(2, m_finishedQuests))

MIRROWEN_FIELDS(SeasonPassLiveOpFeatureDto,
                FIELD(1, m_hasPurchasedPremiumPass),
                FIELD(2, m_hasPurchasedUpgradedPass),
                FIELD(3, m_hasPurchasedExtraStorage))

MIRROWEN_FIELDS(SurveyLiveOpFeatureDto, FIELD(1, m_hasCompletedSurvey), FIELD(2, m_rewardClaimed))

MIRROWEN_FIELDS(ActionToolKitItemDto,
                FIELD(0, m_hasBeenCollected),
                FIELD(1, m_hasBeenAcknowledged),
                FIELD(2, m_hasBeenRead))

MIRROWEN_FIELDS(ActionToolkitLiveOpFeatureDto, FIELD(1, m_actionToolKitItems))

MIRROWEN_UNION(AbstractLiveOpFeatureDtoInheritance,
               {&AbstractLiveOpFeatureDto::Record, 0},
               {&AbstractIdentifiedLiveOpFeatureDto::Record, 1},
               {&AbstractLeaderboardLiveOpFeatureDto::Record, 10},
               {&LocalLeaderboardLiveOpFeatureDto::Record, 11},
               {&CollectionGoalListLiveOpFeatureDto::Record, 20},
               {&CommunityGoalTrackLiveOpFeatureDto::Record, 21},
               {&ShopGoalListLiveOpFeatureDto::Record, 22},
               {&CoinDonationLiveOpFeatureDto::Record, 30},
               {&MilestonePoolLiveOpFeatureDto::Record, 40},
               {&AbstractRewardTiersLiveOpFeatureDto::Record, 50},
               {&RewardTiersLiveOpFeatureDto::Record, 51},
               {&BonusBankRewardTiersLiveOpFeatureDto::Record, 52},
               {&AbstractQuestsLiveOpFeatureDto::Record, 60},
               {&DailyQuestsLiveOpFeatureDto::Record, 61},
               {&SeasonalQuestsLiveOpFeatureDto::Record, 62},
               {&SeasonPassLiveOpFeatureDto::Record, 70},
               {&SurveyLiveOpFeatureDto::Record, 71},
               {&ActionToolkitLiveOpFeatureDto::Record, 72})

}  // namespace mirrowen
