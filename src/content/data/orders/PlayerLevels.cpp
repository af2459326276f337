#include "content/data/orders/PlayerLevels.h"

#include "content/data/orders/CustomerOrderContent.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(PlayerLevelDataDefinition)

MIRROWEN_FIELDS(PlayerLevelTimelineDefinition, FIELD(1, m_progression))

MIRROWEN_FIELDS(PlayerLevelCollectionDefinition, FIELD(1, m_levels))

MIRROWEN_FIELDS(PlayerLevelDefinition,
                FIELD(1, m_experience),
                FIELD(2, m_rewardItems).of(RewardItemInheritance),
                FIELD(4, m_predefinedOrders),
                FIELD(6, m_concurrentOrders),
                FIELD(7, m_proceduralOrders))

MIRROWEN_FIELDS(ProgressionExperienceSettings, FIELD(0, m_experienceTimeline))

MIRROWEN_FIELDS(ProgressionDatabase,
                FIELD(1, m_playerLevelProgression),
                FIELD(2, m_playerLevelDefinitions),
                FIELD(3, m_experienceSettings),
                FIELD(4, m_orderSettings),
                FIELD(5, m_orderSlotDefinitions),
                FIELD(6, m_orders),
                FIELD(7, m_callACustomerSettings),
                FIELD(8, m_orderGenerationSettings))

MIRROWEN_UNION(PlayerLevelDefinitionInheritance)  // DRAFT

MIRROWEN_UNION(PlayerLevelDataDefinitionInheritance)  // DRAFT

}  // namespace mirrowen
