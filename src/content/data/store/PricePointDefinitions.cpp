/*
 * Sets up the field tables for real money prices and their stand-by store metadata, and the union
 * for price points.
 */
#include "content/data/store/PricePointDefinitions.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// RealCostDefinition reads m_localizedPrice, not m_priceString, and reports an error when it is 0
// or less.
MIRROWEN_FIELDS(StoreMetadata,
                FIELD(0, m_priceString),
                FIELD(1, m_title),
                FIELD(2, m_description),
                FIELD(3, m_currencyCode),
                FIELD(4, m_localizedPrice))

MIRROWEN_FIELDS(AbstractStorePricePointDefinition)

MIRROWEN_FIELDS(StorePricePointDefinition,
                FIELD(1, m_storeId),
                FIELD(2, m_mockMetadata),
                FIELD(3, m_valueInUsdCents))

MIRROWEN_UNION(AbstractStorePricePointDefinitionInheritance,
               {&AbstractStorePricePointDefinition::Record, 0},
               {&StorePricePointDefinition::Record, 1})

}  // namespace mirrowen
