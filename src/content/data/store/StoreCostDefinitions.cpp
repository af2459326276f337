#include "content/data/store/StoreCostDefinitions.h"

#include "content/data/ads/AdsDatabase.h"
#include "content/data/bank/BankCosts.h"
#include "content/data/currency/CurrencyAmount.h"
#include "content/data/store/PricePointDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstarctStoreCostDefinition)

MIRROWEN_FIELDS(RealCostDefinition, FIELD(1, m_pricePoint))

MIRROWEN_FIELDS(CurrencyCostDefinition, FIELD(1, m_cost))

MIRROWEN_FIELDS(AdCostDefinition, FIELD(1, m_adDefinition))

MIRROWEN_FIELDS(FreeCostDefinition)

MIRROWEN_FIELDS(StorageCostDefinition)

MIRROWEN_UNION(AbstarctStoreCostDefinitionInheritance,
               {&AbstarctStoreCostDefinition::Record, 0},
               {&RealCostDefinition::Record, 1},
               {&CurrencyCostDefinition::Record, 2},
               {&AdCostDefinition::Record, 3},
               {&FreeCostDefinition::Record, 4},
               {&StorageCostDefinition::Record, 5})

}  // namespace mirrowen
