#pragma once

#include "board/grid/IGridHandler.h"

namespace mirrowen {

// The door to one board. It lasts as long as the board's screen, and is in use while the board is open.
class GridHandler final : public Object, public IGridHandler {
 public:
  explicit GridHandler(GameplayGridController& gridController);
  ~GridHandler() override;

  GameplayGridController* gridController() const override { return m_gridController.get(); }
  IBoardManager* boardManager() const override;
  GridLayoutController* gridLayout() const override;
  GridInputHandler* inputHandler() const override;
  SceneObject* itemContainer() const override;
  SceneObject* sequenceContainer() const override;
  ViewSequenceListAsset* genericSequenceList() const override;
  GridDecorators* gridDecorators() const override;
  GridBuyback* buyback() const override;
  GameGrid* grid() const override;
  GameGridGraph* gridGraph() const override;
  GameMergeGraph* mergeGraph() const override;

  bool isValid() const override { return bool(m_gridController); }
  bool hasBuiltGrid() const override { return m_gridBuilt; }
  bool isReady() const override;
  bool isShown() const override;
  bool isVisible() const override;

  // For who puts the items on the board, when they are there.
  void SetGridBuilt(bool built);
  // For the board itself, which tells when it is opened, has arrived and leaves.
  void Enable();
  void tellWhenReady();
  void Disable();

 private:
  const Weak<GameplayGridController> m_gridController;
  const Ref<GridBuyback> m_buyback;
  bool m_gridBuilt = false;
  bool m_isTold = false;  // that it is ready, since it was last opened
};

}  // namespace mirrowen
