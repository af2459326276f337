#pragma once

#include <optional>
#include <string>

#include "content/data/store/PricePointDefinitions.h"
#include "engine/Event.h"

namespace mirrowen {

// What the platform's store says of something that it sells.
struct StoreProductMetadata {
  std::string localizedPriceString;
  std::string isoCurrencyCode;
  double localizedPrice = 0;
  std::string localizedTitle;
  std::string localizedDescription;
};

// A price in real money: what content thinks of it until the platform's store has answered.
class StorePricePoint final : public Object {
 public:
  explicit StorePricePoint(const StorePricePointDefinition& definition) : m_definition(&definition) {}

  // Whoever shows the price looks again.
  Event<> onMetadataChanged;

  const Guid& guid() const { return m_definition->guid(); }
  const std::string& StoreId() const { return m_definition->m_storeId; }
  int32_t ValueInCents() const { return m_definition->m_valueInUsdCents; }
  StoreProductMetadata Metadata() const;
  // Without any, what content thinks counts again.
  void UpdateMetadata(std::optional<StoreProductMetadata> metadata);

 private:
  const Ref<const StorePricePointDefinition> m_definition;
  std::optional<StoreProductMetadata> m_storeMetadata;
};

}  // namespace mirrowen
