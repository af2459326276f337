#pragma once

#include "content/data/store/CompositeProducts.h"
#include "store/framework/AbstractStoreProduct.h"
#include "store/framework/StoreEvaluation.h"

namespace mirrowen {

// A product that offers others: each evaluation chooses which of them.
class AbstractCompositeProduct : public AbstractStoreProduct {
 public:
  // After each choice, once the store is as it says.
  Event<AbstractCompositeProduct&> onEvaluate;

  void EvaluateProducts(const StoreEvaluationParameters& parameters);
  const StoreProducts& GetEvaluatedProducts() const { return m_evaluated; }
  bool HasResults() const { return !m_evaluated.empty(); }
  // Content has changed since its products were chosen.
  bool PendingStructureChange() const;
  void FromDto(const Ref<StoreProductStateDTO>& state) override;

 protected:
  using AbstractStoreProduct::AbstractStoreProduct;

  virtual StoreProducts ExecuteEvaluation(const StoreEvaluationParameters& parameters) = 0;
  StoreProducts availableChildren() const;
  Ref<StoreProductStateDTO> CreateNewState() const override;
  // Null before the first activation.
  CompositeProductStateDTO* compositeState() const;

 private:
  StoreProducts m_evaluated;
};

// Some of a fixed list: by chance, by turns, or the first.
class CompositeListStoreProduct final : public AbstractCompositeProduct {
 public:
  CompositeListStoreProduct(CompositeListProductDefinition& definition, IStoreActiveItem* parent)
      : AbstractCompositeProduct(definition, parent), m_logic(definition.m_selectionLogic) {}

  void FromDto(const Ref<StoreProductStateDTO>& state) override;

 protected:
  StoreProducts ExecuteEvaluation(const StoreEvaluationParameters& parameters) override;

 private:
  StoreProducts drawByChance(const StoreProducts& candidates);

  const Ref<AbstractCompositeListSelectionLogic> m_logic;
};

// One offer after the other: what was bought makes room for the next, and at the end a list keeps repeating.
class OfferTrackStoreProduct final : public AbstractCompositeProduct {
 public:
  OfferTrackStoreProduct(OfferTrackProductDefinition& definition, IStoreActiveItem* parent);

  // Those that the player hasn't bought yet, the next one first.
  StoreProducts GetOffersLeft();

 protected:
  StoreProducts ExecuteEvaluation(const StoreEvaluationParameters& parameters) override;
};

// False for what is out of stock, and for a track that was bought to its end: it stays on offer until its
// time is up.
bool HasAnythingLeft(AbstractStoreProduct& product);

// For those who try out the shop: six made-up products. Made in code, never by content.
class MockStoreCompositeDynamicProductDefinition : public AbstractCompositeStoreProductDefinition {
 public:
  MIRROWEN_RECORD(MockStoreCompositeDynamicProductDefinition, AbstractCompositeStoreProductDefinition)
};

class MockStoreCompositeDynamicProduct final : public AbstractCompositeProduct {
 public:
  MockStoreCompositeDynamicProduct(MockStoreCompositeDynamicProductDefinition& definition,
                                   IStoreActiveItem* parent)
      : AbstractCompositeProduct(definition, parent) {}

 protected:
  StoreProducts ExecuteEvaluation(const StoreEvaluationParameters& parameters) override;
};

}  // namespace mirrowen
