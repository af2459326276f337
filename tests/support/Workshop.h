/*
 * Serves as both the owner of a board and the provider of its orders, so that a board can be
 * opened without an event behind it. Customers come from the content's board definition, while the
 * lists of fixed orders are empty and procedural orders are enabled. Its one piece of state is the
 * reference to the board's manager.
 */
#pragma once

#include "board/managers/IBoardOwner.h"
#include "content/CMSService.h"
#include "content/data/currency/CurrencyAmount.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/orders/PlayerLevels.h"

namespace mirrowen {

// Greet's workshop, as a running event would open it.
struct Workshop final : Object, IBoardOwner, IOrderDataProvider {
  BoardId boardId() const override { return BoardId{"workshop"}; }
  std::string boardTrackingId() const override { return "workshop"; }
  // Looked up at each call, so the content has to be loaded before anybody asks. The row's id
  // differs from the board's own id above.
  BoardDefinition* definition() const override {
    return CMS::gameplay()->m_boardDefinitions->GetById("toyWorkshop");
  }
  // The same object plays both parts, so the provider lives exactly as long as the owner.
  IOrderDataProvider& OrderDataProvider() override { return *this; }
  IBoardManager* boardManagerReference() const override { return board; }
  void SetBoardManagerReference(IBoardManager* reference) override { board = reference; }

  std::vector<CoreCustomerDefinition*> Customers_GetAvailable() const override {
    return ExtractValues(definition()->m_customers->m_availableCustomers);
  }
  // Makes no difference between timed customers and the others.
  std::vector<CoreCustomerDefinition*> Customers_GetTimed() const override {
    return Customers_GetAvailable();
  }
  // Searches all customers of the content, not just those of this board.
  CoreCustomerDefinition* Customers_GetById(const std::string& id) const override {
    return CMS::gameplay()->m_coreCustomers->GetById(id);
  }
  int32_t GetCurrentActiveOrderLimit() const override { return -1; }
  PlayerLevelProceduralOrderMode Procedural_OrdersMode() const override {
    return PlayerLevelProceduralOrderMode::Enabled;
  }
  int32_t Queue_GetCurrentLevel() const override { return 0; }
  // Empty for whichever level is asked for.
  std::vector<AbstractCustomerOrderDefinition*> Queue_GetLevelOrders(int32_t) const override { return {}; }
  std::vector<CustomerOrderDefinition*> Narrative_GetAllOrders() const override { return {}; }
  std::vector<CustomerOrderDefinition*> GetAllDefinedOrders() const override { return {}; }
  CustomerOrderDefinition* GetOrderById(const std::string&) const override { return nullptr; }
  CurrencyId GetDefaultRewardCurrency() const override { return CurrencyId::Coins; }

  // Null until SetBoardManagerReference() is called; a plain pointer that doesn't keep the manager
  // alive.
  IBoardManager* board = nullptr;
};

}  // namespace mirrowen
