/*
 * Describes the fields of event goals and of the conditional rewards that milestones carry, and
 * numbers the goal classes so that a list can mix them. LiveOpConditionalRewardItem is not in the
 * union because it is a part of a milestone and not a goal.
 */
#include "content/data/liveops/LiveOpGoalDefinitions.h"

#include "content/data/liveops/CommunityGoalContent.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Number 2 is m_targetAmount here and also m_board_predefinedOrders, m_isHarderTier and
// m_conditionalRewards in the derived goals. They don't clash, as each class numbers its own
// fields.
MIRROWEN_FIELDS(AbstractLiveOpGoalDefinition,
                FIELD(0, m_reward),
                FIELD(1, m_premiumReward),
                FIELD(2, m_targetAmount))

MIRROWEN_FIELDS(CollectionGoalDefinition,
                FIELD(7, m_showTargetAmountWithSumOfPreviousGoals),
                FIELD(4, m_goalImportance),
                FIELD(6, m_board_concurrentOrders),
                FIELD(5, m_board_proceduralOrdersMode),
                FIELD(2, m_board_predefinedOrders).of(CustomerOrderDefinitionInheritance))

MIRROWEN_FIELDS(RewardTierGoalDefinition, FIELD(2, m_isHarderTier))

MIRROWEN_FIELDS(LiveOpConditionalRewardItem,
                FIELD(0, m_liveOpEventId),
                FIELD(3, m_type),
                FIELD(1, m_rewards).of(RewardItemInheritance))

MIRROWEN_FIELDS(MilestoneGoalDefinition, FIELD(2, m_conditionalRewards), FIELD(3, m_weightOverride))

MIRROWEN_UNION(AbstractLiveOpGoalDefinitionInheritance,
               {&AbstractLiveOpGoalDefinition::Record, 0},
               {&CollectionGoalDefinition::Record, 1},
               {&RewardTierGoalDefinition::Record, 2},
               {&GoodCauseCommunityGoalDefinition::Record, 3},
               {&MilestoneGoalDefinition::Record, 4})

}  // namespace mirrowen
