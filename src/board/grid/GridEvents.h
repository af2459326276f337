#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "foundation/EventDispatcher.h"

namespace mirrowen {

class GameEntity;
class IGridHandler;

// A board is open and can be played on.
struct GridHandlerActivatedEvent : IEvent {
  IGridHandler* handler = nullptr;
  bool disableAnalytics = false;  // it only came back from the preview of an item
};
// It leaves.
struct GridHandlerDeactivatedEvent : IEvent {
  IGridHandler* handler = nullptr;
  bool disableAnalytics = false;
};

// The player goes back to the map, by the button or the device's back key. On the shell's bus.
struct BackToMetaButtonPressedEvent : IEvent {};

struct BoughtEnergyEvent : IEvent {
  Ref<CurrencyAmount> cost;
  CurrencyId energyType = CurrencyId::None;
  int32_t amount = 0;  // gained
};

// Another item was selected, or the selected one touched again.
struct GridSelectionEvent : IEvent {
  GameEntity* selectedGameEntity = nullptr;
};
struct GridRepeatedSelectionEvent : IEvent {
  GameEntity* selectedGameEntity = nullptr;
};

}  // namespace mirrowen
