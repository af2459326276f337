#pragma once

#include <string>

#include "foundation/InjectionContext.h"
#include "save/gameplay/BoardId.h"

namespace mirrowen {

enum class CurrencyId : int32_t;

class AbstractOrdersManager;
class BoardAssetManager;
class BoardDefinition;
class BoardManager;
class BoardTrackingManager;
class BonusItemManager;
class BonusItemSettings;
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

  virtual BoardId boardId() const;
  BoardDefinition* definition() const;
  InventoryManager* inventory() const;
  AbstractOrdersManager* orders() const;
  ItemQueueManager* itemQueue() const;
  GridManager* grid() const;
  // Names the board in reports.
  std::string trackingId() const;
  SpawnQueueManager* spawnQueueManager() const;
  BoardTrackingManager* boardTrackingManager() const;
  CallACustomerManager* callACustomerManager() const;
  BonusItemManager* bonusItemManager() const;
  IBoardOwner* boardOwner() const;
  // False for that of an event that is over: it closes as soon as the player is free.
  bool isOpen() const;
  BoardAssetManager* assetManager() const;
  // What its generators spend.
  CurrencyId energyType() const;
  // When its bubbles come, and what they cost and leave.
  const BonusItemSettings* bubbleSettings() const;

 protected:
  ~IBoardManager() = default;
  // The one that all of this is about; null while there is none.
  virtual const BoardManager* board() const = 0;
};

// Always the main board.
class IDefaultBoardManager : public IBoardManager {
 protected:
  ~IDefaultBoardManager() = default;
};

}  // namespace mirrowen
