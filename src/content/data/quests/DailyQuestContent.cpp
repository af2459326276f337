/*
 * Lists the fields of the daily quest records and the kinds that may stand behind their abstract
 * bases. A chain names its quests through QuestList rows, while its chained quests go through a
 * union because their static type cannot be created itself.
 */
#include "content/data/quests/DailyQuestContent.h"

#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Number 1 is also m_startConditions in the base QuestDefinition, so a number means something only
// together with its class.
MIRROWEN_FIELDS(DailyQuestDefinition, FIELD(1, m_randomRewardAmount), FIELD(2, m_randomisedRewards))

MIRROWEN_FIELDS(ChainedQuestDefinition)

MIRROWEN_FIELDS(SynchronisedQuest, FIELD(1, m_multiplier))

MIRROWEN_UNION(ChainedQuestDefinitionInheritance,
               {&ChainedQuestDefinition::Record, 0},
               {&SynchronisedQuest::Record, 1})

MIRROWEN_FIELDS(DailyQuestChainDefinition,
                FIELD(4, m_giveRewardOnDayCompletion),
                FIELD(1, m_questLists),
                FIELD(2, m_chainedQuests).of(ChainedQuestDefinitionInheritance))

MIRROWEN_FIELDS(DailyQuestMilestoneDefinition, FIELD(0, m_daysRequired), FIELD(1, m_rewards))

MIRROWEN_FIELDS(DailyQuestList, FIELD(0, m_questList))

MIRROWEN_FIELDS(DailyQuestSlotDefinition)

MIRROWEN_FIELDS(QuestListSlot, FIELD(1, m_questLists))

MIRROWEN_FIELDS(SynchronisedSlot, FIELD(1, m_multiplier))

MIRROWEN_UNION(DailyQuestSlotDefinitionInheritance,
               {&DailyQuestSlotDefinition::Record, 0},
               {&QuestListSlot::Record, 1},
               {&SynchronisedSlot::Record, 2})

}  // namespace mirrowen
