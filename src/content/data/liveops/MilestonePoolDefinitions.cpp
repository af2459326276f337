#include "content/data/liveops/MilestonePoolDefinitions.h"

#include "content/framework/Fields.h"
#include "content/data/liveops/LiveOpGoalDefinitions.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractMilestonePoolLogic)

MIRROWEN_FIELDS(MilestonePoolLiveOpFeatureDefinition,
                FIELD(1, m_milestones).of(AbstractLiveOpGoalDefinitionInheritance),
                FIELD(3, m_logic).of(AbstractMilestonePoolLogicInheritance))

MIRROWEN_FIELDS(RandomMilestonePoolLogic,
                FIELD(1, m_defaultWeight),
                FIELD(2, m_doNotUsePreviousMilestone),
                FIELD(3, m_firstMilestoneIsFTUE))

MIRROWEN_UNION(AbstractMilestonePoolLogicInheritance)  // DRAFT

}  // namespace mirrowen
