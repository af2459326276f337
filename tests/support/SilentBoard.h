#pragma once

#include "board/grid/IGridHandler.h"

namespace mirrowen {

// A door to a board on which nothing happens.
class SilentBoard : public Object, public IGridHandler {
 public:
  GameplayGridController* gridController() const override { return nullptr; }
  IBoardManager* boardManager() const override { return nullptr; }
  GridLayoutController* gridLayout() const override { return nullptr; }
  GridInputHandler* inputHandler() const override { return nullptr; }
  SceneObject* itemContainer() const override { return nullptr; }
  SceneObject* sequenceContainer() const override { return nullptr; }
  ViewSequenceListAsset* genericSequenceList() const override { return nullptr; }
  GridDecorators* gridDecorators() const override { return nullptr; }
  GridBuyback* buyback() const override { return nullptr; }
  GameGrid* grid() const override { return nullptr; }
  GameGridGraph* gridGraph() const override { return nullptr; }
  GameMergeGraph* mergeGraph() const override { return nullptr; }
  bool isValid() const override { return true; }
  bool hasBuiltGrid() const override { return true; }
  bool isReady() const override { return true; }
  bool isShown() const override { return true; }
  bool isVisible() const override { return true; }
};

}  // namespace mirrowen
