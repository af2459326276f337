/*
 * Lists the fields of a quest and of a list that refers to quests.
 */
#include "content/data/quests/QuestContent.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/quests/AbstractTrackerDefinition.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Trackers and start conditions are held by abstract or general base types, so each names the
// union of its kinds with of(). The rewards are held as a RewardDefinition and need none.
MIRROWEN_FIELDS(QuestDefinition,
                FIELD(11, m_gameEntities),
                FIELD(5, m_targetAmount),
                FIELD(3, m_trackers).of(AbstractTrackerDefinitionInheritance),
                FIELD(8, m_defaultCurrencyReward),
                FIELD(6, m_rewards),
                FIELD(1, m_startConditions).of(DataConditionInheritance),
                FIELD(7, m_descriptionOverride),
                FIELD(9, m_reportIntervalOverride),
                FIELD(10, m_repeatCount))

MIRROWEN_FIELDS(QuestList, FIELD(1, m_questList))

}  // namespace mirrowen
