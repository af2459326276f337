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

// What the screen of a board consists of.
struct BoardParts {
  Weak<GameplayGridController> gridController;
  Weak<GridLayoutController> gridLayout;
  Weak<GridInputHandler> inputHandler;
  // What the views of items stand in, and those of moves and effects.
  Weak<SceneObject> itemContainer, sequenceContainer;
  // Which sequence shows which move, and what is drawn on the cells themselves.
  Weak<ViewSequenceListAsset> genericSequenceList;
  Weak<GridDecorators> gridDecorators;
  Weak<GridBuyback> buyback;
  Weak<GameGrid> grid;
  Weak<GameGridGraph> gridGraph;
  Weak<GameMergeGraph> mergeGraph;
};

// How all code reaches the board on the screen: its cells, its places, the item that was sold last. While no
// board is open everything is null or false.
class IGridHandler {
 public:
  static constexpr InjectionContext Context = InjectionContext::Gameplay;

  GameplayGridController* gridController() const { return part(&BoardParts::gridController); }
  GridLayoutController* gridLayout() const { return part(&BoardParts::gridLayout); }
  GridInputHandler* inputHandler() const { return part(&BoardParts::inputHandler); }
  SceneObject* itemContainer() const { return part(&BoardParts::itemContainer); }
  SceneObject* sequenceContainer() const { return part(&BoardParts::sequenceContainer); }
  ViewSequenceListAsset* genericSequenceList() const { return part(&BoardParts::genericSequenceList); }
  GridDecorators* gridDecorators() const { return part(&BoardParts::gridDecorators); }
  GridBuyback* buyback() const { return part(&BoardParts::buyback); }
  GameGrid* grid() const { return part(&BoardParts::grid); }
  GameGridGraph* gridGraph() const { return part(&BoardParts::gridGraph); }
  GameMergeGraph* mergeGraph() const { return part(&BoardParts::mergeGraph); }
  bool isValid() const { return gridController() != nullptr; }

  virtual IBoardManager* boardManager() const = 0;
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
  // Null while no board is open.
  virtual const BoardParts* parts() const = 0;

 private:
  template <class T>
  T* part(Weak<T> BoardParts::*which) const {
    const BoardParts* open = parts();
    return open ? (open->*which).get() : nullptr;
  }
};

// The cells of the open board, the one on which an item stands, and the free one nearest to that. Null for
// none.
GameGrid* CurrentGrid();
GameGridNode* NodeOf(const GameEntity& item);
GameGridNode* FreeNodeNear(const GameEntity& item);

}  // namespace mirrowen
