/*
 * Sets up the field tables and unions for products that are made up of other products, and holds
 * the two methods that work on them. GetChildProducts lists the candidates of a composite list,
 * and AcceptsCost decides whether a board item's cost falls within a shelf's bounds. The unions
 * give each concrete type a number next to its abstract base, which has 0.
 */
#include "content/data/store/CompositeProducts.h"

#include "content/data/currency/CurrencyAmount.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/store/StoreProductDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The three derived logics add no members, so m_outputCount is the one setting they share and
// their type is the only other difference.
MIRROWEN_FIELDS(AbstractCompositeListSelectionLogic, FIELD(0, m_outputCount))

MIRROWEN_FIELDS(RandomItemCompositeListLogic)

MIRROWEN_FIELDS(CyclicCompositeListLogic)

MIRROWEN_FIELDS(OutputLimitCompositeListLogic)

MIRROWEN_FIELDS(CompositeListProductDefinition,
                FIELD(1, m_selectionLogic).of(AbstractCompositeListSelectionLogicInheritance),
                FIELD(3, m_candidates))

MIRROWEN_FIELDS(StoreBoardItemResultItemDefinition,
                FIELD(1, m_minCost),
                FIELD(2, m_maxCost),
                FIELD(3, m_fallbackSlotDefinition))

MIRROWEN_FIELDS(CompositeBoardItemsListProductDefinition,
                FIELD(1, m_boardDefinition),
                FIELD(6, m_productTemplate),
                FIELD(2, m_resultSlots),
                FIELD(3, m_highestBuyableItemOnMergePathOffsetFromHighestCreatedItem),
                FIELD(4, m_lowestBuyableItemOnMergePathOffsetFromHighestCreatedItem),
                FIELD(5, m_defaultMaximumStock))

MIRROWEN_FIELDS(TimedCustomerCompositeBoardItemsListProductDefinition)

MIRROWEN_FIELDS(OfferTrackProductDefinition,
                FIELD(2, m_productTemplate),
                FIELD(1, m_candidates),
                FIELD(3, m_repeatingComposite))

MIRROWEN_UNION(AbstractCompositeListSelectionLogicInheritance,
               {&AbstractCompositeListSelectionLogic::Record, 0},
               {&RandomItemCompositeListLogic::Record, 1},
               {&CyclicCompositeListLogic::Record, 2},
               {&OutputLimitCompositeListLogic::Record, 3})

MIRROWEN_UNION(StoreBoardItemResultItemDefinitionInheritance,
               {&StoreBoardItemResultItemDefinition::Record, 0})

std::vector<AbstractStoreProductDefinition*> CompositeListProductDefinition::GetChildProducts() const {
  // Covers all of m_candidates; neither m_selectionLogic nor its output count narrows the result.
  return ExtractValues(m_candidates);
}

// The range includes the lower bound and leaves out the upper one. With bounds of 10 and 50, costs
// of 10 and 49 pass and 50 doesn't, so shelves of 10 to 50 and 50 to 100 never both take the same
// item.
bool StoreBoardItemResultItemDefinition::AcceptsCost(int32_t gems) const {
  const int32_t min = m_minCost ? m_minCost->m_amount : 0;
  // A missing upper bound becomes -1, which the test below reads as no limit; a stored amount of
  // -1 has the same effect.
  const int32_t max = m_maxCost ? m_maxCost->m_amount : -1;
  // The test against 0 is needed besides the one against min, as a negative stored minimum would
  // otherwise let an item without a price through.
  return gems >= 0 && gems >= min && (max == -1 || gems < max);
}

}  // namespace mirrowen
