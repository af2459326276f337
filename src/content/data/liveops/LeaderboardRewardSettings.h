#pragma once

#include "content/framework/SkinReferences.h"
#include "content/framework/VeskAssetReferenceWrapper.h"

namespace mirrowen {

class RewardDefinition;
class RewardItem;

// What the ranks from this one on earn, down to where the next setting begins.
class LeaderboardRewardSetting : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_containerIcon;
  SkinAssetReference m_skinnedContainerIcon;
  int32_t m_highestRankToGetThisReward = 0;  // the leader's is 1
  Ref<RewardDefinition> m_rewards;
  MIRROWEN_RECORD(LeaderboardRewardSetting, VeskItem)
};

// At the end of the story, coins can be given away for another reward.
class CoinDonationSettings : public VeskItem {
 public:
  std::vector<Ref<RewardItem>> m_convertedReward;
  std::vector<int32_t> m_costLevel;  // of the first donation, the second, and so on; the last stays
  MIRROWEN_RECORD(CoinDonationSettings, VeskItem)
};

}  // namespace mirrowen
