#pragma once

#include "board/grid/GridHandler.h"
#include "foundation/IManager.h"

namespace mirrowen {

// Knows the board that is open, if any, and stands for it. A board is opened in this order: the handler is
// set, and the rules of the board begin to run; then its items are built; then the screen arrives, and the
// board is ready. As soon as it begins to leave, its handler is removed, and with it the items.
class GridHandlerManager final : public IManager, public IGridHandler {
 public:
  static constexpr InjectionContext Context = InjectionContext::Gameplay;

  Event<GridHandler&> onActiveGridHandlerSet, onActiveGridHandlerRemoved;

  // Refused, with an error in the log, while another one is active.
  void SetActiveHandler(GridHandler& handler);
  // Nothing happens when none is active, or another one than that of the caller.
  void RemoveActiveHandler(const GridHandler& handler);
  // Whichever is active.
  void RemoveActiveHandler() {
    if (m_activeHandler) RemoveActiveHandler(*m_activeHandler);
  }
  bool hasActiveHandler() const { return bool(m_activeHandler); }

  void Initialize() override {}
  void UnsubscribeFromEvents() override;
  void Destroy() override { m_activeHandler.reset(); }

  IBoardManager* boardManager() const override {
    return m_activeHandler ? m_activeHandler->boardManager() : nullptr;
  }
  bool hasBuiltGrid() const override { return m_activeHandler && m_activeHandler->hasBuiltGrid(); }
  bool isReady() const override { return m_activeHandler && m_activeHandler->isReady(); }
  bool isShown() const override { return m_activeHandler && m_activeHandler->isShown(); }
  bool isVisible() const override { return hasActiveHandler(); }

 private:
  const BoardParts* parts() const override { return m_activeHandler ? m_activeHandler->parts() : nullptr; }

  Weak<GridHandler> m_activeHandler;
};

}  // namespace mirrowen
