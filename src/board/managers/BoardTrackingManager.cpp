/*
 * Writes the current session and time into the board's saved state when a grid handler reports
 * ready while this board is the current one. Without a GridHandlerManager at initialisation
 * nothing is recorded.
 */
#include "board/managers/BoardTrackingManager.h"

#include "board/grid/GridHandlerManager.h"
#include "board/managers/MultipleBoardsManager.h"
#include "economy/TimersManager.h"
#include "foundation/Injection.h"
#include "save/player/PlayerModel.h"

namespace mirrowen {

Guid BoardTrackingManager::GetLastOpenedSession() const {
  return m_model ? m_model->boardTracking().dto().m_lastOpenedSessionId : Guid();
}

void BoardTrackingManager::OnInitialize() {
  if (auto* handler = Injection::Get<GridHandlerManager>()) {
    handler->onHandlerReady.add(*this, [this](IGridHandler&) { onBoardOpened(); });
  }
}

void BoardTrackingManager::onBoardOpened() {
  const auto& boards = Injection::Need<MultipleBoardsManager>();
  // The event may be for another board, so the current board has to be this one before anything is
  // written.
  if (!boards.currentBoard() || boards.boardId() != m_manager->boardId()) return;
  const auto* session = Injection::Need<PlayerModel>().behaviour.currentSession();
  const auto record = make<GameplayBoardTrackingModelDto>();
  // Without a session an empty id is stored, and the time is still recorded.
  record->m_lastOpenedSessionId = session ? session->m_sessionId : Guid();
  const auto& timers = Injection::Need<TimersManager>();
  record->m_lastOpenedTime = timers.GetServerPreferredNow();
  m_model->boardTracking().setDto(record);
}

}  // namespace mirrowen
