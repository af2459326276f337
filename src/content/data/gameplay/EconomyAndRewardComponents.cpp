/*
 * Tells the content framework which members of the reward, selling, store, bubble, chest and
 * customer definitions are content, pairing each with a number that is used once within its
 * record.
 */
#include "content/data/gameplay/EconomyAndRewardComponents.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Numbers start again at 0 for each record, so a number means something only together with its
// record.
MIRROWEN_FIELDS(RewardComponent::Definition, FIELD(0, m_rewardDefinition))
MIRROWEN_FIELDS(SellableComponent::Definition, FIELD(0, m_currencyId), FIELD(1, m_cost))
MIRROWEN_FIELDS(SellConditionComponent::Definition, FIELD(0, m_conditions).of(DataConditionInheritance))
MIRROWEN_FIELDS(StoreProductComponent::Definition, FIELD(0, m_cost), FIELD(1, m_maximumStockOverride))
MIRROWEN_FIELDS(BonusItemSpawnerComponent::Definition, FIELD(0, m_spawnChance), FIELD(1, m_openingCost))
MIRROWEN_FIELDS(BonusItemComponent::Definition)
MIRROWEN_FIELDS(ChoiceChestComponent::Definition, FIELD(0, m_itemChoices).of(RewardItemInheritance))
MIRROWEN_FIELDS(CustomerTargetComponent::Definition, FIELD(0, m_cost))

}  // namespace mirrowen
