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
  // Made from that very row, or by its own guid or id; null when there is none.
  AbstractStoreProduct* GetProduct(const AbstractStoreProductDefinition& definition) const;
  AbstractStoreProduct* GetProduct(const Guid& guid) const;
  AbstractStoreProduct* GetProduct(const std::string& id) const;

  // Makes one for each definition and appends them. A definition that occurs again is left out.
  void ProcessProducts(const std::vector<AbstractStoreProductDefinition*>& definitions);
  // One that is here already moves, to just before the product that stands there.
  void InsertProduct(int32_t index, Ref<AbstractStoreProduct> product);
  void AddProduct(const Ref<AbstractStoreProduct>& product);
  // Puts these first, in this order, whether they are here already or not.
  void AddProducts(StoreProducts products);
  // What is taken out lives on.
  void RemoveProduct(const AbstractStoreProduct& product);
  void RemoveProducts(StoreProducts products);
  void RemoveAllProducts() { RemoveProducts(m_products); }
  std::vector<Ref<StoreProductStateDTO>> ToDto() const;
  void LoadFromDto(const std::vector<Ref<StoreProductStateDTO>>& states);
  void Destroy();

 private:
  IStoreActiveItem& m_owner;
  StoreProducts m_products;
};

}  // namespace mirrowen
