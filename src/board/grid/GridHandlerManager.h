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
  bool hasActiveHandler() const { return bool(m_activeHandler); }

  void Initialize() override {}
  void UnsubscribeFromEvents() override;
  void Destroy() override { m_activeHandler.reset(); }

  GameplayGridController* gridController() const override { return ask(&IGridHandler::gridController); }
  IBoardManager* boardManager() const override { return ask(&IGridHandler::boardManager); }
  GridLayoutController* gridLayout() const override { return ask(&IGridHandler::gridLayout); }
  GridInputHandler* inputHandler() const override { return ask(&IGridHandler::inputHandler); }
  SceneObject* itemContainer() const override { return ask(&IGridHandler::itemContainer); }
  SceneObject* sequenceContainer() const override { return ask(&IGridHandler::sequenceContainer); }
  ViewSequenceListAsset* genericSequenceList() const override {
    return ask(&IGridHandler::genericSequenceList);
  }
  GridDecorators* gridDecorators() const override { return ask(&IGridHandler::gridDecorators); }
  GridBuyback* buyback() const override { return ask(&IGridHandler::buyback); }
  GameGrid* grid() const override { return ask(&IGridHandler::grid); }
  GameGridGraph* gridGraph() const override { return ask(&IGridHandler::gridGraph); }
  GameMergeGraph* mergeGraph() const override { return ask(&IGridHandler::mergeGraph); }
  bool isValid() const override { return ask(&IGridHandler::isValid); }
  bool hasBuiltGrid() const override { return ask(&IGridHandler::hasBuiltGrid); }
  bool isReady() const override { return ask(&IGridHandler::isReady); }
  bool isShown() const override { return ask(&IGridHandler::isShown); }
  bool isVisible() const override { return hasActiveHandler(); }

 private:
  template <class T>
  T ask(T (IGridHandler::*question)() const) const {
    return m_activeHandler ? (m_activeHandler.get()->*question)() : T();
  }

  Weak<GridHandler> m_activeHandler;
};

}  // namespace mirrowen
