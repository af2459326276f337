/*
 * Lets one object serve as both the owner of a board and the source of its order data, with a weak
 * link back to the board's manager.
 */
#pragma once

#include "board/managers/IBoardOwner.h"

namespace mirrowen {

// What every owner answers the same way: from the content of the board.
class AbstractBoardOwner : public IBoardOwner, public IOrderDataProvider {
 public:
  // The provider is the owner itself, so the reference is good as long as the owner lives.
  IOrderDataProvider& OrderDataProvider() override { return *this; }
  IBoardManager* boardManagerReference() const override { return m_boardManagerReference.get(); }
  void SetBoardManagerReference(IBoardManager* board) override;

  std::vector<CoreCustomerDefinition*> Customers_GetAvailable() const override;
  std::vector<CoreCustomerDefinition*> Customers_GetTimed() const override;
  CoreCustomerDefinition* Customers_GetById(const std::string& id) const override;
  CustomerOrderDefinition* GetOrderById(const std::string& id) const override;
  CurrencyId GetDefaultRewardCurrency() const override;

 protected:
  // Protected, so that outside code cannot delete an owner through this type.
  ~AbstractBoardOwner() = default;

 private:
  Weak<IBoardManager> m_boardManagerReference;
};

}  // namespace mirrowen
