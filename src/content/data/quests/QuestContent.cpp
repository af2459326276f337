#include "content/data/quests/QuestContent.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/quests/AbstractTrackerDefinition.h"
#include "content/data/quests/DailyQuestContent.h"
#include "content/data/quests/QuestTrackerAssets.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(ChainedQuestDefinition)

MIRROWEN_FIELDS(QuestDatabase,
                FIELD(1, m_questDefinitions),
                FIELD(2, m_trackerAssets),
                FIELD(3, m_trackerAssetDefinitions),
                FIELD(4, m_feedbackShowTime),
                FIELD(5, m_questLists),
                FIELD(6, m_dailyQuestDefinintions),
                FIELD(7, m_dailyQuestChains))

MIRROWEN_FIELDS(QuestDefinition,
                FIELD(1, m_startConditions).of(DataConditionInheritance),
                FIELD(3, m_trackers).of(AbstractTrackerDefinitionInheritance),
                FIELD(5, m_targetAmount),
                FIELD(6, m_rewards),
                FIELD(7, m_descriptionOverride),
                FIELD(8, m_defaultCurrencyReward),
                FIELD(9, m_reportIntervalOverride),
                FIELD(10, m_repeatCount),
                FIELD(11, m_gameEntities))

MIRROWEN_FIELDS(QuestList, FIELD(1, m_questList))

MIRROWEN_FIELDS(SynchronisedQuest, FIELD(1, m_multiplier))

MIRROWEN_UNION(ChainedQuestDefinitionInheritance)  // DRAFT

}  // namespace mirrowen
