#include "store/framework/StorePricePoint.h"

#include "services/Analytics.h"

namespace mirrowen {

StoreProductMetadata StorePricePoint::Metadata() const {
  if (m_storeMetadata) return *m_storeMetadata;
  const StoreMetadata* known = m_definition->m_mockMetadata.get();
  if (!known) return {"---", "USD", 0};
  return {known->m_priceString, known->m_currencyCode, withoutNoise(known->m_localizedPrice)};
}

}  // namespace mirrowen
