#pragma once

#include <optional>

#include "engine/Event.h"
#include "store/IStoreManager.h"

namespace mirrowen {

class AbstractStorePlacementDefinition;
class RewardItem;

// A product as the store offers it now, for screens that only want to know whether it can be had.
class IStoreProduct {
 public:
  // Activated, bought, seen, sold out: whatever changes what is shown of it.
  Event<> onStateChanged;

  virtual bool IsActive() const = 0;
  // Nothing that it is made of forbids to sell it now.
  virtual bool IsProductAvailable() const { return true; }
  // None when it can be bought without a limit.
  virtual std::optional<StoreStock> stock() const = 0;
  // What it brings, or the first of it. Null for nothing.
  virtual RewardItem* GetFirstReward() const { return nullptr; }
  // All of it.
  virtual std::vector<RewardItem*> GetRewardItems() const { return {}; }
  // The player has enough of the currency that it costs. True for what costs none.
  virtual bool CanAfford() const { return true; }
  // Those with less stand first.
  virtual int32_t SortPriority() const { return 0; }
  // The store shows it in that place.
  virtual bool IsShownIn(const AbstractStorePlacementDefinition&) const { return false; }

 protected:
  ~IStoreProduct() = default;
};

}  // namespace mirrowen
