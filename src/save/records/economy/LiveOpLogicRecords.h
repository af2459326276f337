/*
 * Declares the logic records of an event, one class for each kind, under a base that lets the
 * event hold whichever it has. Goal-based kinds share a list of goal records and take the current
 * goal from its length, so the order of the list and the number of its entries carry meaning. The
 * season pass instead keeps its quests in a separate record and its goals in a list of its own.
 */
#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {

class DailyQuestDto;
class GoalBasedLiveOpLogicDefinition;
class LiveOpGoalRecordDto;
class QuestDto;
class RewardTierGoalRecordDto;

// What saves remembered of an event before its features kept their own records.
class AbstractLiveOpLogicDto : public VeskItem {
  MIRROWEN_RECORD(AbstractLiveOpLogicDto, VeskItem)

 protected:
  AbstractLiveOpLogicDto() = default;
};

class GoalBasedLiveOpLogicDto : public AbstractLiveOpLogicDto {
 public:
  // That of the last record, whatever the content says.
  int32_t GetCurrentGoalIndex(const GoalBasedLiveOpLogicDefinition&) const {
    // Three records give 2. No record and a single one both give 0, so check that the list isn't
    // empty before using the result as an index into it. Without the test for empty the result
    // would be -1.
    return m_goalRecords.empty() ? 0 : int32_t(m_goalRecords.size()) - 1;
  }

  std::vector<Ref<LiveOpGoalRecordDto>> m_goalRecords;
  MIRROWEN_RECORD(GoalBasedLiveOpLogicDto, AbstractLiveOpLogicDto)
};

class LeaderboardBasedLiveOpLogicDto : public AbstractLiveOpLogicDto {
 public:
  std::string m_leaderboardId;
  bool m_hasReceivedReward = false;
  // Among the features this count has its own record, CoinDonationLiveOpFeatureDto, apart from the
  // leaderboard.
  int32_t m_timesUsedCoinDonation = 0;
  MIRROWEN_RECORD(LeaderboardBasedLiveOpLogicDto, AbstractLiveOpLogicDto)
};

class SeasonPassQuestDto : public VeskItem {
 public:
  std::vector<Ref<QuestDto>> m_activeSeasonalQuests;
  std::vector<Ref<QuestDto>> m_finishedSeasonalQuests;
  std::vector<Ref<DailyQuestDto>> m_activeDailyQuests;
  std::vector<Ref<DailyQuestDto>> m_finishedDailyQuests;
  MIRROWEN_RECORD(SeasonPassQuestDto, VeskItem)
};

class SeasonPassLiveOpLogicDto : public AbstractLiveOpLogicDto {
 public:
  Ref<SeasonPassQuestDto> m_seasonPassQuestDto;
  std::vector<Ref<RewardTierGoalRecordDto>> m_seasonPassGoalRecordDtos;
  bool m_hasPurchasedPremiumPass = false;
  bool m_hasPurchasedUpgradedPass = false;
  MIRROWEN_RECORD(SeasonPassLiveOpLogicDto, AbstractLiveOpLogicDto)
};

// GetCurrentGoalIndex looks at the inherited m_goalRecords alone; goals in m_storeGoalRecords
// don't move it.
class GoalWithShopLiveOpLogicDto : public GoalBasedLiveOpLogicDto {
 public:
  std::vector<Ref<LiveOpGoalRecordDto>> m_storeGoalRecords;
  MIRROWEN_RECORD(GoalWithShopLiveOpLogicDto, GoalBasedLiveOpLogicDto)
};

// Stores nothing of its own and, unlike the class above, has no goal records either.
class ShopLiveOpLogicDto : public AbstractLiveOpLogicDto {
  MIRROWEN_RECORD(ShopLiveOpLogicDto, AbstractLiveOpLogicDto)
};

class CommunityGoalLiveOpLogicDto : public GoalBasedLiveOpLogicDto {
  MIRROWEN_RECORD(CommunityGoalLiveOpLogicDto, GoalBasedLiveOpLogicDto)
};

extern const IVeskUnion AbstractLiveOpLogicDtoInheritance;

}  // namespace mirrowen
