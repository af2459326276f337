/*
 * Asks the parent for its main board on each call and keeps no pointer to it, so a board made
 * later is found without renewing this object.
 */
#pragma once

#include "board/managers/MultipleBoardsManager.h"

namespace mirrowen {

// The main board, whichever is shown.
class DefaultBoardManagerProxy final : public Object, public IDefaultBoardManager {
 public:
  explicit DefaultBoardManagerProxy(const MultipleBoardsManager& parent) : m_parent(&parent) {}

  // Answers with the main board's id even before that board exists.
  BoardId boardId() const override { return board() ? IBoardManager::boardId() : BoardId(BoardId::Default); }

 private:
  // Null when the parent is gone or has no main board yet.
  const BoardManager* board() const override { return m_parent ? m_parent->defaultBoardManager() : nullptr; }

  const Weak<const MultipleBoardsManager> m_parent;
};

}  // namespace mirrowen
