#include "content/data/liveops/LiveOpGoalDefinitions.h"

#include "content/framework/Fields.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/orders/CustomerOrderContent.h"
#include "content/data/story/RewardDefinitions.h"

namespace mirrowen {

MIRROWEN_FIELDS(LiveOpFeatureId)

MIRROWEN_FIELDS(AbstractLiveOpGoalDefinition,
                FIELD(0, m_reward),
                FIELD(1, m_premiumReward),
                FIELD(2, m_targetAmount))

MIRROWEN_FIELDS(CollectionGoalDefinition,
                FIELD(2, m_board_predefinedOrders),
                FIELD(4, m_goalImportance),
                FIELD(5, m_board_proceduralOrdersMode),
                FIELD(6, m_board_concurrentOrders),
                FIELD(7, m_showTargetAmountWithSumOfPreviousGoals))

MIRROWEN_FIELDS(RewardTierGoalDefinition,
                FIELD(2, m_isHarderTier))

MIRROWEN_FIELDS(MilestoneGoalDefinition,
                FIELD(2, m_conditionalRewards),
                FIELD(3, m_weightOverride))

MIRROWEN_FIELDS(LiveOpConditionalRewardItem,
                FIELD(0, m_liveOpEventId),
                FIELD(1, m_rewards).of(RewardItemInheritance),
                FIELD(3, m_type))

MIRROWEN_UNION(AbstractLiveOpGoalDefinitionInheritance)  // DRAFT

}  // namespace mirrowen
