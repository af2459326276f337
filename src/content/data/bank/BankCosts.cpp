/*
 * Gives the members of the former bank's cost records their field numbers and ties the seven
 * record types to tags 0 to 6 of one union. BankProducts.cpp names that union for a product's
 * cost, so a cost type without an entry here would have no tag to be told apart by.
 */
#include "content/data/bank/BankCosts.h"

#include "content/data/ads/AdsDatabase.h"
#include "content/data/bank/BankProducts.h"
#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The base lists no members of its own, yet it still takes tag 0 in the union.
MIRROWEN_FIELDS(bank::BankCostDefinition)

MIRROWEN_FIELDS(bank::RealCostDefinition, FIELD(1, m_mockStoreData), FIELD(2, m_storeId))

MIRROWEN_FIELDS(bank::InGameCurrencyCostDefinition, FIELD(1, m_cost))

MIRROWEN_FIELDS(bank::FreeCostDefinition)

MIRROWEN_FIELDS(bank::AdCostDefinition, FIELD(1, m_adDefinition))

MIRROWEN_FIELDS(bank::DynamicCostDefinition, FIELD(1, m_pricePoint))

MIRROWEN_FIELDS(bank::StorageCostDefinition, FIELD(1, m_currency))

MIRROWEN_UNION(BankCostDefinitionInheritance,
               {&bank::BankCostDefinition::Record, 0},
               {&bank::RealCostDefinition::Record, 1},
               {&bank::InGameCurrencyCostDefinition::Record, 2},
               {&bank::FreeCostDefinition::Record, 3},
               {&bank::AdCostDefinition::Record, 4},
               {&bank::DynamicCostDefinition::Record, 5},
               {&bank::StorageCostDefinition::Record, 6})

}  // namespace mirrowen
