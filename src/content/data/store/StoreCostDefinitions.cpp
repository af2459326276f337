#include "content/data/store/StoreCostDefinitions.h"

#include "content/framework/Fields.h"
#include "content/data/ads/AdsDatabase.h"
#include "content/data/store/PricePointDefinitions.h"
#include "content/data/currency/CurrencyAmount.h"

namespace mirrowen {

MIRROWEN_FIELDS(RealCostDefinition,
                FIELD(1, m_pricePoint))

MIRROWEN_FIELDS(CurrencyCostDefinition,
                FIELD(1, m_cost))

MIRROWEN_FIELDS(AdCostDefinition,
                FIELD(1, m_adDefinition))

}  // namespace mirrowen
