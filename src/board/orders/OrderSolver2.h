#pragma once

#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/OrdersQueueManager.h"

namespace mirrowen {

class OrdersManager2;
struct ItemEffortRecord;

// Brings a customer to every free slot: first those with the orders written for the player's level, then
// others, with orders made up from what the player can make by now.
class OrderSolver2 final : public AbstractOrderSolver {
 public:
  explicit OrderSolver2(OrdersManager2& orderManager) : m_orderManager(orderManager) {}

  void Evaluate() override;

  // What an order of that kind asks for now, of all that fewer customers than `others` want already; nothing
  // when no choice of items takes the effort that it should.
  std::vector<GameEntityDefinition*> GetEntitiesForGenerationSetting(const OrderGenerationSettings& setting,
                                                                     size_t others) const;

 private:
  // What is let go, one after the other, when nothing is left to choose from.
  enum class Rules { UseEverything, DisablePotentialPaths, DisableDifficulties, DisableLastUsedPath };
  using Records = std::vector<const ItemEffortRecord*>;

  bool HandleProceduralOrders(GenericOrderSlot& slot);
  // By rising effort.
  Records BuildPotentialRecords(const OrderGenerationSettings& setting, Rules rules) const;
  OrdersQueueManager::MergePaths BuildExcludedMergePaths(const OrderGenerationSettings& setting,
                                                         Rules rules) const;

  OrdersManager2& m_orderManager;
};

}  // namespace mirrowen
