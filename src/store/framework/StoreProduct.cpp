#include "store/framework/StoreProduct.h"

#include "content/data/store/PricePointDefinitions.h"
#include "foundation/Injection.h"
#include "store/framework/StoreManager.h"

namespace mirrowen {

StoreProduct::StoreProduct(StoreProductDefinition& definition, IStoreActiveItem* parent)
    : AbstractStoreProduct(definition, parent), m_cost(definition.m_cost), m_rewards(definition.m_rewards) {}

StorePricePoint* StoreProduct::PricePoint() const {
  const auto* cost = Cost<RealCostDefinition>();
  const auto& store = Injection::Need<StoreManager>();
  return cost ? store.PricePoints.GetPricePoint(cost->m_pricePoint.value()) : nullptr;
}

int32_t StoreProduct::ValueInCents() const {
  const StorePricePoint* pricePoint = PricePoint();
  return pricePoint ? pricePoint->ValueInCents() : 0;
}

}  // namespace mirrowen
