#pragma once

#include <span>

#include "content/data/store/StoreOfferId.h"
#include "content/data/store/StoreProductFeatures.h"
#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

class AbstractStoreProduct;
class AbstractStoreProductFeatureStateDTO;
class GameEntityDefinition;
class StockProductFeatureStateDTO;
class TriggerStorePlacement;

// What a product does besides being shown and bought. Whatever content only says of a product, its picture
// for example, needs no class here: screens ask AbstractStoreProduct::GetFeatureDefinition.
class AbstractStoreProductFeature : public Object {
 public:
  using States = std::span<const Ref<AbstractStoreProductFeatureStateDTO>>;

  explicit AbstractStoreProductFeature(AbstractStoreProduct& product) : m_product(product) {}

  virtual void OnRefresh() {}
  virtual void OnPurchaseSuccessful() {}
  virtual void OnUpdate() {}  // every second while the product is active
  // A placement that the product waits for was invoked.
  virtual void OnTriggerInvoke(const TriggerStorePlacement&, const Object* /*data*/) {}
  virtual bool IsProductAvailableToActivate() const { return true; }
  virtual bool IsVisible() const { return true; }

  virtual Ref<AbstractStoreProductFeatureStateDTO> ToDto() const { return nullptr; }
  // Of the records of its product it takes its own. Without one it begins anew.
  virtual void FromDto(States) {}

 protected:
  AbstractStoreProduct& m_product;
};

// How often the product can be bought.
class ProductFeatureStock final : public AbstractStoreProductFeature {
 public:
  ProductFeatureStock(const StockStoreProductFeatureDefinition& definition, AbstractStoreProduct& product);

  int32_t MaxStock() const { return m_definition->m_maxStock; }
  int32_t UsedStock() const;
  int32_t RemainingStock() const { return MaxStock() - UsedStock(); }
  bool HasStock() const { return RemainingStock() > 0; }
  bool isShown() const { return m_definition->m_showStockOnDisplays; }

  void Restock();
  void OnRefresh() override;
  void OnPurchaseSuccessful() override;
  bool IsVisible() const override { return !m_definition->m_hideWhenNoStock || HasStock(); }
  Ref<AbstractStoreProductFeatureStateDTO> ToDto() const override;
  void FromDto(States states) override;

 private:
  const Ref<const StockStoreProductFeatureDefinition> m_definition;
  Ref<StockProductFeatureStateDTO> m_state;
};

// For how long it is offered: as long as its rule or the rule's event when these have an end.
class ProductFeatureDuration final : public AbstractStoreProductFeature {
 public:
  ProductFeatureDuration(const DurationStoreProductFeatureDefinition& definition,
                         AbstractStoreProduct& product);

  DateTime GetEndDate() const;
  // Never less than none.
  TimeSpan GetRemainingTime() const;
  void OnUpdate() override;

 private:
  const Ref<const DurationStoreProductFeatureDefinition> m_definition;
};

// An offer that is made once: without a stock of its own it is over as soon as it was bought.
class ProductFeatureOfferId final : public AbstractStoreProductFeature {
 public:
  ProductFeatureOfferId(const OfferIdProductFeatureDefinition& definition, AbstractStoreProduct& product);

  // May be null.
  StoreOfferId* OfferId() const { return m_definition->m_offerId.value(); }
  void OnPurchaseSuccessful() override;

 private:
  const Ref<const OfferIdProductFeatureDefinition> m_definition;
};

class ProductFeatureConditionalAvailability final : public AbstractStoreProductFeature {
 public:
  ProductFeatureConditionalAvailability(const ConditionalAvailabilityProductFeatureDefinition& definition,
                                        AbstractStoreProduct& product);
  bool IsProductAvailableToActivate() const override;

 private:
  const Ref<const ConditionalAvailabilityProductFeatureDefinition> m_definition;
};

// A popup of its own, which comes at the moments that content names.
class ProductFeaturePopup final : public AbstractStoreProductFeature {
 public:
  ProductFeaturePopup(const PopupStoreProductFeatureDefinition& definition, AbstractStoreProduct& product);

  const PopupStoreProductFeatureDefinition& Definition() const { return *m_definition; }
  AbstractStoreProduct& product() const { return m_product; }
  // Nothing while the product isn't active. While its pictures are missing they are fetched first.
  void ShowPopup();
  void OnTriggerInvoke(const TriggerStorePlacement& placement, const Object* data) override;

 private:
  const Ref<const PopupStoreProductFeatureDefinition> m_definition;
};

// Another popup, about the product, at one moment.
class ProductFeaturePopupTrigger final : public AbstractStoreProductFeature {
 public:
  ProductFeaturePopupTrigger(const PopupTriggerStoreProductFeatureDefinition& definition,
                             AbstractStoreProduct& product);
  void OnTriggerInvoke(const TriggerStorePlacement& placement, const Object* data) override;

 private:
  const Ref<const PopupTriggerStoreProductFeatureDefinition> m_definition;
};

// Remembers the item that a list of board items has put on sale here.
class DynamicBoardItemProductFeature final : public AbstractStoreProductFeature {
 public:
  using AbstractStoreProductFeature::AbstractStoreProductFeature;

  Weak<GameEntityDefinition> gameEntity;

  Ref<AbstractStoreProductFeatureStateDTO> ToDto() const override;
  void FromDto(States states) override;
};

}  // namespace mirrowen
