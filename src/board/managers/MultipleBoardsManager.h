#pragma once

#include <vector>

#include "board/managers/BoardManager.h"
#include "foundation/IManager.h"

namespace mirrowen {

// Owns every board of the running game: the main one, and those of live events. To the rest of the game it is
// itself the board that was shown last.
class MultipleBoardsManager final : public IManager, public IBoardManager, public IStoreDependencyManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // A board came or went.
  Event<> onBoardsChanged;

  // Makes the boards of the save. Whoever starts the game gives them their owners and initialises them.
  void Initialize() override;
  void UnsubscribeFromEvents() override { onBoardsChanged.clear(); }
  void Destroy() override;
  // Ends what the boards have on the screen, before the managers end.
  void DestroyAllBoardManagers();
  void OnStoreInitialised() override;

  // The main board for no id; null for one that is not there.
  BoardManager* GetBoard(const BoardId& id) const;
  BoardManager* GetBoardByDefinition(const std::string& definitionId) const;
  // The main board first.
  std::vector<BoardManager*> GetAllBoardManagers() const;
  BoardManager* defaultBoardManager() const { return m_defaultBoardManager.get(); }

  // The board that was shown last; null before the first.
  BoardManager* currentBoard() const { return m_currentBoard.get(); }
  // Refused, with an error, for one that isn't initialised.
  void SetCurrentBoard(BoardManager& board);

  // A live event's board, with what is saved of it. The one that is there when the id is taken.
  BoardManager* CreateBoard(IBoardOwner& owner);
  // With all that is saved of it. Never the main board.
  void RemoveBoard(const BoardId& id);
  void RemoveBoard(BoardManager& board);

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
  CurrencyId energyType() const override;

 private:
  template <class T>
  T ask(T (IBoardManager::*question)() const) const {
    return m_currentBoard ? (m_currentBoard.get()->*question)() : T();
  }

  Ref<BoardManager> m_defaultBoardManager;
  std::vector<Ref<BoardManager>> m_boardManagers;  // the others
  Weak<BoardManager> m_currentBoard;
};

}  // namespace mirrowen
