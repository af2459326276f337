#pragma once

#include "foundation/EventDispatcher.h"

namespace mirrowen {

class AbstractOrdersManager;
class GameplayOrder;

// What happens to the orders of a board. All on the meta game's bus.
struct AbstractOrdersModelEvent : IEvent {
  explicit AbstractOrdersModelEvent(AbstractOrdersManager& manager) : orderManager(&manager) {}
  AbstractOrdersManager* orderManager;
};
// An order came, was completed, or ran out of time.
struct ActiveOrdersChangedEvent : AbstractOrdersModelEvent {
  using AbstractOrdersModelEvent::AbstractOrdersModelEvent;
};
// A story customer waits for the player to take the order, or waits no more.
struct PendingOrdersChangedEvent : AbstractOrdersModelEvent {
  using AbstractOrdersModelEvent::AbstractOrdersModelEvent;
};

struct AbstractOrderEvent : AbstractOrdersModelEvent {
  AbstractOrderEvent(AbstractOrdersManager& manager, GameplayOrder& order)
      : AbstractOrdersModelEvent(manager), order(&order) {}
  GameplayOrder* order;
};
struct OrderActivatedEvent : AbstractOrderEvent {
  using AbstractOrderEvent::AbstractOrderEvent;
};
struct OrderUpdatedEvent : AbstractOrderEvent {
  using AbstractOrderEvent::AbstractOrderEvent;
};
struct OrderCompletedEvent : AbstractOrderEvent {
  using AbstractOrderEvent::AbstractOrderEvent;
};
// Told every second until the customer has left.
struct OrderTimedOutEvent : AbstractOrderEvent {
  using AbstractOrderEvent::AbstractOrderEvent;
};

// On the shell's bus: a customer's card has come, or has seen its order ready, served or run out of time for
// the first time.
struct CustomerOrderInitialisedEvent : IEvent {
  explicit CustomerOrderInitialisedEvent(GameplayOrder& order) : order(&order) {}
  GameplayOrder* order;
};
struct CustomerOrderUpdated : IEvent {
  explicit CustomerOrderUpdated(GameplayOrder& order) : order(&order) {}
  GameplayOrder* order;
};

}  // namespace mirrowen
