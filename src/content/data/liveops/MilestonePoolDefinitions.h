#pragma once

#include "content/data/liveops/LiveOpFeatureDefinitions.h"

namespace mirrowen {

class MilestoneGoalDefinition;

// How the next milestone is picked.
class AbstractMilestonePoolLogic : public VeskItem {
  MIRROWEN_RECORD(AbstractMilestonePoolLogic, VeskItem)

 protected:
  AbstractMilestonePoolLogic() = default;
};

// One after the other, over and over.
class InOrderMilestonePoolLogic : public AbstractMilestonePoolLogic {
  MIRROWEN_RECORD(InOrderMilestonePoolLogic, AbstractMilestonePoolLogic)
};

// By weight.
class RandomMilestonePoolLogic : public AbstractMilestonePoolLogic {
 public:
  int32_t m_defaultWeight = 1;  // of milestones without a weight of their own
  bool m_doNotUsePreviousMilestone = true;
  bool m_firstMilestoneIsFTUE = true;  // the pool's first always comes first, to teach the feature
  MIRROWEN_RECORD(RandomMilestonePoolLogic, AbstractMilestonePoolLogic)
};

extern const IVeskUnion AbstractMilestonePoolLogicInheritance;

// Gives the player one milestone at a time, and a new one whenever it is reached.
class MilestonePoolLiveOpFeatureDefinition : public AbstractConditionalIdentifiedLiveOpFeatureDefinition {
 public:
  Ref<AbstractMilestonePoolLogic> m_logic;
  std::vector<Ref<MilestoneGoalDefinition>> m_milestones;

  // Null for an index outside the pool: saves may come from a time when it was longer.
  MilestoneGoalDefinition* GetMilestoneAtIndex(int index) const;
  MIRROWEN_RECORD(MilestonePoolLiveOpFeatureDefinition, AbstractConditionalIdentifiedLiveOpFeatureDefinition)
};

}  // namespace mirrowen
