#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


class RewardItem : public VeskItem {
 public:
  int32_t m_rewardAmount = 1;
  MIRROWEN_RECORD(RewardItem, VeskItem)
};

class RewardDefinition : public VeskTableItem {
 public:
  int32_t m_rewardItems = 0;  // DRAFT array of union RewardItemInheritance
  MIRROWEN_RECORD(RewardDefinition, VeskTableItem)
};

class SupportGiftsDto : public VeskItem {
 public:
  int32_t m_gifts = 0;  // DRAFT array of union RewardItemInheritance
  MIRROWEN_RECORD(SupportGiftsDto, VeskItem)
};

extern const IVeskUnion RewardItemInheritance;

}  // namespace mirrowen
