#pragma once

#include "board/managers/AbstractBoardOwner.h"
#include "content/data/gameplay/BoardDefinitions.h"

namespace mirrowen {

// Of a board that is played on its own, without the level or the event that it is made for: its customers
// come one after the other, as for a beginner.
class LoneBoardOwner final : public Object, public AbstractBoardOwner {
 public:
  explicit LoneBoardOwner(BoardDefinition& definition) : m_definition(&definition) {}

  BoardId boardId() const override;
  std::string boardTrackingId() const override { return boardId().id; }
  BoardDefinition* definition() const override { return m_definition.get(); }

  std::vector<CoreCustomerDefinition*> Customers_GetTimed() const override {
    return Customers_GetAvailable();
  }
  int32_t GetCurrentActiveOrderLimit() const override { return -1; }
  PlayerLevelProceduralOrderMode Procedural_OrdersMode() const override;
  int32_t Queue_GetCurrentLevel() const override { return 0; }
  std::vector<AbstractCustomerOrderDefinition*> Queue_GetLevelOrders(int32_t) const override { return {}; }
  std::vector<CustomerOrderDefinition*> Narrative_GetAllOrders() const override { return {}; }
  std::vector<CustomerOrderDefinition*> GetAllDefinedOrders() const override { return {}; }
  CustomerOrderDefinition* GetOrderById(const std::string&) const override { return nullptr; }

 private:
  const Weak<BoardDefinition> m_definition;
};

}  // namespace mirrowen
