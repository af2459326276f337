/*
 * Numbers the fields of the settings for ranked rewards and for coin donations.
 */
#include "content/data/liveops/LeaderboardRewardSettings.h"

#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The icons are listed first but numbered last: 0 is the rank, 1 the rewards.
MIRROWEN_FIELDS(LeaderboardRewardSetting,
                FIELD(2, m_containerIcon),
                FIELD(3, m_skinnedContainerIcon),
                FIELD(0, m_highestRankToGetThisReward),
                FIELD(1, m_rewards))

MIRROWEN_FIELDS(CoinDonationSettings,
                FIELD(0, m_convertedReward).of(RewardItemInheritance),
                FIELD(2, m_costLevel))

}  // namespace mirrowen
