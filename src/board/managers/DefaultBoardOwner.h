#pragma once

#include "board/managers/IBoardOwner.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class PlayerLevelDefinition;

// The owner of the main board: its customers order by the player's level and the story.
class DefaultBoardOwner final : public IManager, public IBoardOwner, public IOrderDataProvider {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Initialize() override;
  void UnsubscribeFromEvents() override;
  void Destroy() override { m_boardManagerReference = nullptr; }

  BoardId boardId() const override { return BoardId::Default; }
  std::string boardTrackingId() const override { return BoardId::Default; }
  BoardDefinition* definition() const override;
  IOrderDataProvider& OrderDataProvider() override { return *this; }
  IBoardManager* boardManagerReference() const override { return m_boardManagerReference.get(); }
  void SetBoardManagerReference(IBoardManager* board) override;

  std::vector<CoreCustomerDefinition*> Customers_GetAvailable() const override;
  std::vector<CoreCustomerDefinition*> Customers_GetTimed() const override;
  CoreCustomerDefinition* Customers_GetById(const std::string& id) const override;
  int32_t GetCurrentActiveOrderLimit() const override;
  PlayerLevelProceduralOrderMode Procedural_OrdersMode() const override;
  int32_t Queue_GetCurrentLevel() const override;
  std::vector<AbstractCustomerOrderDefinition*> Queue_GetLevelOrders(int32_t level) const override;
  std::vector<CustomerOrderDefinition*> Narrative_GetAllOrders() const override;
  std::vector<CustomerOrderDefinition*> GetAllDefinedOrders() const override;
  CustomerOrderDefinition* GetOrderById(const std::string& id) const override;
  CurrencyId GetDefaultRewardCurrency() const override;

 private:
  Weak<IBoardManager> m_boardManagerReference;
};

}  // namespace mirrowen
