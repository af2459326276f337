/*
 * Numbers the members of the shop item, tutorial and daily quest rules.
 */
#include "content/data/conditions/MetaConditions.h"

#include "content/data/map/ShopItemDefinition.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The item list needs no union, unlike GroupCondition's: its references all name one class,
// ShopItemDefinition.
MIRROWEN_FIELDS(HasMetaUpgradeCondition, FIELD(1, m_logic), FIELD(2, m_itemList))

MIRROWEN_FIELDS(TutorialCompletedCondition, FIELD(1, m_tutorial), FIELD(2, m_negateLogic))

MIRROWEN_FIELDS(DailyQuestStreakLengthCondition, FIELD(1, m_compare), FIELD(2, m_targetStreakLength))

MIRROWEN_FIELDS(DailyQuestStreakFulfilledCondition, FIELD(1, m_negateLogic))

}  // namespace mirrowen
