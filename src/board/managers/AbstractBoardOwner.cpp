/*
 * Answers a board's questions about customers, orders and reward currency from content. The lists
 * of customers and the currency come from the board's own definition, and without one they are
 * empty or None. Single customers and orders are looked up by id in the whole content.
 */
#include "board/managers/AbstractBoardOwner.h"

#include "board/managers/IBoardManager.h"
#include "content/CMSService.h"
#include "content/data/currency/CurrencyAmount.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/orders/ProgressionDatabase.h"

namespace mirrowen {

// Sets just this side of the link; BoardManager::SetBoardOwner sets both and calls this.
void AbstractBoardOwner::SetBoardManagerReference(IBoardManager* board) { m_boardManagerReference = board; }

static std::vector<CoreCustomerDefinition*> present(
    const std::vector<VeskItemReference<CoreCustomerDefinition>>& customers) {
  auto rows = ExtractValues(customers);
  // References that lead to no customer come out as null and are dropped here, so neither list has
  // null rows.
  std::erase(rows, nullptr);
  return rows;
}

std::vector<CoreCustomerDefinition*> AbstractBoardOwner::Customers_GetAvailable() const {
  const BoardDefinition* board = definition();
  if (!board || !board->m_customers) return {};
  return present(board->m_customers->m_availableCustomers);
}

std::vector<CoreCustomerDefinition*> AbstractBoardOwner::Customers_GetTimed() const {
  const BoardDefinition* board = definition();
  if (!board || !board->m_customers) return {};
  return present(board->m_customers->m_timedCustomers);
}

// Finds also customers that are on neither list of this board.
CoreCustomerDefinition* AbstractBoardOwner::Customers_GetById(const std::string& id) const {
  return CMS::gameplay()->m_coreCustomers->GetById(id);
}

CustomerOrderDefinition* AbstractBoardOwner::GetOrderById(const std::string& id) const {
  const ProgressionDatabase* content = CMS::progression();
  return content ? content->m_orders->GetById(id) : nullptr;
}

CurrencyId AbstractBoardOwner::GetDefaultRewardCurrency() const {
  const BoardDefinition* board = definition();
  return board ? board->m_defaultRewardCurrency : CurrencyId::None;
}

}  // namespace mirrowen
