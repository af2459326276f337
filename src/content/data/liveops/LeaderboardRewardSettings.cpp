#include "content/data/liveops/LeaderboardRewardSettings.h"

#include "content/framework/Fields.h"
#include "content/data/story/RewardDefinitions.h"

namespace mirrowen {

MIRROWEN_FIELDS(LeaderboardRewardSetting,
                FIELD(0, m_highestRankToGetThisReward),
                FIELD(1, m_rewards),
                FIELD(2, m_containerIcon),
                FIELD(3, m_skinnedContainerIcon))

MIRROWEN_FIELDS(CoinDonationSettings,
                FIELD(0, m_convertedReward).of(RewardItemInheritance),
                FIELD(2, m_costLevel))

}  // namespace mirrowen
