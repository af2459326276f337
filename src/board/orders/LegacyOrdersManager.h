#pragma once

#include "board/orders/AbstractOrdersManager.h"

namespace mirrowen {

class OrderSolver;

// The customers of a board with the legacy order settings: what a slot is asked for depends on its
// definition, and after some orders it pauses.
class LegacyOrdersManager final : public AbstractOrdersManager {
 public:
  static constexpr const char* PREDEFINED_SLOT_NAME = "PredefinedOrderSlot";

  LegacyOrdersManager();
  ~LegacyOrdersManager() override;

  AbstractOrderSolver& solver() const override;
  CallACustomerOrderSlot* callACustomerSlot() const override { return m_callACustomerSlot.get(); }
  // Takes an order written for the player's level while nobody else is there. Null on boards without it.
  GenericOrderSlot* additionalPredefinedSlot() const { return m_additionalPredefinedSlot.get(); }
  // Of the first slots with a definition, as many as the player's level allows, those without an open order.
  std::vector<GameplayOrderSlot*> GetAvailableSlots() const;

 protected:
  void OnInitialize() override;

  std::vector<GameplayOrderSlot*> ownSlots() const override;
  void onCompleted(GameplayOrder& order) override;
  OrderOrigin originOf(const GameplayOrder& order) const override;
  std::optional<OrderSlotDifficulty> difficultyOf(const GameplayOrderSlot& slot) const override;

 private:
  std::vector<Ref<GameplayOrderSlot>> m_orderSlotsProcedural;
  Ref<GenericOrderSlot> m_additionalPredefinedSlot;
  Ref<CallACustomerOrderSlot> m_callACustomerSlot;
  const Ref<OrderSolver> m_orderSolver;
};

}  // namespace mirrowen
