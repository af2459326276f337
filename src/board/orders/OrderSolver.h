#pragma once

#include "board/orders/AbstractOrdersManager.h"

namespace mirrowen {

class LegacyOrdersManager;

// Brings a customer to every free slot of a board with the legacy order settings. When all slots pause at
// once, one of them is let off.
class OrderSolver final : public AbstractOrderSolver {
 public:
  explicit OrderSolver(LegacyOrdersManager& orderManager) : m_orderManager(orderManager) {}

  void Evaluate() override;
  // False while the last one who was called still waits.
  bool CreateCallACustomerOrder() override;

 private:
  bool bringProceduralOrder(GameplayOrderSlot& slot);
  void endCooldowns();
  void letOneOff();

  LegacyOrdersManager& m_orderManager;
};

}  // namespace mirrowen
