/*
 * Keeps the registered products and, among them, the active ones. Products don't enter the active
 * list by themselves: UpdateProductsState compares each product's own state with the list,
 * corrects the list, and tells the registry and the listeners. Lookups by guid, id, offer or
 * placement read these lists. A finished purchase goes to the registry, then to the product, which
 * is evaluated again if it's still active.
 */
#include "store/framework/StoreManagerProducts.h"

#include "content/data/store/StoreOfferId.h"
#include "content/data/store/StoreProductFeatures.h"
#include "engine/TypeName.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"
#include "store/framework/CompositeProducts.h"
#include "store/framework/ProductFeatures.h"
#include "store/framework/StoreManager.h"

namespace mirrowen {

// Those that are filled anew on some day keep until then what they had.
void StoreManagerProducts::StartupEvaluation() {
  // Loops over a copy, because an evaluation can lead back to UpdateProductsState and change
  // m_active on the way.
  for (const auto& product : StoreProducts(m_active)) {
    const auto* composite = dynamic_cast<const AbstractCompositeProduct*>(product.get());
    if (composite && composite->PendingStructureChange() &&
        !GetParentWithFeature<ReEvaluateOnRefreshProductFeatureDefinition>(product.get())) {
      m_store.Evaluator.Evaluate(*product, {.IsInitialEvaluation = true, .IsStructureEvaluation = true});
    }
  }
}

void StoreManagerProducts::UpdateActiveProducts() {
  for (const auto& product : StoreProducts(m_active)) product->Update();
}

static std::string describe(const AbstractStoreProduct& product) {
  return typeName(typeid(product)) + " id: " + product.id() + ", guid " + product.guid().toString() +
         ", isActive: " + (product.IsActive() ? "True" : "False");
}

void StoreManagerProducts::RegisterProducts(const StoreProducts& products) {
  for (const auto& product : products) {
    // UpdateProductsState registers its products on each call, so meeting the same object again is
    // normal; only a different one with a taken id is an error.
    if (contains(m_all, product)) continue;
    const auto known =
        std::ranges::find_if(m_all, [&](const auto& other) { return other->id() == product->id(); });
    if (known == m_all.end()) {
      m_all.push_back(product);
    } else {
      Log::Error("A product with id " + product->id() +
                 " is already registered.\nAttempting to register product: " + describe(*product) +
                 "\nExisting product: " + describe(**known));
    }
  }
}

void StoreManagerProducts::UnregisterProducts(const StoreProducts& products) {
  for (const auto& product : products) {
    std::erase(m_all, product);
    std::erase(m_active, product);
  }
  // Destroyed only after the whole group has left both lists, so that no lookup made meanwhile
  // finds one of them.
  for (const auto& product : products) product->Destroy();
}

bool StoreManagerProducts::UpdateProductsState(const StoreProducts& products) {
  RegisterProducts(products);
  StoreProducts activated;
  bool isAnyActive = false, hasChanged = false;
  for (const auto& product : products) {
    const auto known = std::ranges::find(m_active, product);
    isAnyActive |= product->IsActive();
    // Skips products whose state and listing agree. With A active but unlisted, B inactive but
    // listed and C active and listed, A is added, B is removed and reported to the registry, C is
    // left alone, and the result is true.
    if (product->IsActive() == (known != m_active.end())) continue;
    hasChanged = true;
    if (product->IsActive()) {
      m_active.push_back(product);
      activated.push_back(product);
    } else {
      m_active.erase(known);
      m_store.Registry.RegisterDeactivate(*product);
    }
  }
  // Told after the loop, when m_active is up to date; a listener that changes the list can't then
  // invalidate the iterator used above.
  for (const auto& product : activated) onProductActivated.tell(*product);
  if (hasChanged) m_store.RegisterChange();
  return isAnyActive;
}

void StoreManagerProducts::RegisterPurchaseComplete(AbstractStoreProduct& product) {
  // Keeps the product alive to the end, even if OnPurchase or the evaluation makes its holders
  // drop it.
  const Ref<AbstractStoreProduct> sold(&product);
  m_store.Registry.RegisterPurchase(product);
  product.OnPurchase();
  if (product.IsActive()) m_store.Evaluator.Evaluate(product, {.IsPurchaseEvaluation = true});
  m_store.RegisterChange();
}

template <class F>
static AbstractStoreProduct* findProduct(const StoreProducts& products, F matches) {
  const auto found = std::ranges::find_if(products, matches);
  return found == products.end() ? nullptr : found->get();
}

AbstractStoreProduct* StoreManagerProducts::GetProduct(const Guid& guid) const {
  // Several products can be made from one definition. A product's own guid wins, then an active
  // product made from the definition with this guid, then the first registered one.
  if (auto* product = findProduct(m_all, [&](const auto& p) { return p->guid() == guid; })) return product;
  const auto isMadeFrom = [&](const auto& product) { return product->Definition().guid() == guid; };
  if (auto* product = findProduct(m_active, isMadeFrom)) return product;
  return findProduct(m_all, isMadeFrom);
}

AbstractStoreProduct* StoreManagerProducts::GetProduct(const std::string& id) const {
  if (auto* product = findProduct(m_all, [&](const auto& p) { return p->id() == id; })) return product;
  const auto isMadeFrom = [&](const auto& product) { return product->Definition().id() == id; };
  if (auto* product = findProduct(m_active, isMadeFrom)) return product;
  return findProduct(m_all, isMadeFrom);
}

AbstractStoreProduct* StoreManagerProducts::GetProduct(const CmsId& id) const {
  AbstractStoreProduct* product = GetProduct(id.m_Guid);
  return product ? product : GetProduct(id.m_Id);
}

AbstractStoreProduct* StoreManagerProducts::GetOfferProduct(const StoreOfferId& offer) const {
  AbstractStoreProduct* last = nullptr;
  for (const auto& product : m_all) {
    const auto* feature = product->GetFeature<ProductFeatureOfferId>();
    if (!feature || feature->OfferId() != &offer) continue;
    if (product->IsActive()) return product.get();
    last = product.get();
  }
  // With no active product the last registered match is returned, so GetOfferStock can still read
  // its stock; null means that no registered product carries the offer.
  return last;
}

static StoreProducts inPlacement(const StoreProducts& products, const AbstractStorePlacement& placement) {
  StoreProducts found;
  std::ranges::copy_if(products, std::back_inserter(found), [&](const auto& product) {
    return product->HasPlacementFeature(placement);
  });
  return found;
}

StoreProducts StoreManagerProducts::GetProductsForPlacement(const AbstractStorePlacement& placement) const {
  return inPlacement(m_all, placement);
}

StoreProducts StoreManagerProducts::GetActiveProductsForPlacement(
    const AbstractStorePlacement& placement) const {
  return inPlacement(m_active, placement);
}

}  // namespace mirrowen
