/*
 * Declares a list of candidate products with its selection logic, a product list built from a
 * board's items, and the shelves that such a list fills. Products, boards and shelves are linked
 * by item reference, while the selection logic and the cost bounds are held through Ref. There is
 * no behaviour here, only data with starting values.
 */
#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class BoardDefinition;
class CurrencyAmount;

class AbstractCompositeListSelectionLogic;
class AbstractStoreProductDefinition;
// Needed ahead of its class body, as CompositeBoardItemsListProductDefinition names it first.
class StoreBoardItemResultItemDefinition;

// DRAFT
class AbstractCompositeListSelectionLogic : public VeskItem {
  MIRROWEN_RECORD(AbstractCompositeListSelectionLogic, VeskItem)
};

// DRAFT
class AbstractCompositeStoreProductDefinition : public VeskTableItem {
  MIRROWEN_RECORD(AbstractCompositeStoreProductDefinition, VeskTableItem)
};

// DRAFT
class AbstractStoreProductDefinition : public VeskTableItem {
  MIRROWEN_RECORD(AbstractStoreProductDefinition, VeskTableItem)
};

class CompositeListProductDefinition : public VeskTableItem {
 public:
  Ref<AbstractCompositeListSelectionLogic> m_selectionLogic;
  std::vector<VeskItemReference<AbstractStoreProductDefinition>> m_candidates;
  MIRROWEN_RECORD(CompositeListProductDefinition, VeskTableItem)
};

class CompositeBoardItemsListProductDefinition : public VeskTableItem {
 public:
  VeskItemReference<BoardDefinition> m_boardDefinition;
  std::vector<VeskItemReference<StoreBoardItemResultItemDefinition>> m_resultSlots;
  // The starting values, 2 here and 3 for the lowest, describe a range only when counted
  // downwards: from a highest created item at step 6 they lead to steps 4 and 3.
  int32_t m_highestBuyableItemOnMergePathOffsetFromHighestCreatedItem = 2;
  int32_t m_lowestBuyableItemOnMergePathOffsetFromHighestCreatedItem = 3;
  int32_t m_defaultMaximumStock = 5;
  VeskItemReference<AbstractStoreProductDefinition> m_productTemplate;
  MIRROWEN_RECORD(CompositeBoardItemsListProductDefinition, VeskTableItem)
};

class StoreBoardItemResultItemDefinition : public VeskTableItem {
 public:
  Ref<CurrencyAmount> m_minCost;
  Ref<CurrencyAmount> m_maxCost;
  // Refers to another record of this same type, so one shelf can lead on to the next.
  VeskItemReference<StoreBoardItemResultItemDefinition> m_fallbackSlotDefinition;
  MIRROWEN_RECORD(StoreBoardItemResultItemDefinition, VeskTableItem)
};

extern const IVeskUnion AbstractStoreProductDefinitionInheritance;

extern const IVeskUnion AbstractCompositeListSelectionLogicInheritance;

extern const IVeskUnion StoreBoardItemResultItemDefinitionInheritance;

}  // namespace mirrowen
