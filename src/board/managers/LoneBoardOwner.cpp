#include "board/managers/LoneBoardOwner.h"

#include "board/managers/IBoardManager.h"
#include "content/CMSService.h"
#include "content/data/currency/CurrencyAmount.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/orders/PlayerLevels.h"

namespace mirrowen {

// The market is always there; when it is played on its own, that is another one.
BoardId LoneBoardOwner::boardId() const { return "lone/" + (m_definition ? m_definition->id() : ""); }

void LoneBoardOwner::SetBoardManagerReference(IBoardManager* board) { m_board = board; }

std::vector<CoreCustomerDefinition*> LoneBoardOwner::Customers_GetAvailable() const {
  const auto* customers = m_definition ? m_definition->m_customers.get() : nullptr;
  return customers ? ExtractValues(customers->m_availableCustomers) : std::vector<CoreCustomerDefinition*>();
}

CoreCustomerDefinition* LoneBoardOwner::Customers_GetById(const std::string& id) const {
  return CMS::gameplay()->m_coreCustomers->GetById(id);
}

PlayerLevelProceduralOrderMode LoneBoardOwner::Procedural_OrdersMode() const {
  return PlayerLevelProceduralOrderMode::Enabled;
}

CurrencyId LoneBoardOwner::GetDefaultRewardCurrency() const {
  return m_definition ? m_definition->m_defaultRewardCurrency : CurrencyId::None;
}

}  // namespace mirrowen
