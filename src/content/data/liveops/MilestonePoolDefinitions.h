#pragma once

#include "content/data/liveops/LiveOpFeatureDefinitions.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractLiveOpGoalDefinition;

class AbstractMilestonePoolLogic;

// DRAFT
class AbstractMilestonePoolLogic : public VeskItem {
  MIRROWEN_RECORD(AbstractMilestonePoolLogic, VeskItem)
};

class MilestonePoolLiveOpFeatureDefinition : public AbstractConditionalIdentifiedLiveOpFeatureDefinition {
 public:
  std::vector<Ref<AbstractLiveOpGoalDefinition>> m_milestones;
  Ref<AbstractMilestonePoolLogic> m_logic;
  MIRROWEN_RECORD(MilestonePoolLiveOpFeatureDefinition, AbstractConditionalIdentifiedLiveOpFeatureDefinition)
};

class RandomMilestonePoolLogic : public AbstractMilestonePoolLogic {
 public:
  int32_t m_defaultWeight = 1;
  bool m_doNotUsePreviousMilestone = true;
  bool m_firstMilestoneIsFTUE = true;
  MIRROWEN_RECORD(RandomMilestonePoolLogic, AbstractMilestonePoolLogic)
};

extern const IVeskUnion AbstractMilestonePoolLogicInheritance;

}  // namespace mirrowen
