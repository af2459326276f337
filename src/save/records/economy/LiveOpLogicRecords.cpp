/*
 * Numbers the saved members of the event logic records and gives each logic type a tag. An event
 * refers to its logic through the base class, so the tag decides which type is created on loading.
 * SeasonPassQuestDto has a table but no tag, because it is no logic, just a part of the season
 * pass record with a fixed type.
 */
#include "save/records/economy/LiveOpLogicRecords.h"

#include "content/framework/Fields.h"
#include "save/records/economy/LiveOpGoalRecords.h"
#include "save/records/player/QuestSaveRecords.h"

namespace mirrowen {

// The types without members still need their tables and tags: a CommunityGoalLiveOpLogicDto stores
// the same data as a GoalBasedLiveOpLogicDto, and only 6 instead of 1 tells them apart.
MIRROWEN_FIELDS(AbstractLiveOpLogicDto)

MIRROWEN_FIELDS(GoalBasedLiveOpLogicDto, FIELD(1, m_goalRecords).of(LiveOpGoalRecordDtoInheritance))

MIRROWEN_FIELDS(LeaderboardBasedLiveOpLogicDto,
                FIELD(1, m_leaderboardId),
                FIELD(2, m_hasReceivedReward),
                FIELD(3, m_timesUsedCoinDonation))

MIRROWEN_FIELDS(SeasonPassQuestDto,
                FIELD(0, m_activeSeasonalQuests),
                FIELD(1, m_finishedSeasonalQuests),
                FIELD(2, m_activeDailyQuests),
                FIELD(3, m_finishedDailyQuests))

MIRROWEN_FIELDS(SeasonPassLiveOpLogicDto,
                FIELD(1, m_seasonPassQuestDto),
                FIELD(2, m_seasonPassGoalRecordDtos).of(LiveOpGoalRecordDtoInheritance),
                FIELD(4, m_hasPurchasedPremiumPass),
                FIELD(5, m_hasPurchasedUpgradedPass))

MIRROWEN_FIELDS(GoalWithShopLiveOpLogicDto, FIELD(1, m_storeGoalRecords).of(LiveOpGoalRecordDtoInheritance))

MIRROWEN_FIELDS(ShopLiveOpLogicDto)

MIRROWEN_FIELDS(CommunityGoalLiveOpLogicDto)

MIRROWEN_UNION(AbstractLiveOpLogicDtoInheritance,
               {&AbstractLiveOpLogicDto::Record, 0},
               {&GoalBasedLiveOpLogicDto::Record, 1},
               {&LeaderboardBasedLiveOpLogicDto::Record, 2},
               {&SeasonPassLiveOpLogicDto::Record, 3},
               {&GoalWithShopLiveOpLogicDto::Record, 4},
               {&ShopLiveOpLogicDto::Record, 5},
               {&CommunityGoalLiveOpLogicDto::Record, 6})

}  // namespace mirrowen
