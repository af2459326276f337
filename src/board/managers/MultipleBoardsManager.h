#pragma once

#include <vector>

#include "board/managers/BoardManager.h"
#include "foundation/IManager.h"
#include "meta/ITutorialManager.h"

namespace mirrowen {

// Owns every board of the running game: the main one, and those of live events. To the rest of the game it is
// itself the board that was shown last.
class MultipleBoardsManager final : public IManager,
                                    public IBoardManager,
                                    public IStoreDependencyManager,
                                    public ITutorialProvider {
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
  std::vector<TutorialDefinition*> GetTutorials() const override;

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
  // With all that is saved of it, unless that shall stay for a later start. Never the main board.
  void RemoveBoard(const BoardId& id);
  void RemoveBoard(BoardManager& board, bool staysInSave = false);

 private:
  const BoardManager* board() const override { return m_currentBoard.get(); }

  Ref<BoardManager> m_defaultBoardManager;
  std::vector<Ref<BoardManager>> m_boardManagers;  // the others
  Weak<BoardManager> m_currentBoard;
};

}  // namespace mirrowen
