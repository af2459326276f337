#pragma once

#include <string>

#include "board/orders/GameplayOrder.h"

namespace mirrowen {

class CustomerOrderSlotDefinition;
class CustomerTimedProceduralOrderSlotDefinition;
class GameplayOrderCooldownDto;
class OrderCooldownSettings;

// The pause of a slot, or of a whole schedule of customers.
class GameplayOrderCooldown final : public Object {
 public:
  // Without settings it is over at once.
  GameplayOrderCooldown(std::string id, OrderCooldownSettings* definition);

  const std::string id;
  const Weak<OrderCooldownSettings> definition;
  int32_t itemsCompleted = 0;  // orders since the last one
  DateTime startTime;

  bool IsRunning() const { return m_isRunning; }
  void Start(DateTime now) {
    startTime = now;
    m_isRunning = true;
  }
  void Stop() {
    m_isRunning = false;
    itemsCompleted = 0;
  }
  TimeSpan length() const;
  bool isOver(DateTime now) const { return now - startTime >= length(); }

  Ref<GameplayOrderCooldownDto> ToDto() const;
  void FromDto(const GameplayOrderCooldownDto& dto);

 private:
  bool m_isRunning = false;
};

// A customer's place at a board.
class GameplayOrderSlot : public Object {
 public:
  explicit GameplayOrderSlot(std::string id, CustomerOrderSlotDefinition* definition = nullptr);

  // By which saved orders and content find it.
  const std::string& id() const { return m_id; }
  CustomerOrderSlotDefinition* definition() const { return m_definition.get(); }

  // Perhaps a completed one.
  GameplayOrder* order() const { return m_order.get(); }
  void setOrder(Ref<GameplayOrder> order);
  bool hasOpenOrder() const { return m_order && !m_order->isCompleted(); }

  // Null where slots don't pause.
  Ref<GameplayOrderCooldown> cooldown;
  bool isCoolingDown() const { return cooldown && cooldown->IsRunning(); }

  // Whether customers can come to it.
  virtual bool IsAvailable() const { return true; }

 private:
  const std::string m_id;
  const Weak<CustomerOrderSlotDefinition> m_definition;
  Ref<GameplayOrder> m_order;
};

// A slot without any content of its own.
class GenericOrderSlot final : public GameplayOrderSlot {
 public:
  using GameplayOrderSlot::GameplayOrderSlot;

  bool IsAvailable() const override { return !hasOpenOrder(); }
};

// Where timed customers come, one after the other.
class GameplayTimedProceduralOrderSlot : public GameplayOrderSlot {
 public:
  GameplayTimedProceduralOrderSlot(std::string id, CustomerTimedProceduralOrderSlotDefinition& definition);

  const Weak<CustomerTimedProceduralOrderSlotDefinition> timedDefinition;
  // While the conditions of the schedule hold.
  bool isEnabled = true;

  // Not on levels of the player without orders that are made up.
  bool IsAvailable() const override;
};

// Where a customer sits whom the player called.
class CallACustomerOrderSlot final : public GameplayTimedProceduralOrderSlot {
 public:
  static constexpr const char* CALL_A_CUSTOMER_SLOT_ID = "call_a_customer";

  explicit CallACustomerOrderSlot(CustomerTimedProceduralOrderSlotDefinition& definition)
      : GameplayTimedProceduralOrderSlot(CALL_A_CUSTOMER_SLOT_ID, definition) {}
};

}  // namespace mirrowen
