#pragma once

#include <string>

#include "foundation/InjectionContext.h"
#include "save/gameplay/BoardId.h"

namespace mirrowen {

enum class CurrencyId : int32_t;

class AbstractOrdersManager;
class BoardAssetManager;
class BoardDefinition;
class BoardTrackingManager;
class BonusItemManager;
class CallACustomerManager;
class GridManager;
class IBoardOwner;
class InventoryManager;
class ItemQueueManager;
class SpawnQueueManager;

// A merge board and the managers that look after its parts. Asked for by injection, it is the board that was
// shown last, whichever that is at the moment. Before the first one, and for what a board doesn't have, all
// pointers are null.
class IBoardManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  virtual BoardId boardId() const = 0;
  virtual BoardDefinition* definition() const = 0;
  virtual InventoryManager* inventory() const = 0;
  virtual AbstractOrdersManager* orders() const = 0;
  virtual ItemQueueManager* itemQueue() const = 0;
  virtual GridManager* grid() const = 0;
  // Names the board in reports.
  virtual std::string trackingId() const = 0;
  virtual SpawnQueueManager* spawnQueueManager() const = 0;
  virtual BoardTrackingManager* boardTrackingManager() const = 0;
  virtual CallACustomerManager* callACustomerManager() const = 0;
  virtual BonusItemManager* bonusItemManager() const = 0;
  virtual IBoardOwner* boardOwner() const = 0;
  virtual BoardAssetManager* assetManager() const = 0;
  // What its generators spend.
  virtual CurrencyId energyType() const = 0;

 protected:
  ~IBoardManager() = default;
};

// Always the main board.
class IDefaultBoardManager : public IBoardManager {
 protected:
  ~IDefaultBoardManager() = default;
};

}  // namespace mirrowen
