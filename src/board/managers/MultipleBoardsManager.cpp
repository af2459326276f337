/*
 * Makes, finds and removes the board managers and keeps the saved boards in step with them.
 * Initialize builds them from the save; later CreateBoard and RemoveBoard change the list and
 * raise onBoardsChanged. Lookups by id walk through GetAllBoardManagers, the main board first. The
 * current board is held weakly, so being shown doesn't keep a removed board alive.
 */
#include "board/managers/MultipleBoardsManager.h"

#include <algorithm>

#include "board/managers/CallACustomerManager.h"
#include "board/managers/IBoardOwner.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GameplaySettings.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "save/gameplay/GameplayModel.h"

namespace mirrowen {

static GameplayBoardList& savedBoards() { return Injection::Need<GameplayModel>().boards(); }

void MultipleBoardsManager::Initialize() {
  const GameplayDatabase* content = CMS::gameplay();
  BoardDefinition* const main =
      content && content->m_gameplaySettings ? content->m_gameplaySettings->m_defaultBoard.value() : nullptr;
  // Without a definition for the main board no board is made at all, the additional ones included.
  if (!main) return;
  GameplayBoardList& saved = savedBoards();
  m_defaultBoardManager = make<BoardManager>(*main);
  m_defaultBoardManager->SetModel(saved.defaultBoard());
  for (const Ref<BoardModel>& model : saved.GetAdditionalBoards()) {
    BoardDefinition* const definition = content->m_boardDefinitions->GetById(model->boardDefinitionId());
    if (!definition) {
      Log::Error("Board Definition with id=" + model->boardDefinitionId() +
                 " could not be found in the CMS.");
      // Only the manager is left out; the model stays in the save.
      continue;
    }
    m_boardManagers.push_back(make<BoardManager>(*definition));
    m_boardManagers.back()->SetModel(*model);
  }
}

// Only lets the references go. DestroyAllBoardManagers has to run before, while the lists are
// still filled, for the boards to get their own Destroy call.
void MultipleBoardsManager::Destroy() {
  m_defaultBoardManager.reset();
  m_boardManagers.clear();
}

void MultipleBoardsManager::DestroyAllBoardManagers() {
  for (BoardManager* board : GetAllBoardManagers()) board->Destroy();
}

void MultipleBoardsManager::OnStoreInitialised() {
  for (BoardManager* board : GetAllBoardManagers()) board->OnStoreInitialised();
}

std::vector<TutorialDefinition*> MultipleBoardsManager::GetTutorials() const {
  // Tutorials come from the current board alone: none before the first SetCurrentBoard, and none
  // for a board without this manager.
  const CallACustomerManager* bell = m_currentBoard ? m_currentBoard->callACustomerManager() : nullptr;
  return bell ? bell->GetTutorials() : std::vector<TutorialDefinition*>();
}

BoardManager* MultipleBoardsManager::GetBoard(const BoardId& id) const {
  if (id.id.empty()) return m_defaultBoardManager.get();
  for (BoardManager* board : GetAllBoardManagers()) {
    if (board->boardId() == id) return board;
  }
  return nullptr;
}

BoardManager* MultipleBoardsManager::GetBoardByDefinition(const std::string& definitionId) const {
  if (definitionId.empty()) return m_defaultBoardManager.get();
  for (BoardManager* board : GetAllBoardManagers()) {
    // Should several boards have the same definition, the first is taken, so the main board goes
    // before the others.
    if (board->definition() && board->definition()->id() == definitionId) return board;
  }
  return nullptr;
}

std::vector<BoardManager*> MultipleBoardsManager::GetAllBoardManagers() const {
  std::vector<BoardManager*> boards;
  if (m_defaultBoardManager) boards.push_back(m_defaultBoardManager.get());
  for (const Ref<BoardManager>& board : m_boardManagers) boards.push_back(board.get());
  return boards;
}

void MultipleBoardsManager::SetCurrentBoard(BoardManager& board) {
  if (!board.isInitialized()) {
    Log::Error("MultipleBoardsManager: Cannot set BoardManager id=" + board.boardId().id +
               " as current cause it's not initialized.");
    return;
  }
  m_currentBoard = &board;
}

BoardManager* MultipleBoardsManager::CreateBoard(IBoardOwner& owner) {
  const BoardId id = owner.boardId();
  if (id == BoardId::Default) {
    Log::Error("MultipleBoardsManager: You cannot create a new board with id=default.");
    return nullptr;
  }
  if (BoardManager* existing = GetBoard(id)) {
    Log::Error("MultipleBoardsManager: Attempting to create a new BoardManager with id=" + id.id +
               " but one already exists. Returning the existing one.");
    return existing;
  }
  // The last of the refusals, all of which come before the save is touched, so a refused call
  // leaves no new model behind.
  if (!owner.definition()) return nullptr;
  GameplayBoardList& saved = savedBoards();
  BoardModel* model = saved.GetBoard(id);
  // A model that RemoveBoard left in the save is taken up again, and the board goes on from there.
  if (!model) model = saved.CreateBoard(id);
  // Set for an old model too, as the owner may bring another definition by now. Initialize finds
  // the definition by this id at the next start.
  model->SetBoardDefinitionId(owner.definition()->id());

  const Ref<BoardManager> board = make<BoardManager>(*owner.definition());
  board->SetModel(*model);
  board->SetBoardOwner(owner);
  // Model and owner are in place before this call, and the list and the event follow it, so
  // whoever hears onBoardsChanged finds a board that has been through Initialize.
  board->Initialize();
  m_boardManagers.push_back(board);
  onBoardsChanged.raise();
  return board.get();
}

void MultipleBoardsManager::RemoveBoard(const BoardId& id) {
  // An empty id leads to the main board here, which the other overload then refuses.
  if (BoardManager* board = GetBoard(id)) RemoveBoard(*board);
}

void MultipleBoardsManager::RemoveBoard(BoardManager& removed, bool staysInSave) {
  // Holds the board until the end: the list may have the last other reference, and the board is
  // still needed after it is erased.
  const Ref<BoardManager> board(&removed);
  // The main board isn't in this list, so it ends up here with an error and stays.
  if (std::erase(m_boardManagers, board) == 0) {
    Log::Error("Trying to remove BoardManager id=" + board->boardId().id + " ");
    return;
  }
  if (!staysInSave) savedBoards().RemoveBoard(board->boardId());
  board->Destroy();
  onBoardsChanged.raise();
}

}  // namespace mirrowen
