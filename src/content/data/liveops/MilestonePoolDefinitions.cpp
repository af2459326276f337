/*
 * Lists the fields of the milestone pools and of the logic that picks from them, and looks up a
 * pool's milestones by index.
 */
#include "content/data/liveops/MilestonePoolDefinitions.h"

#include "content/data/liveops/LiveOpGoalDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractMilestonePoolLogic)

MIRROWEN_FIELDS(InOrderMilestonePoolLogic)

MIRROWEN_FIELDS(RandomMilestonePoolLogic,
                FIELD(1, m_defaultWeight),
                FIELD(2, m_doNotUsePreviousMilestone),
                FIELD(3, m_firstMilestoneIsFTUE))

MIRROWEN_UNION(AbstractMilestonePoolLogicInheritance,
               {&AbstractMilestonePoolLogic::Record, 0},
               {&InOrderMilestonePoolLogic::Record, 1},
               {&RandomMilestonePoolLogic::Record, 2})

MIRROWEN_FIELDS(MilestonePoolLiveOpFeatureDefinition,
                FIELD(3, m_logic).of(AbstractMilestonePoolLogicInheritance),
                FIELD(1, m_milestones).of(AbstractLiveOpGoalDefinitionInheritance))

MilestoneGoalDefinition* MilestonePoolLiveOpFeatureDefinition::GetMilestoneAtIndex(int index) const {
  // The negative check comes before the conversion to size_t, which would turn -1 into a huge
  // number. With three milestones, 0 to 2 give an entry, while -1 and 3 give null. The pool keeps
  // ownership.
  return index >= 0 && size_t(index) < m_milestones.size() ? m_milestones[size_t(index)].get() : nullptr;
}

}  // namespace mirrowen
