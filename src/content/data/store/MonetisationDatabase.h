/*
 * Gathers the store's content in one object: seven tables that exist from construction on, and
 * four settings objects that are filled in later.
 */
#pragma once

#include "content/framework/VeskDatabase.h"

namespace mirrowen {

class AbstractStorePlacementDefinition;
class AbstractStorePresentationRuleDefinition;
class AbstractStorePricePointDefinition;
class AbstractStoreProductDefinition;
class MorningTriggerSettings;
class ShopDefinition;
class StoreAnalyticsSettings;
class StoreBankPopupSettings;
class StoreBoardItemResultItemDefinition;
class StoreOfferId;
class StoreValueCalloutSettings;

// The store: products, their prices, where they turn up and when.
class MonetisationDatabase : public VeskDatabase {
 public:
  // Explicit, so that a string never turns into a database by accident; without an argument the id
  // is the class name.
  explicit MonetisationDatabase(std::string id = "MonetisationDatabase");

  // The const keeps each table member from being pointed at another table after construction. It
  // also forces the constructor to set them in its initializer list.
  const Ref<VeskTable<StoreOfferId>> m_offerIds;
  const Ref<VeskTable<AbstractStorePlacementDefinition>> m_placements;
  const Ref<VeskTable<AbstractStorePricePointDefinition>> m_pricePoints;
  const Ref<VeskTable<AbstractStoreProductDefinition>> m_products;
  const Ref<VeskTable<AbstractStorePresentationRuleDefinition>> m_presentationRules;
  const Ref<VeskTable<StoreBoardItemResultItemDefinition>> m_boardItemResultDefinitions;
  Ref<StoreBankPopupSettings> m_bankSettings;
  Ref<MorningTriggerSettings> m_morningTriggerSettings;
  Ref<StoreValueCalloutSettings> m_valueCalloutSettings;
  Ref<StoreAnalyticsSettings> m_storeAnalyticsSettings;
  // Members are initialised in the order of declaration, so this table is created last.
  const Ref<VeskTable<ShopDefinition>> m_shopDefinitions;
  MIRROWEN_RECORD(MonetisationDatabase, VeskDatabase)
};

}  // namespace mirrowen
