#pragma once

#include "engine/Event.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class GameEntity;
class GameGrid;
class GameGridGraph;
class GameGridNode;
class GameMergeGraph;
class GameplayGridController;
class GridBuyback;
class GridDecorators;
class GridInputHandler;
class GridLayoutController;
class IBoardManager;
class ViewSequenceListAsset;

// How all code reaches the board on the screen: its cells, its places, the item that was sold last. While no
// board is open everything is null or false.
class IGridHandler {
 public:
  static constexpr InjectionContext Context = InjectionContext::Gameplay;

  virtual GameplayGridController* gridController() const = 0;
  virtual IBoardManager* boardManager() const = 0;
  virtual GridLayoutController* gridLayout() const = 0;
  virtual GridInputHandler* inputHandler() const = 0;
  // What the views of items stand in, and those of moves and effects.
  virtual SceneObject* itemContainer() const = 0;
  virtual SceneObject* sequenceContainer() const = 0;
  // Which sequence shows which move, and what is drawn on the cells themselves.
  virtual ViewSequenceListAsset* genericSequenceList() const = 0;
  virtual GridDecorators* gridDecorators() const = 0;
  virtual GridBuyback* buyback() const = 0;
  virtual GameGrid* grid() const = 0;
  virtual GameGridGraph* gridGraph() const = 0;
  virtual GameMergeGraph* mergeGraph() const = 0;

  virtual bool isValid() const = 0;
  // The items are on the board.
  virtual bool hasBuiltGrid() const = 0;
  // They are, and the board has come all the way in.
  virtual bool isReady() const = 0;
  virtual bool isShown() const = 0;
  virtual bool isVisible() const = 0;

  // Once after each time that the board is opened, and as it begins to leave.
  Event<IGridHandler&> onHandlerReady, onHandlerDisabled;
  Event<GridBuyback&> onBuybackItemChanged;

 protected:
  ~IGridHandler() = default;
};

// The cells of the open board, the one on which an item stands, and the free one nearest to that. Null for
// none.
GameGrid* CurrentGrid();
GameGridNode* NodeOf(const GameEntity& item);
GameGridNode* FreeNodeNear(const GameEntity& item);

}  // namespace mirrowen
