#pragma once

#include "content/framework/SkinReferences.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class RewardDefinition;
class RewardItem;


class LeaderboardRewardSetting : public VeskItem {
 public:
  int32_t m_highestRankToGetThisReward = 0;
  Ref<RewardDefinition> m_rewards;
  Ref<VeskAssetReferenceWrapper> m_containerIcon;
  SkinAssetReference m_skinnedContainerIcon;
  MIRROWEN_RECORD(LeaderboardRewardSetting, VeskItem)
};

class CoinDonationSettings : public VeskItem {
 public:
  std::vector<Ref<RewardItem>> m_convertedReward;
  std::vector<int32_t> m_costLevel;
  MIRROWEN_RECORD(CoinDonationSettings, VeskItem)
};

}  // namespace mirrowen
