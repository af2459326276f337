#include "content/data/quests/DailyQuestContent.h"

#include "content/data/quests/QuestContent.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(DailyQuestDefinition, FIELD(1, m_randomRewardAmount), FIELD(2, m_randomisedRewards))

MIRROWEN_FIELDS(DailyQuestChainDefinition,
                FIELD(1, m_questLists),
                FIELD(2, m_chainedQuests).of(ChainedQuestDefinitionInheritance),
                FIELD(4, m_giveRewardOnDayCompletion))

MIRROWEN_FIELDS(DailyQuestMilestoneDefinition, FIELD(0, m_daysRequired), FIELD(1, m_rewards))

MIRROWEN_FIELDS(DailyQuestList, FIELD(0, m_questList))

}  // namespace mirrowen
