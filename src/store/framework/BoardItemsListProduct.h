#pragma once

#include "store/framework/CompositeProducts.h"

namespace mirrowen {

class BoardManager;
class GameEntityDefinition;
class MergePath;

// Sells items of a board for gems: of the merge paths that the player is busy with, what they have grown out
// of. Each of its shelves holds one item of a certain price.
class BoardItemsListProduct : public AbstractCompositeProduct {
 public:
  BoardItemsListProduct(CompositeBoardItemsListProductDefinition& definition, IStoreActiveItem* parent)
      : AbstractCompositeProduct(definition, parent), m_list(&definition) {}

  // Saved items come back as long as the player could still be offered them.
  void FromDto(const Ref<StoreProductStateDTO>& state) override;
  // A refresh could bring something that isn't on its shelves, or is sold out.
  bool HasOtherGoods() const;

 protected:
  // New goods for all shelves on a refresh, as far as there are any; else only where something is missing.
  StoreProducts ExecuteEvaluation(const StoreEvaluationParameters& parameters) override;

  struct Candidate {
    GameEntityDefinition* item;
    int32_t gemCost;  // -1 for none
  };
  virtual std::vector<Candidate> ResolveAllProductCandidates() const;
  // Null where the board isn't there.
  BoardManager* board() const;
  // Those of the path's lowest levels that are ever sold.
  static void addCandidates(const MergePath& path, int32_t levels, std::vector<Candidate>& candidates);
  int32_t offset() const { return m_list->m_highestBuyableItemOnMergePathOffsetFromHighestCreatedItem; }

 private:
  using Items = std::vector<const GameEntityDefinition*>;

  // What lies on its shelves now.
  Items shownItems(bool isInStock = false) const;
  // Null when neither that shelf nor those that stand in for it find anything.
  const Candidate* FindForSlot(const StoreBoardItemResultItemDefinition* slot,
                               const std::vector<Candidate>& candidates,
                               Items& used) const;
  Ref<AbstractStoreProduct> makeProduct(const Candidate& candidate);

  const Ref<CompositeBoardItemsListProductDefinition> m_list;
};

// Only what the customer who came for a short while has ordered, and what that is merged from.
class TimedCustomerBoardItemsListProduct final : public BoardItemsListProduct {
 public:
  TimedCustomerBoardItemsListProduct(TimedCustomerCompositeBoardItemsListProductDefinition& definition,
                                     IStoreActiveItem* parent)
      : BoardItemsListProduct(definition, parent) {}

  // Somebody waits for such goods.
  bool IsCustomerThere() const { return !ResolveAllProductCandidates().empty(); }

 protected:
  // With the customer go their goods.
  StoreProducts ExecuteEvaluation(const StoreEvaluationParameters& parameters) override;
  std::vector<Candidate> ResolveAllProductCandidates() const override;
};

}  // namespace mirrowen
