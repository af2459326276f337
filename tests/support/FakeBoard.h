/*
 * Ties four real managers to one board model: inventory, item queue, spawn queue and bonus items
 * are made here and initialised with this board and the model. The grid, the owner and the
 * remaining managers answer nullptr, so whoever uses the board has to do without them.
 */
#pragma once

#include "board/managers/BonusItemManager.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/InventoryManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/managers/SpawnQueueManager.h"
#include "content/CMSService.h"
#include "content/data/currency/CurrencyAmount.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GameplaySettings.h"

namespace mirrowen {

// The main board of the content, with what stands beside it, but without orders.
class FakeBoard final : public Object, public IBoardManager {
 public:
  // The managers are built by their member initialisers before this body runs, so they can be
  // handed the board here. By then the parameter has been moved from, hence this->model: a plain
  // model would name the emptied parameter.
  explicit FakeBoard(Ref<BoardModel> model = make<BoardModel>()) : model(std::move(model)) {
    m_inventory->Initialize(*this, *this->model);
    m_itemQueue->Initialize(*this, *this->model);
    m_spawnQueue->Initialize(*this, *this->model);
    m_bonusItems->Initialize(*this, *this->model);
  }

  BoardId boardId() const override { return model->boardId(); }
  // Goes to the content service at each call and keeps nothing, so the gameplay content has to be
  // there by the time somebody asks.
  BoardDefinition* definition() const override {
    return CMS::gameplay()->m_gameplaySettings->m_defaultBoard.value();
  }
  InventoryManager* inventory() const override { return m_inventory.get(); }
  AbstractOrdersManager* orders() const override { return nullptr; }
  ItemQueueManager* itemQueue() const override { return m_itemQueue.get(); }
  GridManager* grid() const override { return nullptr; }
  std::string trackingId() const override { return "default"; }
  SpawnQueueManager* spawnQueueManager() const override { return m_spawnQueue.get(); }
  BoardTrackingManager* boardTrackingManager() const override { return nullptr; }
  CallACustomerManager* callACustomerManager() const override { return nullptr; }
  BonusItemManager* bonusItemManager() const override { return m_bonusItems.get(); }
  IBoardOwner* boardOwner() const override { return nullptr; }
  BoardAssetManager* assetManager() const override { return nullptr; }
  CurrencyId energyType() const override { return CurrencyId::Energy; }

  // Declared before the managers, so it is destroyed after them and they never outlive the board's
  // hold on the model.
  const Ref<BoardModel> model;

 private:
  const Ref<InventoryManager> m_inventory = make<InventoryManager>();
  const Ref<ItemQueueManager> m_itemQueue = make<ItemQueueManager>();
  const Ref<SpawnQueueManager> m_spawnQueue = make<SpawnQueueManager>();
  const Ref<BonusItemManager> m_bonusItems = make<BonusItemManager>();
};

}  // namespace mirrowen
