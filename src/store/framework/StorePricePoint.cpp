/*
 * Answers with the platform's metadata when there is any, and otherwise builds a stand-by from
 * content.
 */
#include "store/framework/StorePricePoint.h"

#include "services/Analytics.h"

namespace mirrowen {

StoreProductMetadata StorePricePoint::Metadata() const {
  if (m_storeMetadata) return *m_storeMetadata;
  StoreProductMetadata metadata{.localizedPriceString = "---",
                                .isoCurrencyCode = "USD",
                                .localizedTitle = m_definition->id() + ":m",
                                .localizedDescription = m_definition->id() + ":md"};
  // Content replaces the price, its text and the currency; title and description stay made from
  // the id.
  if (const StoreMetadata* known = m_definition->m_mockMetadata.get()) {
    metadata.localizedPriceString = known->m_priceString;
    metadata.isoCurrencyCode = known->m_currencyCode;
    metadata.localizedPrice = withoutNoise(known->m_localizedPrice);
  }
  return metadata;
}

void StorePricePoint::UpdateMetadata(std::optional<StoreProductMetadata> metadata) {
  m_storeMetadata = std::move(metadata);
  // Raised even when the new metadata equals the old.
  onMetadataChanged.raise();
}

}  // namespace mirrowen
