/*
 * Lists the fields of the progression database and creates its seven tables. The constructor hands
 * the id to VeskDatabase first, then keeps what addTable returns for each table name in a const
 * member, so no table can be swapped later. The experience settings are a single record, not a
 * table, and the constructor doesn't set them.
 */
#include "content/data/orders/ProgressionDatabase.h"

#include "content/data/orders/CallACustomerSettings.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/orders/OrderGenerationSettings.h"
#include "content/data/orders/OrderSettings.h"
#include "content/data/orders/PlayerLevels.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// A table whose rows can be of several classes names the union for its row type: m_orders, for
// one, uses the union that lists story and timed orders.
MIRROWEN_FIELDS(ProgressionExperienceSettings, FIELD(0, m_experienceTimeline))

MIRROWEN_FIELDS(ProgressionDatabase,
                FIELD(1, m_playerLevelProgression).of(PlayerLevelDataDefinitionInheritance),
                FIELD(2, m_playerLevelDefinitions).of(PlayerLevelDefinitionInheritance),
                FIELD(4, m_orderSettings).of(AbstractOrderSettingsInheritance),
                FIELD(5, m_orderSlotDefinitions).of(CustomerOrderSlotDefinitionInheritance),
                FIELD(6, m_orders).of(CustomerOrderDefinitionInheritance),
                FIELD(7, m_callACustomerSettings),
                FIELD(8, m_orderGenerationSettings),
                FIELD(3, m_experienceSettings))

ProgressionDatabase::ProgressionDatabase(std::string id)
    : VeskDatabase(std::move(id)),
      m_playerLevelProgression(addTable<PlayerLevelDataDefinition>("playerLevelProgression")),
      m_playerLevelDefinitions(addTable<PlayerLevelDefinition>("playerLevelDefinitions")),
      m_orderSettings(addTable<AbstractOrderSettings>("orderSettings")),
      m_orderSlotDefinitions(addTable<CustomerOrderSlotDefinition>("orderSlotDefinitions")),
      m_orders(addTable<CustomerOrderDefinition>("orders")),
      m_callACustomerSettings(addTable<CallACustomerSettings>("callACustomerSettings")),
      m_orderGenerationSettings(addTable<OrderGenerationSettings>("orderGenerationSettings")) {}

}  // namespace mirrowen
