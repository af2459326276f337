#pragma once

#include "store/framework/AbstractStoreProduct.h"

namespace mirrowen {

class AbstractStorePlacement;
class CmsId;
class StoreManager;

// All products that there are, and which of them are on offer. They come with the rules, and with evaluations
// that make up new ones.
class StoreManagerProducts {
 public:
  explicit StoreManagerProducts(StoreManager& store) : m_store(store) {}

  Event<AbstractStoreProduct&> onProductActivated;

  // Gives those whose content has changed since the last time a new choice.
  void StartupEvaluation();
  void UpdateActiveProducts();

  void RegisterProducts(const StoreProducts& products);
  void UnregisterProducts(const StoreProducts& products);
  // Takes over what became of these. True when at least one of them is on offer.
  bool UpdateProductsState(const StoreProducts& products);
  // It was paid for, and its goods are the player's.
  void RegisterPurchaseComplete(AbstractStoreProduct& product);

  const StoreProducts& GetAllProducts() const { return m_all; }
  const StoreProducts& GetAllActiveProducts() const { return m_active; }
  // By its own guid, or else the one on offer that was made from that row, or else any. Null for none.
  AbstractStoreProduct* GetProduct(const Guid& guid) const;
  AbstractStoreProduct* GetProduct(const std::string& id) const;
  AbstractStoreProduct* GetProduct(const CmsId& id) const;
  // The one on offer, or else the last of those that carry it; null for none.
  AbstractStoreProduct* GetOfferProduct(const StoreOfferId& offer) const;
  StoreProducts GetProductsForPlacement(const AbstractStorePlacement& placement) const;
  StoreProducts GetActiveProductsForPlacement(const AbstractStorePlacement& placement) const;

 private:
  StoreManager& m_store;
  StoreProducts m_all, m_active;
};

}  // namespace mirrowen
