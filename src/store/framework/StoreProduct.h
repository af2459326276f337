#pragma once

#include "content/data/rewards/RewardItem.h"
#include "content/data/store/StoreCostDefinitions.h"
#include "store/framework/AbstractStoreProduct.h"

namespace mirrowen {

class StorePricePoint;

// A plain offer: a price, and what it buys.
class StoreProduct final : public AbstractStoreProduct {
 public:
  StoreProduct(StoreProductDefinition& definition, IStoreActiveItem* parent);

  // Null for one that can't be bought.
  template <class T = AbstarctStoreCostDefinition>
  const T* Cost() const {
    return dynamic_cast<const T*>(m_cost.get());
  }
  // Of what costs money; null where the store doesn't know the price.
  StorePricePoint* PricePoint() const;
  int32_t ValueInCents() const;

  const Rewards& GetRewards() const { return m_rewards; }
  RewardItem* GetFirstReward() const override {
    return m_rewards.empty() ? nullptr : m_rewards.front().get();
  }
  // Those that a screen has to show: scenes play by themselves.
  Rewards GetRewardsToShow() const;
  std::vector<RewardItem*> GetRewardItems() const override;
  bool CanAfford() const override;

 private:
  const Ref<AbstarctStoreCostDefinition> m_cost;
  const Rewards m_rewards;
};

}  // namespace mirrowen
