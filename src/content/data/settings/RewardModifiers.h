#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class DataCondition;
class RewardConversion;

class RewardModifierDefinition;

enum class RewardSource : int32_t {
  AllRewards = 0,
  Inherit = 1,
  ProceduralCustomer = 2,
  EnergyRefill = 3,
  CustomerSupport = 4,
  Bank = 5,
  SeasonPass = 6,
  TimedCustomer = 7,
  StarExchange = 8,
  StoryCustomer = 9,
};

enum class RewardModifierType : int32_t {
  Overwrite = 0,
  Addition = 1,
  SingleAddition = 2,
};

enum class RewardQueuePriorityType : int32_t {
  Default = 0,
  RecurrentEvent = 10,
  SeasonalEvent = 100,
};

class RewardModifierDefinition : public VeskTableItem {
 public:
  RewardSource m_rewardSource = {};
  std::vector<Ref<DataCondition>> m_conditions;
  Ref<RewardConversion> m_conversion;
  RewardModifierType m_modifierType = {};
  RewardQueuePriorityType m_rewardQueuePriority = {};
  MIRROWEN_RECORD(RewardModifierDefinition, VeskTableItem)
};

class GlobalRewardModifiers : public VeskItem {
 public:
  std::vector<VeskItemReference<RewardModifierDefinition>> m_endOfContentModifiers;
  MIRROWEN_RECORD(GlobalRewardModifiers, VeskItem)
};

}  // namespace mirrowen
