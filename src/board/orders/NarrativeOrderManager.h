#pragma once

#include "board/orders/AbstractOrdersManager.h"

namespace mirrowen {

class StoryCustomerOrderDefinition;

// Story customers: one of them at a time has a place at the board. Others wait, pending, until the player
// takes their order. It also remembers which of the orders with an id were ever started and completed.
class NarrativeOrderManager final : public ISubOrderManager {
 public:
  static constexpr const char* NARRATIVE_SLOT_NAME = "NarrativeOrderSlot";

  explicit NarrativeOrderManager(AbstractOrdersManager& parent) : m_parent(parent) {}

  GenericOrderSlot& narrativeSlot() const { return *m_narrativeSlot; }
  // Completed or not; null before the first one.
  PredefinedNarrativeGameplayOrder* GetActiveStoryCustomer() const;

  std::vector<Ref<GameplayOrder>> GetCurrentPendingOrders() const;
  PredefinedNarrativeGameplayOrder* GetPendingOrderByDefinition(
      const CustomerOrderDefinition& definition) const;
  void RemovePendingOrder(GameplayOrder& order);

  // Completed ones were started too.
  bool IsIdentifiedOrderStarted(const std::string& id) const;
  bool IsIdentifiedOrderCompleted(const std::string& id) const;
  // And not completed yet.
  const std::vector<std::string>& GetStartedIdentifiedOrders() const { return m_startedOrders; }
  void StartOrder(const std::string& id);

  // Lets customers wait whose time in the story has come.
  void CheckForNewNarrativeOrders();

  void OnLoadModel(OrdersModel& model) override;
  void OnRegisterChange(OrdersModel& model, std::vector<Ref<GameplayOrderDto>>& activeOrders) override;
  void OnCompleteOrder(GameplayOrder& order) override;
  std::vector<GameplayOrderSlot*> GetSlots() const override { return {m_narrativeSlot.get()}; }

 private:
  bool canBegin(StoryCustomerOrderDefinition& definition) const;

  AbstractOrdersManager& m_parent;
  const Ref<GenericOrderSlot> m_narrativeSlot = make<GenericOrderSlot>(NARRATIVE_SLOT_NAME);
  std::vector<Ref<PredefinedNarrativeGameplayOrder>> m_pendingNarrativeOrders;
  std::vector<std::string> m_startedOrders, m_completedOrders;
};

}  // namespace mirrowen
