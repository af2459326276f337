#pragma once

#include <vector>

#include "board/managers/AbstractBoardManagerComponent.h"
#include "board/managers/IBoardManager.h"
#include "engine/Event.h"

namespace mirrowen {

// One merge board as long as the game runs, shown or not: its content, its saved state, its owner, and the
// managers of its parts. It is made with its definition, then gets its model and its owner, and only then is
// initialised.
class BoardManager final : public Object, public IBoardManager {
 public:
  explicit BoardManager(BoardDefinition& definition);
  ~BoardManager() override;

  Event<BoardManager&> onInitialised;

  void SetModel(BoardModel& model) { m_model = Ref<BoardModel>(&model); }
  BoardModel* model() const { return m_model.get(); }
  void SetBoardOwner(IBoardOwner& owner);
  void Initialize();
  bool isInitialized() const { return m_isInitialized; }
  // For good.
  void Destroy();
  void OnStoreInitialised();

  // Whether an item of that id belongs on the board.
  bool BoardGameEntityFilter(const std::string& itemId) const;

 private:
  friend class IBoardManager;

  const BoardManager* board() const override { return this; }
  template <class T>
  Ref<T> addComponent();
  Ref<AbstractOrdersManager> makeOrders();

  const Weak<BoardDefinition> m_definition;
  Ref<BoardModel> m_model;
  Weak<IBoardOwner> m_boardOwner;
  bool m_isInitialized = false;

  std::vector<Ref<AbstractBoardManagerComponent>> m_components;  // as they are initialised and destroyed
  const Ref<ItemQueueManager> m_itemQueue;
  const Ref<InventoryManager> m_inventory;  // may put something into the queue
  const Ref<GridManager> m_grid;
  const Ref<AbstractOrdersManager> m_orders;
  const Ref<BoardAssetManager> m_assetManager;
  const Ref<SpawnQueueManager> m_spawnQueueManager;
  const Ref<BoardTrackingManager> m_boardTrackingManager;
  const Ref<CallACustomerManager> m_callACustomerManager;
  const Ref<BonusItemManager> m_bonusItemManager;
};

}  // namespace mirrowen
