#pragma once

#include "store/framework/CompositeProducts.h"

namespace mirrowen {

class GameEntityDefinition;
class StoreProduct;

// Sells items of a board for gems: of the merge paths that the player is busy with, what they have grown out
// of. Each of its shelves holds one item of a certain price.
class BoardItemsListProduct final : public AbstractCompositeProduct {
 public:
  BoardItemsListProduct(CompositeBoardItemsListProductDefinition& definition, IStoreActiveItem* parent)
      : AbstractCompositeProduct(definition, parent), m_list(&definition) {}

  // Saved items come back as long as the player could still be offered them.
  void FromDto(const Ref<StoreProductStateDTO>& state) override;

 protected:
  // New goods for all shelves on a refresh; else only where something is missing.
  StoreProducts ExecuteEvaluation(const StoreEvaluationParameters& parameters) override;

 private:
  struct Candidate {
    GameEntityDefinition* item;
    int32_t gemCost;  // -1 for none
  };
  std::vector<Candidate> ResolveAllProductCandidates() const;
  // Null when neither that shelf nor those that stand in for it find anything.
  const Candidate* FindForSlot(const StoreBoardItemResultItemDefinition* slot,
                               const std::vector<Candidate>& candidates,
                               std::vector<const GameEntityDefinition*>& used) const;
  Ref<AbstractStoreProduct> makeProduct(const Candidate& candidate);

  const Ref<CompositeBoardItemsListProductDefinition> m_list;
};

}  // namespace mirrowen
