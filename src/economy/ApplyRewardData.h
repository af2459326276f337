#pragma once

#include "content/data/rewards/RewardItem.h"
#include "economy/RewardContext.h"

namespace mirrowen {

class RewardDefinition;

// A grant: what the player gets, and where it comes from.
class ApplyRewardData {
 public:
  // Card packs are granted one by one: a reward of three packs becomes three rewards.
  explicit ApplyRewardData(const Rewards& rewardItems,
                           RewardContext context = {},
                           RewardReason reason = {},
                           std::string rewardId = {},
                           std::string rewardInstanceId = {},
                           RewardSource rewardSource = RewardSource::AllRewards);
  // All that is in a bundle.
  explicit ApplyRewardData(const RewardDefinition& reward,
                           RewardContext context = {},
                           RewardReason reason = {},
                           std::string rewardId = {},
                           std::string rewardInstanceId = {},
                           RewardSource rewardSource = RewardSource::AllRewards);

  Rewards rewardItems;
  RewardContext context;
  RewardReason reason;
  std::string rewardId, rewardInstanceId;  // for analytics
  RewardSource rewardSource;
};

}  // namespace mirrowen
