#pragma once

#include "store/framework/StoreActiveItem.h"

namespace mirrowen {

class AbstractStoreProductDefinition;
class StoreProductStateDTO;

// The products that a rule or a product holds, in their order, each once.
class StoreHierarchyProductList {
 public:
  explicit StoreHierarchyProductList(IStoreActiveItem& owner) : m_owner(owner) {}

  const StoreProducts& GetProducts() const { return m_products; }
  // Each followed by all below it.
  StoreProducts GetProductsRecursive() const;

  // Makes one for each definition and appends them. A definition that occurs again is left out.
  void ProcessProducts(const std::vector<AbstractStoreProductDefinition*>& definitions);
  // Puts these first, in this order, whether they are here already or not.
  void AddProducts(const StoreProducts& products);
  void RemoveProduct(const AbstractStoreProduct& product);
  std::vector<Ref<StoreProductStateDTO>> ToDto() const;
  void LoadFromDto(const std::vector<Ref<StoreProductStateDTO>>& states);
  void Destroy();

 private:
  IStoreActiveItem& m_owner;
  StoreProducts m_products;
};

}  // namespace mirrowen
