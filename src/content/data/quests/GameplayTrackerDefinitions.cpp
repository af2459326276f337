#include "content/data/quests/GameplayTrackerDefinitions.h"

#include "content/framework/Fields.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"

namespace mirrowen {

MIRROWEN_FIELDS(CurrencyTrackerDefinition,
                FIELD(1, m_currencies))

MIRROWEN_FIELDS(CurrencyTrackerData,
                FIELD(0, m_id),
                FIELD(2, m_validSources),
                FIELD(3, m_excludedSources))

MIRROWEN_FIELDS(RewardSourceData,
                FIELD(0, m_rewardSource))

MIRROWEN_FIELDS(CurrencySpentTrackerDefinition,
                FIELD(1, m_id))

MIRROWEN_FIELDS(CurrentCurrencyTrackerDefinition,
                FIELD(1, m_id))

MIRROWEN_FIELDS(RewardTrackerDefinition,
                FIELD(1, m_gameEntities))

MIRROWEN_FIELDS(BubbleSpendTrackerDefinition,
                FIELD(1, m_gameEntities),
                FIELD(2, m_scoreMultiplier))

MIRROWEN_FIELDS(StoreItemSpendTrackerDefinition,
                FIELD(1, m_scoreMultiplier))

MIRROWEN_FIELDS(BoardLogic,
                FIELD(0, m_boards),
                FIELD(1, m_inclusion))

}  // namespace mirrowen
