/*
 * Declares the features that hand out rewards in tiers, and one that names a currency. The tiered
 * ones share a list of goals from their abstract base, and each adds one setting of its own.
 */
#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/data/liveops/GoalListDefinitions.h"
#include "content/data/liveops/LiveOpFeatureDefinitions.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractLiveOpGoalDefinition;
class RewardTierGoalDefinition;


class AbstractRewardTiersLiveOpFeatureDefinition : public GoalListLiveOpFeatureDefinition {
 public:
  std::vector<Ref<AbstractLiveOpGoalDefinition>> m_rewards;
  MIRROWEN_RECORD(AbstractRewardTiersLiveOpFeatureDefinition, GoalListLiveOpFeatureDefinition)
};

class RewardTiersLiveOpFeatureDefinition : public AbstractRewardTiersLiveOpFeatureDefinition {
 public:
  // Kept outside m_rewards, so code that walks that list does not meet it.
  Ref<RewardTierGoalDefinition> m_firstReward;
  MIRROWEN_RECORD(RewardTiersLiveOpFeatureDefinition, AbstractRewardTiersLiveOpFeatureDefinition)
};

class BonusBankRewardTiersLiveOpFeatureDefinition : public AbstractRewardTiersLiveOpFeatureDefinition {
 public:
  bool m_tiersAreRepeating = false;
  MIRROWEN_RECORD(BonusBankRewardTiersLiveOpFeatureDefinition, AbstractRewardTiersLiveOpFeatureDefinition)
};

// Derives from the plain feature base and so has no list of tiers.
class IncrementCurrencyLiveOpFeatureDefinition : public AbstractLiveOpFeatureDefinition {
 public:
  // The braces set it to the enum's zero value instead of leaving it uninitialized.
  CurrencyId m_rewardCurrency = {};
  MIRROWEN_RECORD(IncrementCurrencyLiveOpFeatureDefinition, AbstractLiveOpFeatureDefinition)
};

}  // namespace mirrowen
