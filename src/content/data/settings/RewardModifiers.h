#pragma once

#include "content/data/rewards/RewardItem.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class DataCondition;
class IRewardContainer;
class RandomNumberGenerator;
class RewardConversion;

enum class RewardModifierType : int32_t {
  Overwrite = 0,       // the converted reward takes the place of the reward
  Addition = 1,        // it comes on top
  SingleAddition = 2,  // one fixed reward comes on top
};

// The order in which a finished order hands out its rewards: those of seasonal events last.
enum class RewardQueuePriorityType : int32_t {
  Default = 0,
  RecurrentEvent = 10,
  SeasonalEvent = 100,
};

// Changes what orders pay while it is active: live events, the tip jar and the end of the story supply them.
class RewardModifierDefinition : public VeskTableItem {
 public:
  bool AppliesTo(RewardSource source) const {
    return m_rewardSource == source || m_rewardSource == RewardSource::AllRewards;
  }

  RewardModifierType m_modifierType = RewardModifierType::Overwrite;
  RewardSource m_rewardSource = RewardSource::AllRewards;
  RewardQueuePriorityType m_rewardQueuePriority = RewardQueuePriorityType::Default;
  std::vector<Ref<DataCondition>> m_conditions;
  Ref<RewardConversion> m_conversion;

  // Who supplies it at the moment. The row is shared, so the last supplier counts.
  Weak<Object> RewardModifierOwner;
  MIRROWEN_RECORD(RewardModifierDefinition, VeskTableItem)
};

// What the container pays while these modifiers are active: additions to its raw rewards, then overwrites of
// all, then single additions. Empty when none of them changes anything.
std::vector<Ref<RewardItem>> ApplyRewardModifiers(const std::vector<RewardModifierDefinition*>& active,
                                                  IRewardContainer& container,
                                                  RandomNumberGenerator& random);

class GlobalRewardModifiers : public VeskItem {
 public:
  std::vector<VeskItemReference<RewardModifierDefinition>> m_endOfContentModifiers;
  MIRROWEN_RECORD(GlobalRewardModifiers, VeskItem)
};

}  // namespace mirrowen
