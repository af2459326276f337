/*
 * Gives the list products, their selection logic and the board item shelves their field tables,
 * and defines the three unions that the header declares. Members held as a Ref to an abstract
 * type, such as m_selectionLogic, name a union through of(); members held as item references are
 * listed by number alone.
 */
#include "content/data/store/ListProducts.h"

#include "content/framework/Fields.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/currency/CurrencyAmount.h"

namespace mirrowen {

// The first three tables are empty, as these abstract types declare no data members in the header.
MIRROWEN_FIELDS(AbstractCompositeListSelectionLogic)

MIRROWEN_FIELDS(AbstractCompositeStoreProductDefinition)

MIRROWEN_FIELDS(AbstractStoreProductDefinition)

MIRROWEN_FIELDS(CompositeListProductDefinition,
                FIELD(1, m_selectionLogic).of(AbstractCompositeListSelectionLogicInheritance),
                FIELD(3, m_candidates))

MIRROWEN_FIELDS(CompositeBoardItemsListProductDefinition,
                FIELD(1, m_boardDefinition),
                FIELD(2, m_resultSlots),
                FIELD(3, m_highestBuyableItemOnMergePathOffsetFromHighestCreatedItem),
                FIELD(4, m_lowestBuyableItemOnMergePathOffsetFromHighestCreatedItem),
                FIELD(5, m_defaultMaximumStock),
                FIELD(6, m_productTemplate))

MIRROWEN_FIELDS(StoreBoardItemResultItemDefinition,
                FIELD(1, m_minCost),
                FIELD(2, m_maxCost),
                FIELD(3, m_fallbackSlotDefinition))

MIRROWEN_UNION(AbstractStoreProductDefinitionInheritance)  // DRAFT

MIRROWEN_UNION(AbstractCompositeListSelectionLogicInheritance)  // DRAFT

MIRROWEN_UNION(StoreBoardItemResultItemDefinitionInheritance)  // DRAFT

}  // namespace mirrowen
