#pragma once

#include "foundation/PooledInstance.h"

namespace mirrowen {

class RewardImageDisplay;
class RewardItem;

// A part of what a customer pays.
class MergerUIGoalsRewardItem final : public PooledInstance {
 public:
  static const ComponentType Type;

  Weak<Label> m_amountLabel;
  Weak<RewardImageDisplay> m_rewardImageDisplay;
  // Stands for something of the item shop, whatever it is.
  Weak<SceneObject> m_metaReward;
  // Styles of the amount, before and after the order is ready.
  std::string m_style = "pay", m_readyStyle = "payReady";

  void SetReward(const RewardItem& reward);
  void SetReady(bool ready);

 protected:
  void OnReturnToPool() override;
};

}  // namespace mirrowen
