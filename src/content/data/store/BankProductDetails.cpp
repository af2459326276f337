/*
 * Numbers the fields of bank products, their details, price points and mock store data. In the
 * details, the lists of conditions, rewards and presence definitions name a union, because their
 * elements are held by base type. The numbers of the details leave out 4, 6, 8 and 11, so they do
 * not match the positions of the lines.
 */
#include "content/data/store/BankProductDetails.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/store/ProductPresenceDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The record adds no fields of its own, so the list is empty.
MIRROWEN_FIELDS(DynamicBankProductDefinition)

MIRROWEN_FIELDS(MockMetadata,
                FIELD(0, m_priceString),
                FIELD(1, m_title),
                FIELD(2, m_description),
                FIELD(3, m_currencyCode),
                FIELD(4, m_localizedPrice))

MIRROWEN_FIELDS(DynamicPricePointDefinition, FIELD(1, m_mockStoreData), FIELD(2, m_storeId))

MIRROWEN_FIELDS(BankProductAssetDetailDefinition,
                FIELD(1, m_bankProduct),
                FIELD(2, m_isEnabled),
                FIELD(3, m_startConditions).of(DataConditionInheritance),
                FIELD(5, m_endConditions).of(DataConditionInheritance),
                FIELD(7, m_rewards).of(RewardItemInheritance),
                FIELD(9, m_valueMultiplierOnCallout),
                FIELD(10, m_presenceDefinitions).of(AbstractProductPresenceDefinitionInheritance),
                FIELD(12, m_displayName))

}  // namespace mirrowen
