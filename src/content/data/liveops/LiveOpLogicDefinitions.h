/*
 * Holds the settings of an event as one object whose class tells the kind of event. Callers work
 * through the abstract base, which answers two questions: which record describes a scheduled run,
 * and whether the length follows from the content. The subclasses add their data as public fields
 * with starting values, and share state only through inheritance, as the goal event with a shop
 * does with the plain goal event.
 */
#pragma once

#include "content/data/liveops/SmallLiveOpFeatures.h"
#include "content/data/settings/RewardModifiers.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "engine/Time.h"

namespace mirrowen {

// Declarations are enough here because these classes appear only inside Ref or VeskItemReference.
// A member held by value would need the full header.
class AbstractLiveOpGoalDefinition;
class AbstractLiveOpTargetDefinition;
class CoinDonationSettings;
class CustomItemShopDefinition;
class IdentifiedVariableModifiersList;
class LeaderboardRewardSetting;
class LiveOpCharacterTextOptions;
class LocalLeaderboardDefinition;
class QuestSet;
class RewardTierGoalDefinition;
class SeasonPassGoalPopupDefinition;
class SectionShopDefinition;

// How events described their logic before they had a list of features: one record for each kind of event.
// Nothing holds such a record any more; they are kept because they belong to the content format.
class AbstractLiveOpLogicDefinition : public VeskItem {
 public:
  // The class of a run of such an event in a delivered schedule.
  virtual const RecordType& GetOccurrenceType() const = 0;
  // Ask this before GetFixedDuration: the base returns a default TimeSpan there, which is no real
  // length. A subclass that overrides one of the two has to override both.
  virtual bool HasFixedDuration() const { return false; }
  virtual TimeSpan GetFixedDuration() const { return {}; }
  MIRROWEN_RECORD(AbstractLiveOpLogicDefinition, VeskItem)
};

class RewardBehaviourConfig : public VeskItem {
 public:
  RewardBehaviour m_rewardBehaviour = RewardBehaviour::EachGoal;
  CollectionBehaviour m_collectionBehaviour = CollectionBehaviour::OnGoalComplete;
  MIRROWEN_RECORD(RewardBehaviourConfig, VeskItem)
};

class GoalBasedLiveOpLogicDefinition : public AbstractLiveOpLogicDefinition {
 public:
  Ref<RewardBehaviourConfig> m_rewardBehaviourConfig;
  // A list in spite of the singular name; its elements can be of different target classes.
  std::vector<Ref<AbstractLiveOpTargetDefinition>> m_defaultGoalTarget;
  std::vector<Ref<AbstractLiveOpGoalDefinition>> m_goals;
  RewardSource m_rewardSource = RewardSource::AllRewards;
  bool m_collectMissedRewardsAfterEventComplete = false;
  Ref<LiveOpCharacterTextOptions> m_characterTextConfig;

  const RecordType& GetOccurrenceType() const override;
  MIRROWEN_RECORD(GoalBasedLiveOpLogicDefinition, AbstractLiveOpLogicDefinition)
};

// Adds a second group of goals for the shop, with its own targets and reward source, beside the
// inherited ones. Code that handles only the base class sees the first group and misses the
// second.
class GoalWithShopLiveOpLogicDefinition : public GoalBasedLiveOpLogicDefinition {
 public:
  // A CustomItemShopDefinition, whereas the field of the same name in ShopLiveOpLogicDefinition
  // refers to a SectionShopDefinition.
  VeskItemReference<CustomItemShopDefinition> m_shopDefinition;
  std::vector<Ref<AbstractLiveOpTargetDefinition>> m_storeGoalTarget;
  std::vector<Ref<AbstractLiveOpGoalDefinition>> m_storeGoals;
  RewardSource m_storeRewardSource = RewardSource::AllRewards;
  MIRROWEN_RECORD(GoalWithShopLiveOpLogicDefinition, GoalBasedLiveOpLogicDefinition)
};

// Derives straight from the abstract base, so it has neither goals nor a reward behaviour, and it
// keeps the base answer that its duration is not fixed.
class LeaderboardOfflineLiveOpLogicDefinition : public AbstractLiveOpLogicDefinition {
 public:
  VeskItemReference<LocalLeaderboardDefinition> m_leaderboardDefinition;
  Ref<VeskAssetReferenceWrapper> m_offlinePopup;
  Ref<VeskAssetReferenceWrapper> m_profilePopup;
  Ref<VeskAssetReferenceWrapper> m_avatarPopup;
  std::vector<Ref<LeaderboardRewardSetting>> m_rewardSettings;
  Ref<CoinDonationSettings> m_coinDonationSettings;

  const RecordType& GetOccurrenceType() const override;
  MIRROWEN_RECORD(LeaderboardOfflineLiveOpLogicDefinition, AbstractLiveOpLogicDefinition)
};

// Lasts one day for each set of daily quests.
class SeasonPassLiveOpLogicDefinition : public AbstractLiveOpLogicDefinition {
 public:
  int32_t m_seasonalQuestSlots = 0;
  int32_t m_seasonalPremiumQuestSlots = 0;
  std::vector<Ref<QuestSet>> m_seasonQuestSets;
  int32_t m_dailyQuestSlots = 0;
  int32_t m_dailyPremiumQuestSlots = 0;
  std::vector<Ref<QuestSet>> m_dailyQuestSets;
  // Kept apart from m_rewardTiers although it is of the same class; a loop over that list does not
  // look at this field.
  Ref<RewardTierGoalDefinition> m_firstReward;
  std::vector<Ref<RewardTierGoalDefinition>> m_rewardTiers;
  bool m_tiersAreRepeating = false;
  std::vector<Ref<RewardTierGoalDefinition>> m_bonusBankRewardTiers;
  std::vector<Ref<SeasonPassGoalPopupDefinition>> m_popupDefinitions;
  std::vector<Ref<IdentifiedVariableModifiersList>> m_seasonPassModifiers;

  const RecordType& GetOccurrenceType() const override;
  // True even with no daily quest sets; the duration is then zero days.
  bool HasFixedDuration() const override { return true; }
  // Counts list entries: 28 sets give 28 days, and adding one set makes the event a day longer.
  // The seasonal sets have no influence.
  TimeSpan GetFixedDuration() const override { return TimeSpan::fromDays(double(m_dailyQuestSets.size())); }
  MIRROWEN_RECORD(SeasonPassLiveOpLogicDefinition, AbstractLiveOpLogicDefinition)
};

class ShopLiveOpLogicDefinition : public AbstractLiveOpLogicDefinition {
 public:
  VeskItemReference<SectionShopDefinition> m_shopDefinition;

  const RecordType& GetOccurrenceType() const override;
  MIRROWEN_RECORD(ShopLiveOpLogicDefinition, AbstractLiveOpLogicDefinition)
};

// The extern matters: a const object at namespace scope is otherwise private to its source file.
extern const IVeskUnion AbstractLiveOpLogicDefinitionInheritance;

}  // namespace mirrowen
