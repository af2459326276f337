/*
 * Lists the fields of the reward features; the tiers are read through the goal union, so one list
 * can mix several kinds of goal.
 */
#include "content/data/liveops/RewardTierDefinitions.h"

#include "content/framework/Fields.h"
#include "content/data/liveops/LiveOpGoalDefinitions.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractRewardTiersLiveOpFeatureDefinition,
                FIELD(1, m_rewards).of(AbstractLiveOpGoalDefinitionInheritance))

MIRROWEN_FIELDS(RewardTiersLiveOpFeatureDefinition,
                FIELD(1, m_firstReward))

MIRROWEN_FIELDS(BonusBankRewardTiersLiveOpFeatureDefinition,
                FIELD(1, m_tiersAreRepeating))

MIRROWEN_FIELDS(IncrementCurrencyLiveOpFeatureDefinition,
                FIELD(1, m_rewardCurrency))

}  // namespace mirrowen
