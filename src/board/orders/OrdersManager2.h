#pragma once

#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/OrdersQueueManager.h"
#include "services/AnalyticsEvents.h"

namespace mirrowen {

class OrderSolver2;

// The customers of a board with the default order settings: each of its slots takes whatever order comes
// next.
class OrdersManager2 final : public AbstractOrdersManager {
 public:
  OrdersManager2();
  ~OrdersManager2() override;

  OrdersQueueManager& queueManager() { return m_queueManager; }
  AbstractOrderSolver& solver() const override;

  // Of the first slots, as many as the player's level allows, those without an open order.
  std::vector<GenericOrderSlot*> GetAvailableSlots() const;
  std::set<OrderSlotDifficulty> GetExcludedDifficulties(const GameplayOrderSlot& slot) const;
  // The path of the item that takes most effort; null when none of them can be rated.
  static GameplayMergePathDefinition* GetHardestEffortMergePathForOrder(const GameplayOrder& order);
  struct Orders2AnalyticsInfo {
    std::string customerType, generationName, effortRange, effortType;
    std::vector<CustomerOrderRequirement> requirements;
  };
  // How the order was made up; none for one that is written in content, or that doesn't wait for ever.
  std::optional<Orders2AnalyticsInfo> GetAnalyticsInfoForOrder(const GameplayOrder& order) const;
  // What the customers of that difficulty ask for now.
  OrdersQueueManager::MergePaths GetActiveMergePathsForDifficulty(OrderSlotDifficulty difficulty) const;

 protected:
  void OnInitialize() override;

  std::vector<GameplayOrderSlot*> ownSlots() const override;
  void load(OrdersModel& model) override;
  void save(OrdersModel& model) override { model.SetGenerationDto(m_queueManager.Save()); }
  void onCompleted(GameplayOrder& order) override;
  std::optional<OrderSlotDifficulty> difficultyOf(const GameplayOrderSlot& slot) const override;
  OrderOrigin originOf(const GameplayOrder& order) const override;

 private:
  std::vector<Ref<GenericOrderSlot>> m_slots;
  OrdersQueueManager m_queueManager;
  const Ref<OrderSolver2> m_orderSolver;
};

}  // namespace mirrowen
