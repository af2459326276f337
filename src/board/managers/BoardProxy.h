/*
 * Passes questions on to whichever board the derived class names through board() at that moment.
 * Nothing is kept between calls, so after a change of board the next call is answered by the new
 * one, while pointers from earlier calls still belong to the old. Without a board the answers are
 * null pointers, empty values or, for energy, that of the main board.
 */
#pragma once

#include "board/managers/BoardManager.h"
#include "content/data/currency/CurrencyAmount.h"

namespace mirrowen {

// Answers for another board, whichever that is at the moment. Interface is IBoardManager or what derives from
// it.
template <class Interface>
class BoardProxy : public Interface {
 public:
  BoardId boardId() const override { return ask(&IBoardManager::boardId); }
  BoardDefinition* definition() const override { return ask(&IBoardManager::definition); }
  InventoryManager* inventory() const override { return ask(&IBoardManager::inventory); }
  AbstractOrdersManager* orders() const override { return ask(&IBoardManager::orders); }
  ItemQueueManager* itemQueue() const override { return ask(&IBoardManager::itemQueue); }
  GridManager* grid() const override { return ask(&IBoardManager::grid); }
  std::string trackingId() const override { return ask(&IBoardManager::trackingId); }
  SpawnQueueManager* spawnQueueManager() const override { return ask(&IBoardManager::spawnQueueManager); }
  BoardTrackingManager* boardTrackingManager() const override {
    return ask(&IBoardManager::boardTrackingManager);
  }
  CallACustomerManager* callACustomerManager() const override {
    return ask(&IBoardManager::callACustomerManager);
  }
  BonusItemManager* bonusItemManager() const override { return ask(&IBoardManager::bonusItemManager); }
  IBoardOwner* boardOwner() const override { return ask(&IBoardManager::boardOwner); }
  BoardAssetManager* assetManager() const override { return ask(&IBoardManager::assetManager); }
  // Written out, since without a board this has to be Energy by name and not the T() that ask
  // gives.
  CurrencyId energyType() const override { return board() ? board()->energyType() : CurrencyId::Energy; }

 protected:
  // Null while there is none.
  virtual const BoardManager* board() const = 0;

 private:
  // The member pointer calls virtually, so an override in the board is used. It fits const
  // questions without arguments.
  template <class T>
  T ask(T (IBoardManager::*question)() const) const {
    return board() ? (board()->*question)() : T();
  }
};

}  // namespace mirrowen
