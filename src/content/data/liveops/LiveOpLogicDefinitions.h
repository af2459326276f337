#pragma once

#include "content/data/settings/RewardModifiers.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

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

class RewardBehaviourConfig;

// DRAFT
class AbstractLiveOpLogicDefinition : public VeskItem {
  MIRROWEN_RECORD(AbstractLiveOpLogicDefinition, VeskItem)
};

class GoalBasedLiveOpLogicDefinition : public AbstractLiveOpLogicDefinition {
 public:
  std::vector<Ref<AbstractLiveOpGoalDefinition>> m_goals;
  std::vector<Ref<AbstractLiveOpTargetDefinition>> m_defaultGoalTarget;
  RewardSource m_rewardSource = {};
  bool m_collectMissedRewardsAfterEventComplete = false;
  Ref<LiveOpCharacterTextOptions> m_characterTextConfig;
  Ref<RewardBehaviourConfig> m_rewardBehaviourConfig;
  MIRROWEN_RECORD(GoalBasedLiveOpLogicDefinition, AbstractLiveOpLogicDefinition)
};

class GoalWithShopLiveOpLogicDefinition : public GoalBasedLiveOpLogicDefinition {
 public:
  std::vector<Ref<AbstractLiveOpTargetDefinition>> m_storeGoalTarget;
  std::vector<Ref<AbstractLiveOpGoalDefinition>> m_storeGoals;
  RewardSource m_storeRewardSource = {};
  VeskItemReference<CustomItemShopDefinition> m_shopDefinition;
  MIRROWEN_RECORD(GoalWithShopLiveOpLogicDefinition, GoalBasedLiveOpLogicDefinition)
};

class LeaderboardOfflineLiveOpLogicDefinition : public AbstractLiveOpLogicDefinition {
 public:
  Ref<VeskAssetReferenceWrapper> m_offlinePopup;
  std::vector<Ref<LeaderboardRewardSetting>> m_rewardSettings;
  VeskItemReference<LocalLeaderboardDefinition> m_leaderboardDefinition;
  Ref<VeskAssetReferenceWrapper> m_profilePopup;
  Ref<VeskAssetReferenceWrapper> m_avatarPopup;
  Ref<CoinDonationSettings> m_coinDonationSettings;
  MIRROWEN_RECORD(LeaderboardOfflineLiveOpLogicDefinition, AbstractLiveOpLogicDefinition)
};

class SeasonPassLiveOpLogicDefinition : public AbstractLiveOpLogicDefinition {
 public:
  int32_t m_seasonalQuestSlots = 0;
  std::vector<Ref<QuestSet>> m_seasonQuestSets;
  int32_t m_dailyQuestSlots = 0;
  std::vector<Ref<QuestSet>> m_dailyQuestSets;
  std::vector<Ref<RewardTierGoalDefinition>> m_rewardTiers;
  std::vector<Ref<IdentifiedVariableModifiersList>> m_seasonPassModifiers;
  Ref<RewardTierGoalDefinition> m_firstReward;
  std::vector<Ref<SeasonPassGoalPopupDefinition>> m_popupDefinitions;
  std::vector<Ref<RewardTierGoalDefinition>> m_bonusBankRewardTiers;
  bool m_tiersAreRepeating = false;
  int32_t m_dailyPremiumQuestSlots = 0;
  int32_t m_seasonalPremiumQuestSlots = 0;
  MIRROWEN_RECORD(SeasonPassLiveOpLogicDefinition, AbstractLiveOpLogicDefinition)
};

class ShopLiveOpLogicDefinition : public AbstractLiveOpLogicDefinition {
 public:
  VeskItemReference<SectionShopDefinition> m_shopDefinition;
  MIRROWEN_RECORD(ShopLiveOpLogicDefinition, AbstractLiveOpLogicDefinition)
};

class RewardBehaviourConfig : public VeskItem {
 public:
  int32_t m_rewardBehaviour = 0;
  int32_t m_collectionBehaviour = 0;
  MIRROWEN_RECORD(RewardBehaviourConfig, VeskItem)
};

extern const IVeskUnion AbstractLiveOpLogicDefinitionInheritance;

}  // namespace mirrowen
