#pragma once

#include "foundation/ExecutionQueue.h"

namespace mirrowen {

class CustomItemShopSlotDefinition;

// Buys what a slot of an event's shop holds, as a step of any queue. It fails for who can't afford it.
class AwardMetaItemRewardQueueItem final : public AbstractQueueItem {
 public:
  explicit AwardMetaItemRewardQueueItem(Ref<CustomItemShopSlotDefinition> item);
  ~AwardMetaItemRewardQueueItem() override;

 private:
  void Execute() override;

  const Ref<CustomItemShopSlotDefinition> m_item;
};

}  // namespace mirrowen
