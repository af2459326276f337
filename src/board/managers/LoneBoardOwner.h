#pragma once

#include "board/managers/IBoardOwner.h"

namespace mirrowen {

// Of a board that is played on its own, without the level or the event that it is made for: its customers
// come one after the other, as for a beginner.
class LoneBoardOwner final : public Object, public IBoardOwner, public IOrderDataProvider {
 public:
  explicit LoneBoardOwner(BoardDefinition& definition) : m_definition(&definition) {}

  BoardId boardId() const override;
  std::string boardTrackingId() const override { return boardId().id; }
  BoardDefinition* definition() const override { return m_definition.get(); }
  IOrderDataProvider& OrderDataProvider() override { return *this; }
  IBoardManager* boardManagerReference() const override { return m_board.get(); }
  void SetBoardManagerReference(IBoardManager* board) override;

  std::vector<CoreCustomerDefinition*> Customers_GetAvailable() const override;
  std::vector<CoreCustomerDefinition*> Customers_GetTimed() const override {
    return Customers_GetAvailable();
  }
  CoreCustomerDefinition* Customers_GetById(const std::string& id) const override;
  int32_t GetCurrentActiveOrderLimit() const override { return -1; }
  PlayerLevelProceduralOrderMode Procedural_OrdersMode() const override;
  int32_t Queue_GetCurrentLevel() const override { return 0; }
  std::vector<AbstractCustomerOrderDefinition*> Queue_GetLevelOrders(int32_t) const override { return {}; }
  std::vector<CustomerOrderDefinition*> Narrative_GetAllOrders() const override { return {}; }
  std::vector<CustomerOrderDefinition*> GetAllDefinedOrders() const override { return {}; }
  CustomerOrderDefinition* GetOrderById(const std::string&) const override { return nullptr; }
  CurrencyId GetDefaultRewardCurrency() const override;

 private:
  const Weak<BoardDefinition> m_definition;
  Weak<IBoardManager> m_board;
};

}  // namespace mirrowen
