#pragma once

#include "board/orders/AbstractOrdersManager.h"

namespace mirrowen {

// Customers who can't wait for ever. They come to a place of their own, one after the other and with pauses,
// as the schedules of the board say: each has a list of customers that comes round a number of times, and
// perhaps a long pause until the next schedule. After the last schedule, its last customer keeps coming.
class TimedOrderManager final : public ITimedOrderManager {
 public:
  using Schedule = TimedProceduralOrderScheduleMappingItem;

  explicit TimedOrderManager(AbstractOrdersManager& parent) : m_parent(parent) {}

  GameplayTimedProceduralOrderSlot* timedSlot() const override { return m_timedOrderSlot.get(); }
  Schedule* currentTimedOrderSchedule() const override;
  // The customer gives up, and another one comes after the pause.
  void TimeoutOrder(GameplayOrder& order) override;
  std::vector<RewardModifierDefinition*> GetRewardModifiers() const override;
  void ResetTimedCustomerSlotCooldown() override;
  void CancelTimedCustomerScheduleCooldown() override;
  void ResetTimedCustomerSchedules() override;

  void OnLoadModel(OrdersModel& model) override;
  void OnRegisterChange(OrdersModel& model, std::vector<Ref<GameplayOrderDto>>& activeOrders) override;
  void OnDestroy() override;
  void OnEvaluate() override;
  void OnCompleteOrder(GameplayOrder& order) override;
  void OnStoreInitialised() override;
  std::vector<GameplayOrderSlot*> GetSlots() const override;

 private:
  const std::vector<Ref<Schedule>>& schedules() const;
  // The first from that place on that the player hasn't been through; if there is none, all stays as it is.
  void startSchedule(size_t first);
  void startNextSchedule();
  // The last customer has gone, and the pause is over.
  void moveOn(DateTime now);
  void refreshSlot();
  void watch(TimedProceduralGameplayOrder& order, DateTime now);
  bool isLegacy() const;
  bool canComeHere() const;
  void bringCustomer(DateTime now);
  void presentOffers(bool wasHere);
  void withdrawOffers();

  AbstractOrdersManager& m_parent;
  TimedOrdersProgressDto m_timedOrdersProgress;
  Ref<GameplayTimedProceduralOrderSlot> m_timedOrderSlot;
  Ref<GameplayOrderCooldown> m_scheduleCooldown;  // during the pause after a schedule
  std::vector<Weak<const AbstractStorePresentationRuleDefinition>> m_ownOffers;  // only there for his time
};

}  // namespace mirrowen
