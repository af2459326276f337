/*
 * Builds the store database and describes its fields. The constructor creates the seven tables,
 * each under its own name, through addTable of the base class, and leaves the four settings
 * objects alone. Tables whose rows can be of several types name the matching union in the field
 * list, while the offer ids have just one row type and need none.
 */
#include "content/data/store/MonetisationDatabase.h"

#include "content/data/shops/ShopDefinition.h"
#include "content/data/store/CompositeProducts.h"
#include "content/data/store/PresentationRuleDefinitions.h"
#include "content/data/store/PricePointDefinitions.h"
#include "content/data/store/StoreOfferId.h"
#include "content/data/store/StorePlacements.h"
#include "content/data/store/StoreProductDefinition.h"
#include "content/data/store/StoreSettings.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The numbers don't follow the order of the lines, so a member that is moved has to keep its
// number, and 12 is the first one above those in use. Only m_bankSettings is marked required();
// code that reads the other three settings has to reckon with their absence.
MIRROWEN_FIELDS(MonetisationDatabase,
                FIELD(8, m_offerIds),
                FIELD(1, m_placements).of(AbstractStorePlacementDefinitionInheritance),
                FIELD(2, m_pricePoints).of(AbstractStorePricePointDefinitionInheritance),
                FIELD(3, m_products).of(AbstractStoreProductDefinitionInheritance),
                FIELD(4, m_presentationRules).of(AbstractStorePresentationRuleDefinitionInheritance),
                FIELD(7, m_boardItemResultDefinitions).of(StoreBoardItemResultItemDefinitionInheritance),
                FIELD(5, m_bankSettings).required(),
                FIELD(9, m_morningTriggerSettings),
                FIELD(6, m_valueCalloutSettings),
                FIELD(10, m_storeAnalyticsSettings),
                FIELD(11, m_shopDefinitions).of(ShopDefinitionInheritance))

MonetisationDatabase::MonetisationDatabase(std::string id)
    : VeskDatabase(std::move(id)),
      m_offerIds(addTable<StoreOfferId>("offerIds")),
      m_placements(addTable<AbstractStorePlacementDefinition>("placements")),
      m_pricePoints(addTable<AbstractStorePricePointDefinition>("pricePoints")),
      m_products(addTable<AbstractStoreProductDefinition>("products")),
      m_presentationRules(addTable<AbstractStorePresentationRuleDefinition>("presentationRules")),
      m_boardItemResultDefinitions(
          addTable<StoreBoardItemResultItemDefinition>("boardItemResultDefinitions")),
      m_shopDefinitions(addTable<ShopDefinition>("shopDefinitions")) {}

}  // namespace mirrowen
