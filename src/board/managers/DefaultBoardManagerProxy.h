#pragma once

#include "board/managers/MultipleBoardsManager.h"

namespace mirrowen {

// The main board, whichever is shown.
class DefaultBoardManagerProxy final : public Object, public IDefaultBoardManager {
 public:
  explicit DefaultBoardManagerProxy(const MultipleBoardsManager& parent) : m_parent(&parent) {}

  BoardId boardId() const override { return main() ? main()->boardId() : BoardId(BoardId::Default); }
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
  CurrencyId energyType() const override { return main() ? main()->energyType() : CurrencyId::Energy; }

 private:
  const BoardManager* main() const { return m_parent ? m_parent->defaultBoardManager() : nullptr; }
  template <class T>
  T ask(T (IBoardManager::*question)() const) const {
    return main() ? (main()->*question)() : T();
  }

  const Weak<const MultipleBoardsManager> m_parent;
};

}  // namespace mirrowen
