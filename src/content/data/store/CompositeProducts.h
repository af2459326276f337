/*
 * Describes store products that stand for several others: a plain list, a list built from board
 * items and a track of successive offers. A composite list holds its candidates and, apart from
 * them, the logic that picks among them. The board item list refers to a board, a product template
 * and a set of shelves, and each shelf can test a cost against its own bounds. The classes hold
 * data and answer simple questions; they don't carry out the selection themselves.
 */
#pragma once

#include "content/data/store/IProductListBuilder.h"
#include "content/data/store/StoreProductDefinition.h"
#include "content/framework/VeskItem.h"
#include "content/framework/VeskItemReference.h"
#include "content/framework/VeskTableItem.h"

namespace mirrowen {

// Declaring these names is enough for the members below, which hold them through Ref or
// VeskItemReference; code that reads a bound's amount has to include CurrencyAmount.h itself.
class AbstractStoreProductDefinition;
class BoardDefinition;
class CurrencyAmount;
class StoreBoardItemResultItemDefinition;

// Which of a list's products are shown.
class AbstractCompositeListSelectionLogic : public VeskItem {
 public:
  // Stays -1 unless set, so an unset count differs from a count of 0.
  int32_t m_outputCount = -1;
  MIRROWEN_RECORD(AbstractCompositeListSelectionLogic, VeskItem)

 protected:
  // Protected, so that code outside the hierarchy works with one of the derived logics and not
  // with a bare base.
  AbstractCompositeListSelectionLogic() = default;
};

class RandomItemCompositeListLogic : public AbstractCompositeListSelectionLogic {
  MIRROWEN_RECORD(RandomItemCompositeListLogic, AbstractCompositeListSelectionLogic)
};

class CyclicCompositeListLogic : public AbstractCompositeListSelectionLogic {
  MIRROWEN_RECORD(CyclicCompositeListLogic, AbstractCompositeListSelectionLogic)
};

class OutputLimitCompositeListLogic : public AbstractCompositeListSelectionLogic {
  MIRROWEN_RECORD(OutputLimitCompositeListLogic, AbstractCompositeListSelectionLogic)
};

// Can be used as an IProductListBuilder, but not deleted through a pointer to it, as that
// interface has a protected destructor.
class CompositeListProductDefinition : public AbstractCompositeStoreProductDefinition,
                                       public IProductListBuilder {
 public:
  std::vector<AbstractStoreProductDefinition*> GetChildProducts() const override;

  Ref<AbstractCompositeListSelectionLogic> m_selectionLogic;
  std::vector<VeskItemReference<AbstractStoreProductDefinition>> m_candidates;
  MIRROWEN_RECORD(CompositeListProductDefinition, AbstractCompositeStoreProductDefinition)
};

// A shelf for a board item that costs at least the one price and less than the other.
class StoreBoardItemResultItemDefinition : public VeskTableItem {
 public:
  // For items without a price (-1) there is no shelf.
  bool AcceptsCost(int32_t gems) const;

  // When null, the lower bound is 0.
  Ref<CurrencyAmount> m_minCost;
  // When null, there is no upper bound. An amount of 0 is a real bound, however, and leaves a
  // shelf that takes nothing.
  Ref<CurrencyAmount> m_maxCost;
  // Points to a shelf of the same type, so shelves can form a chain. AcceptsCost looks only at its
  // own bounds and never follows this reference.
  VeskItemReference<StoreBoardItemResultItemDefinition> m_fallbackSlotDefinition;
  MIRROWEN_RECORD(StoreBoardItemResultItemDefinition, VeskTableItem)
};

// Offers items of the merge paths that the player is busy with.
class CompositeBoardItemsListProductDefinition : public AbstractCompositeStoreProductDefinition {
 public:
  VeskItemReference<BoardDefinition> m_boardDefinition;
  VeskItemReference<AbstractStoreProductDefinition> m_productTemplate;
  std::vector<VeskItemReference<StoreBoardItemResultItemDefinition>> m_resultSlots;
  // The highest item has the smaller offset, 2 against 3, which makes a range only if both count
  // down the path from the highest created item: with that item at step 10, they give steps 8 and
  // 7.
  int32_t m_highestBuyableItemOnMergePathOffsetFromHighestCreatedItem = 2;
  int32_t m_lowestBuyableItemOnMergePathOffsetFromHighestCreatedItem = 3;
  int32_t m_defaultMaximumStock = 5;
  MIRROWEN_RECORD(CompositeBoardItemsListProductDefinition, AbstractCompositeStoreProductDefinition)
};

// Adds no members; its type, with its own empty field table, is all that sets it apart from its
// base.
class TimedCustomerCompositeBoardItemsListProductDefinition
    : public CompositeBoardItemsListProductDefinition {
  MIRROWEN_RECORD(TimedCustomerCompositeBoardItemsListProductDefinition,
                  CompositeBoardItemsListProductDefinition)
};

// Offers that open one after the other; the last keeps coming back.
class OfferTrackProductDefinition : public AbstractCompositeStoreProductDefinition {
 public:
  VeskItemReference<AbstractStoreProductDefinition> m_productTemplate;
  std::vector<VeskItemReference<AbstractStoreProductDefinition>> m_candidates;
  // Has to be a composite list, whereas the candidates above can be store products of various
  // types.
  VeskItemReference<CompositeListProductDefinition> m_repeatingComposite;
  MIRROWEN_RECORD(OfferTrackProductDefinition, AbstractCompositeStoreProductDefinition)
};

// A const object at namespace scope is visible only in its own source file by default; extern lets
// other files name this one.
extern const IVeskUnion AbstractCompositeListSelectionLogicInheritance;

// Used by MonetisationDatabase.cpp for its table of shelves. It has a single entry, as the shelf
// has no derived types here.
extern const IVeskUnion StoreBoardItemResultItemDefinitionInheritance;

}  // namespace mirrowen
