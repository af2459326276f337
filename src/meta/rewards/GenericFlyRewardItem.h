#pragma once

#include "meta/rewards/AbstractFlyRewardItem.h"

namespace mirrowen {

class CurrencyStat;
class RewardImageDisplay;

// Any other reward: flies in one piece, as its picture.
class GenericFlyRewardItem final : public AbstractFlyRewardItem {
 public:
  static const ComponentType Type;

  Weak<RewardImageDisplay> rewardImageDisplay;

 protected:
  void Setup() override;
  IFlyTarget* FindTarget() override;
  void OnInstanceComplete(AbstractTweener& tweener) override;
  void OnComplete() override;

 private:
  Weak<CurrencyStat> m_currencyStat;
};

}  // namespace mirrowen
