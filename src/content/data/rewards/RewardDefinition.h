#pragma once

#include "content/data/rewards/RewardItem.h"
#include "content/framework/VeskTableItem.h"

namespace mirrowen {

class IVeskUnion;

// A named bundle of rewards in their order: a row that others refer to, or a part of another record. An item
// that could not be read is null.
class RewardDefinition : public VeskTableItem {
 public:
  std::vector<Ref<RewardItem>> m_rewardItems;

  // The first reward of that class or a class derived from it, or null.
  template <class T>
  T* GetRewardItemType() const {
    for (const Ref<RewardItem>& item : m_rewardItems) {
      if (auto* reward = dynamic_cast<T*>(item.get())) return reward;
    }
    return nullptr;
  }
  MIRROWEN_RECORD(RewardDefinition, VeskTableItem)
};

// Every kind of reward.
extern const IVeskUnion RewardItemInheritance;

// Whether customer support may send that kind. For whoever writes gifts: the game takes any.
bool IsSupportGift(const RecordType& kind);

}  // namespace mirrowen
