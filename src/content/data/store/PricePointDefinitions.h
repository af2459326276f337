#pragma once

#include "content/framework/VeskItem.h"
#include "content/framework/VeskTableItem.h"

namespace mirrowen {

// What the platform's store would say of a price, for when it says nothing.
class StoreMetadata : public VeskItem {
 public:
  std::string m_priceString;
  std::string m_title;
  std::string m_description;
  std::string m_currencyCode;
  float m_localizedPrice = 0;
  MIRROWEN_RECORD(StoreMetadata, VeskItem)
};

class AbstractStorePricePointDefinition : public VeskTableItem {
  MIRROWEN_RECORD(AbstractStorePricePointDefinition, VeskTableItem)

 protected:
  AbstractStorePricePointDefinition() = default;
};

// A price in real money, known to the platform's store under its store id.
class StorePricePointDefinition : public AbstractStorePricePointDefinition {
 public:
  std::string m_storeId;
  Ref<StoreMetadata> m_mockMetadata;
  int32_t m_valueInUsdCents = 0;
  MIRROWEN_RECORD(StorePricePointDefinition, AbstractStorePricePointDefinition)
};

extern const IVeskUnion AbstractStorePricePointDefinitionInheritance;

}  // namespace mirrowen
