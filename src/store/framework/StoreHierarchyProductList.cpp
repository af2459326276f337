/*
 * Keeps the children of a rule or a product in order. ProcessProducts makes them from content, and
 * LoadFromDto then hands each its saved record, so it has to come second. Finished products are
 * placed through InsertProduct, which refuses one with another parent and moves one that is here
 * already. The list shares ownership of its children, while the searches only lend a plain
 * pointer.
 */
#include "store/framework/StoreHierarchyProductList.h"

#include <algorithm>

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

template <class F>
static AbstractStoreProduct* findChild(const StoreProducts& products, F matches) {
  const auto found = std::ranges::find_if(products, matches);
  return found == products.end() ? nullptr : found->get();
}

AbstractStoreProduct* StoreHierarchyProductList::GetProduct(
    const AbstractStoreProductDefinition& definition) const {
  return findChild(m_products, [&](const auto& product) { return &product->Definition() == &definition; });
}

AbstractStoreProduct* StoreHierarchyProductList::GetProduct(const Guid& guid) const {
  return findChild(m_products, [&](const auto& product) { return product->guid() == guid; });
}

AbstractStoreProduct* StoreHierarchyProductList::GetProduct(const std::string& id) const {
  return findChild(m_products, [&](const auto& product) { return product->id() == id; });
}

void StoreHierarchyProductList::ProcessProducts(
    const std::vector<AbstractStoreProductDefinition*>& definitions) {
  std::vector<const AbstractStoreProductDefinition*> known;
  for (AbstractStoreProductDefinition* definition : definitions) {
    if (!definition || contains(known, definition)) continue;
    known.push_back(definition);
    // A list that contains itself would have no end.
    bool isAbove = false;
    // Climbs from the owner itself to the top, so a longer circle is caught as well: if A holds B
    // and B's content names A, the walk from B finds A. A rule on the way isn't a product and is
    // passed over.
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

void StoreHierarchyProductList::InsertProduct(int32_t index, Ref<AbstractStoreProduct> product) {
  if (product.get() == &m_owner) return Log::Error("Trying to add an owner to it's own child list");
  if (product->Parent() != &m_owner) return Log::Error("Trying to add a product that has a parent already.");
  const auto count = int32_t(m_products.size());
  // A product that isn't here gives from == count, which is how isHere tells the two cases apart.
  const auto from = int32_t(std::ranges::find(m_products, product) - m_products.begin());
  const bool isHere = from < count;
  // A new product may go behind the last one; one that is here can only name a place that is
  // taken. With three products, index 9 becomes 3 for a new one and 2 for one that is here.
  int32_t to = std::clamp(index, 0, isHere ? count - 1 : count);
  if (isHere && to == from) return;
  if (isHere) m_products.erase(m_products.begin() + from);
  // Erasing moved all behind it one place forward. In A B C D, moving A to 2 leaves B C D, where C
  // now stands at 1, so the result is B A C D.
  if (isHere && from < to) --to;
  m_products.insert(m_products.begin() + to, std::move(product));
}

void StoreHierarchyProductList::AddProduct(const Ref<AbstractStoreProduct>& product) {
  InsertProduct(int32_t(m_products.size()), product);
}

void StoreHierarchyProductList::AddProducts(StoreProducts products) {
  // With A B C here, adding C and A moves C to 0. A then stands at 1 already, its step changes
  // nothing, and the order is C A B.
  for (size_t i = 0; i < products.size(); ++i) InsertProduct(int32_t(i), products[i]);
}

void StoreHierarchyProductList::RemoveProduct(const AbstractStoreProduct& product) {
  std::erase_if(m_products, [&](const auto& known) { return known == &product; });
}

void StoreHierarchyProductList::RemoveProducts(StoreProducts products) {
  // The parameter is a copy, so RemoveAllProducts can pass m_products itself although this loop
  // erases from it.
  for (const Ref<AbstractStoreProduct>& product : products) RemoveProduct(*product);
}

std::vector<Ref<StoreProductStateDTO>> StoreHierarchyProductList::ToDto() const {
  std::vector<Ref<StoreProductStateDTO>> states;
  for (const Ref<AbstractStoreProduct>& product : m_products) {
    // A product may have nothing to save. It then leaves no record, and loading hands it null.
    if (Ref<StoreProductStateDTO> state = product->ToDto()) states.push_back(std::move(state));
  }
  return states;
}

void StoreHierarchyProductList::LoadFromDto(const std::vector<Ref<StoreProductStateDTO>>& states) {
  for (const Ref<AbstractStoreProduct>& product : StoreProducts(m_products)) {
    // Matched by guid and not by position, so records find their products even when the order has
    // changed.
    const auto saved = std::ranges::find_if(
        states, [&](const auto& state) { return state && state->m_stateGuid == product->guid(); });
    product->FromDto(saved == states.end() ? nullptr : *saved);
  }
}

void StoreHierarchyProductList::Destroy() {
  // The list is empty before the first Destroy, so whoever looks at it meanwhile finds no child
  // that is half gone. The loop's own list keeps them alive until it ends.
  for (const Ref<AbstractStoreProduct>& product : std::exchange(m_products, {})) product->Destroy();
}

}  // namespace mirrowen
