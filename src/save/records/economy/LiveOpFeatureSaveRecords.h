/*
 * Declares what each kind of event feature stores, as a tree of classes under one base so that an
 * event can keep them in a single list. The second level adds an id, and features that need one
 * derive from there; the others derive straight from the base. Goals, quests and toolkit items are
 * records of their own, held by Ref. A new feature type needs its field table and a tag in the
 * union, both in the .cpp, besides the class here.
 */
#pragma once

#include "content/framework/CmsId.h"
#include "content/framework/VeskItem.h"

namespace mirrowen {

class BonusBankRewardTierGoalRecordDto;
class DailyQuestDto;
class LiveOpGoalRecordDto;
class MilestoneGoalRecordDto;
class QuestDto;
class RewardTierGoalRecordDto;

// What a feature of a running event remembers. A feature that an event can have twice is told apart by its
// id.
class AbstractLiveOpFeatureDto : public VeskItem {
  MIRROWEN_RECORD(AbstractLiveOpFeatureDto, VeskItem)

 protected:
  // Protected, so code outside these classes can't create a bare feature, only one of the derived
  // types.
  AbstractLiveOpFeatureDto() = default;
};

class AbstractIdentifiedLiveOpFeatureDto : public AbstractLiveOpFeatureDto {
 public:
  CmsId m_featureId;
  MIRROWEN_RECORD(AbstractIdentifiedLiveOpFeatureDto, AbstractLiveOpFeatureDto)

 protected:
  AbstractIdentifiedLiveOpFeatureDto() = default;
};

class AbstractLeaderboardLiveOpFeatureDto : public AbstractIdentifiedLiveOpFeatureDto {
 public:
  std::string m_leaderboardId;
  bool m_hasReceivedReward = false;
  MIRROWEN_RECORD(AbstractLeaderboardLiveOpFeatureDto, AbstractIdentifiedLiveOpFeatureDto)
};

// Adds no data, so only its tag in the union sets it apart from its base in a save.
class LocalLeaderboardLiveOpFeatureDto : public AbstractLeaderboardLiveOpFeatureDto {
  MIRROWEN_RECORD(LocalLeaderboardLiveOpFeatureDto, AbstractLeaderboardLiveOpFeatureDto)
};

class CollectionGoalListLiveOpFeatureDto : public AbstractIdentifiedLiveOpFeatureDto {
 public:
  std::vector<Ref<LiveOpGoalRecordDto>> m_goalRecords;
  MIRROWEN_RECORD(CollectionGoalListLiveOpFeatureDto, AbstractIdentifiedLiveOpFeatureDto)
};

// The goal records come from the base class; only the count of steps is added.
class CommunityGoalTrackLiveOpFeatureDto : public CollectionGoalListLiveOpFeatureDto {
 public:
  // Of what is shown for the last milestone, the steps that the player hasn't seen yet.
  int32_t m_unseenSteps = 0;
  MIRROWEN_RECORD(CommunityGoalTrackLiveOpFeatureDto, CollectionGoalListLiveOpFeatureDto)
};

// Has a list with the same name as CollectionGoalListLiveOpFeatureDto but isn't derived from it,
// so code written for that class doesn't take this one.
class ShopGoalListLiveOpFeatureDto : public AbstractIdentifiedLiveOpFeatureDto {
 public:
  std::vector<Ref<LiveOpGoalRecordDto>> m_goalRecords;
  std::vector<std::string> m_ownedUpgradesIds;
  MIRROWEN_RECORD(ShopGoalListLiveOpFeatureDto, AbstractIdentifiedLiveOpFeatureDto)
};

// Without an m_featureId, so two of these in one event couldn't be told apart by id. The same goes
// for the survey and the toolkit below.
class CoinDonationLiveOpFeatureDto : public AbstractLiveOpFeatureDto {
 public:
  int32_t m_timesUsedCoinDonation = 0;
  MIRROWEN_RECORD(CoinDonationLiveOpFeatureDto, AbstractLiveOpFeatureDto)
};

class MilestonePoolLiveOpFeatureDto : public AbstractIdentifiedLiveOpFeatureDto {
 public:
  std::vector<Ref<MilestoneGoalRecordDto>> m_completedMilestoneRecords;
  // Kept apart from the completed ones, and stored without a union, as its type is fixed.
  Ref<MilestoneGoalRecordDto> m_currentMilestoneRecord;
  MIRROWEN_RECORD(MilestonePoolLiveOpFeatureDto, AbstractIdentifiedLiveOpFeatureDto)
};

// Has no list of tiers, because the derived classes hold different types of goal record.
class AbstractRewardTiersLiveOpFeatureDto : public AbstractIdentifiedLiveOpFeatureDto {
  MIRROWEN_RECORD(AbstractRewardTiersLiveOpFeatureDto, AbstractIdentifiedLiveOpFeatureDto)

 protected:
  AbstractRewardTiersLiveOpFeatureDto() = default;
};

class RewardTiersLiveOpFeatureDto : public AbstractRewardTiersLiveOpFeatureDto {
 public:
  std::vector<Ref<RewardTierGoalRecordDto>> m_goalsRecords;
  MIRROWEN_RECORD(RewardTiersLiveOpFeatureDto, AbstractRewardTiersLiveOpFeatureDto)
};

class BonusBankRewardTiersLiveOpFeatureDto : public AbstractRewardTiersLiveOpFeatureDto {
 public:
  // Its records derive from RewardTierGoalRecordDto, but a vector of Refs to them is still a type
  // of its own, so the list can't move up into a common base as it is.
  std::vector<Ref<BonusBankRewardTierGoalRecordDto>> m_goalsRecords;
  MIRROWEN_RECORD(BonusBankRewardTiersLiveOpFeatureDto, AbstractRewardTiersLiveOpFeatureDto)
};

// Here too the lists are left to the derived classes: daily quests are DailyQuestDto, seasonal
// ones QuestDto.
class AbstractQuestsLiveOpFeatureDto : public AbstractIdentifiedLiveOpFeatureDto {
  MIRROWEN_RECORD(AbstractQuestsLiveOpFeatureDto, AbstractIdentifiedLiveOpFeatureDto)

 protected:
  AbstractQuestsLiveOpFeatureDto() = default;
};

class DailyQuestsLiveOpFeatureDto : public AbstractQuestsLiveOpFeatureDto {
 public:
  std::vector<Ref<DailyQuestDto>> m_activeQuests;
  std::vector<Ref<DailyQuestDto>> m_finishedQuests;
  MIRROWEN_RECORD(DailyQuestsLiveOpFeatureDto, AbstractQuestsLiveOpFeatureDto)
};

class SeasonalQuestsLiveOpFeatureDto : public AbstractQuestsLiveOpFeatureDto {
 public:
  std::vector<Ref<QuestDto>> m_activeQuests;
  std::vector<Ref<QuestDto>> m_finishedQuests;
  MIRROWEN_RECORD(SeasonalQuestsLiveOpFeatureDto, AbstractQuestsLiveOpFeatureDto)
};

class SeasonPassLiveOpFeatureDto : public AbstractIdentifiedLiveOpFeatureDto {
 public:
  // The three flags are independent; the record doesn't make the upgraded pass imply the premium
  // one.
  bool m_hasPurchasedPremiumPass = false;
  bool m_hasPurchasedUpgradedPass = false;
  bool m_hasPurchasedExtraStorage = false;
  MIRROWEN_RECORD(SeasonPassLiveOpFeatureDto, AbstractIdentifiedLiveOpFeatureDto)
};

class SurveyLiveOpFeatureDto : public AbstractLiveOpFeatureDto {
 public:
  bool m_hasCompletedSurvey = false;
  bool m_rewardClaimed = false;
  MIRROWEN_RECORD(SurveyLiveOpFeatureDto, AbstractLiveOpFeatureDto)
};

class ActionToolKitItemDto : public VeskItem {
 public:
  // No flag follows from another here, so code that sets one must set the others itself where they
  // belong together.
  bool m_hasBeenCollected = false;
  bool m_hasBeenAcknowledged = false;
  bool m_hasBeenRead = false;
  MIRROWEN_RECORD(ActionToolKitItemDto, VeskItem)
};

class ActionToolkitLiveOpFeatureDto : public AbstractLiveOpFeatureDto {
 public:
  std::vector<Ref<ActionToolKitItemDto>> m_actionToolKitItems;
  MIRROWEN_RECORD(ActionToolkitLiveOpFeatureDto, AbstractLiveOpFeatureDto)
};

// Needed wherever a Ref to the base class is saved or loaded, since the static type doesn't tell
// which feature it holds.
extern const IVeskUnion AbstractLiveOpFeatureDtoInheritance;

}  // namespace mirrowen
