#pragma once

#include <vector>

#include "engine/Object.h"

namespace mirrowen {

class RewardItem;
class RewardItemGameEntity;
enum class RewardSource : int32_t;

// Whoever pays rewards that modifiers can change, such as an order.
class IRewardContainer {
 public:
  virtual RewardSource GetRewardSource() const = 0;
  virtual std::vector<engine::Ref<RewardItem>> GetRawRewards() const = 0;
  // What is paid instead of the raw rewards; none for these again.
  virtual void SetOverwriteRewards(std::vector<engine::Ref<RewardItem>> rewards) = 0;

 protected:
  virtual ~IRewardContainer() = default;
};

// A container that remembers the board item that it drew from a pool, so that it pays the same however often
// its rewards are converted.
class ITimedCustomerRewardContainer {
 public:
  virtual engine::Ref<RewardItemGameEntity> GetRewardPoolItem() const = 0;
  virtual void SetPersistentRewardPoolItem(RewardItemGameEntity& item) = 0;

 protected:
  ~ITimedCustomerRewardContainer() = default;
};

// Says how much work an order is.
class IItemEffortProvider {
 public:
  virtual float GetEnergyEffort() const = 0;
  virtual float GetCooldownEffort() const = 0;
  virtual float GetTotalEffort() const = 0;

 protected:
  ~IItemEffortProvider() = default;
};

}  // namespace mirrowen
