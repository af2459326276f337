#include "store/framework/StoreHierarchyProductList.h"

#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"
#include "save/records/player/StoreProductStateRecords.h"
#include "store/framework/AbstractStoreProduct.h"
#include "store/framework/StoreConstructors.h"

namespace mirrowen {

StoreProducts StoreHierarchyProductList::GetProductsRecursive() const {
  StoreProducts all;
  for (const Ref<AbstractStoreProduct>& product : m_products) {
    all.push_back(product);
    const StoreProducts below = product->ProductList().GetProductsRecursive();
    all.insert(all.end(), below.begin(), below.end());
  }
  return all;
}

void StoreHierarchyProductList::ProcessProducts(
    const std::vector<AbstractStoreProductDefinition*>& definitions) {
  std::vector<const AbstractStoreProductDefinition*> known;
  for (AbstractStoreProductDefinition* definition : definitions) {
    if (!definition || contains(known, definition)) continue;
    known.push_back(definition);
    // A list that contains itself would have no end.
    bool isAbove = false;
    for (const IStoreActiveItem* item = &m_owner; item; item = item->Parent()) {
      const auto* product = dynamic_cast<const AbstractStoreProduct*>(item);
      isAbove |= product && &product->Definition() == definition;
    }
    if (isAbove) {
      Log::Error("Product " + definition->id() + " contains itself");
    } else if (Ref<AbstractStoreProduct> product = StoreConstructors::MakeProduct(*definition, m_owner)) {
      m_products.push_back(std::move(product));
    }
  }
}

void StoreHierarchyProductList::AddProducts(const StoreProducts& products) {
  StoreProducts all;
  for (const Ref<AbstractStoreProduct>& product : products) {
    if (product.get() == &m_owner) {
      Log::Error("Trying to add an owner to it's own child list");
    } else if (product->Parent() != &m_owner) {
      Log::Error("Trying to add a product that has a parent already.");
    } else if (!contains(all, product)) {
      all.push_back(product);
    }
  }
  for (const Ref<AbstractStoreProduct>& product : m_products) {
    if (!contains(all, product)) all.push_back(product);
  }
  m_products = std::move(all);
}

void StoreHierarchyProductList::RemoveProduct(const AbstractStoreProduct& product) {
  std::erase_if(m_products, [&](const auto& known) { return known == &product; });
}

std::vector<Ref<StoreProductStateDTO>> StoreHierarchyProductList::ToDto() const {
  std::vector<Ref<StoreProductStateDTO>> states;
  for (const Ref<AbstractStoreProduct>& product : m_products) {
    if (Ref<StoreProductStateDTO> state = product->ToDto()) states.push_back(std::move(state));
  }
  return states;
}

void StoreHierarchyProductList::LoadFromDto(const std::vector<Ref<StoreProductStateDTO>>& states) {
  for (const Ref<AbstractStoreProduct>& product : StoreProducts(m_products)) {
    const auto saved = std::ranges::find_if(
        states, [&](const auto& state) { return state && state->m_stateGuid == product->guid(); });
    product->FromDto(saved == states.end() ? nullptr : *saved);
  }
}

void StoreHierarchyProductList::Destroy() {
  for (const Ref<AbstractStoreProduct>& product : std::exchange(m_products, {})) product->Destroy();
}

}  // namespace mirrowen
