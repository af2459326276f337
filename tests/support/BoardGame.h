/*
 * Sets up a board that runs without a screen, as a base for tests. makeManagers() maps the
 * contexts, the managers and the grid, and SetUp() then starts the default board and the systems
 * that work on it. Helpers such as drop() and tap() write a move into the contexts and run a
 * frame, in which the systems take it up. The contexts are the state that all of this shares, so
 * what a test puts there is seen by the rules from the next frame on.
 */
#pragma once

#include <map>
#include <set>

#include "board/RandomNumberGenerators.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/entities/MoveComponents.h"
#include "board/frame/SystemGroups.h"
#include "board/grid/BoardRestrictions.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GridBuyback.h"
#include "board/grid/IGridHandler.h"
#include "board/grid/SpawnSolver.h"
#include "board/items/GameMergeModel.h"
#include "board/items/ItemEffortModel.h"
#include "board/items/RecipeModel.h"
#include "board/managers/DefaultBoardOwner.h"
#include "board/managers/ItemQueueManager.h"
#include "board/managers/MultipleBoardsManager.h"
#include "board/moves/PlaceholderSolver.h"
#include "board/rules/BoardItemSolver.h"
#include "board/rules/CollectionSolver.h"
#include "board/rules/GameplaySolversManager.h"
#include "board/rules/GeneratorSolver.h"
#include "board/rules/HitSolver.h"
#include "board/rules/SpeedupSolver.h"
#include "board/rules/StoryCustomerCollection.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "engine/entities/EntitySystem.h"
#include "meta/story/ProgressionManager.h"
#include "save/gameplay/GameplayModel.h"
#include "support/MetaGame.h"
#include "support/PlayableBoard.h"
#include "support/SilentBoard.h"

namespace mirrowen {

// The market's board of 7 × 9 with the real rules and the real content, but empty, and nothing to be seen of
// it. Tests put items on it, play a move and let a frame pass.
class BoardGame : public MetaGame {
 protected:
  // Owns the grid and what is built over it; m_parts gets plain pointers to them, which hold as
  // long as the handler does.
  struct GridHandler final : SilentBoard {
    GridHandler(GameContext& game, IBoardManager& board)
        : m_board(board),
          m_grid(make<GameGrid>(Vector2Int{7, 9}, game)),
          m_gridGraph(make<GameGridGraph>(*m_grid)),
          m_mergeGraph(make<GameMergeGraph>(*m_grid)) {
      m_parts.buyback = m_buyback.get();
      m_parts.grid = m_grid.get();
      m_parts.gridGraph = m_gridGraph.get();
      m_parts.mergeGraph = m_mergeGraph.get();
    }

    IBoardManager* boardManager() const override { return &m_board; }
    // For fingers; without them there are none.
    void letTouch(const Weak<GridLayoutController>& layout, const Weak<GridInputHandler>& pane) {
      m_parts.gridLayout = layout;
      m_parts.inputHandler = pane;
    }

   private:
    IBoardManager& m_board;
    const Ref<GridBuyback> m_buyback = make<GridBuyback>();
    // Has to stand before the two graphs: members are made in the order of their declaration, and
    // both graphs are built from the grid.
    const Ref<GameGrid> m_grid;
    const Ref<GameGridGraph> m_gridGraph;
    const Ref<GameMergeGraph> m_mergeGraph;
  };

  void makeManagers() override {
    progression = add<ProgressionManager>();
    MetaGame::makeManagers();
    Injection::Map<GameplayModel>(gameplay);
    Injection::Map<RandomNumberGenerators>(make<RandomNumberGenerators>(1));
    Injection::Map<Contexts>(contexts);
    Injection::Map<IBoardRestrictions>(restrictions);
    add<DefaultBoardOwner>();
    boards = add<MultipleBoardsManager>();
    Injection::Map<IBoardManager>(Ref(boards));
    // Needs the game context and the boards, so it can't be made before the manager above is
    // added.
    handler = make<GridHandler>(contexts->game(), *boards);
    Injection::Map<IGridHandler>(handler);
    add<GameMergeModel>();
    add<RecipeModel>();
    add<ItemEffortModel>();
  }

  // MetaGame comes first, because boards is null until makeManagers() has run. The board gets its
  // owner before it is initialized, and the systems are added once it is the current one.
  void SetUp() override {
    MetaGame::SetUp();
    make<GameplaySolversManager>()->Initialize();
    generators = Injection::Get<IGeneratorSolver>();
    board = boards->defaultBoardManager();
    board->SetBoardOwner(*Injection::Get<DefaultBoardOwner>());
    board->Initialize();
    boards->SetCurrentBoard(*board);
    // Fills one group in the order of this list, from the input to the end of a frame. Inside the
    // loop, add is the function from the list and hides the fixture's own add.
    for (const auto add : {addBeginningOfFrameInput, addBeginningOfFrame, addLoopLogic, addEndOfFrame}) {
      add(*systems, *contexts);
    }
    systems->Initialize();
    systems->Deactivate();
    systems->Activate();
  }

  ~BoardGame() override {
    // The entities go first, while what is mapped for the gameplay is still there.
    contexts->DestroyAllEntities();
    Injection::DestroyProvider(InjectionContext::Gameplay);
  }

  static GameEntityDefinition* definition(const std::string& id) {
    GameEntityDefinition* found = CMS::gameplay()->m_gameEntities->GetById(id);
    // An unknown id fails the test but doesn't stop it, as an assertion that returns can't stand
    // in a function with a result; the caller then gets null.
    EXPECT_TRUE(found) << id;
    return found;
  }
  // Doesn't look whether the cell is free, and runs no frame: the systems meet the item in the
  // next one.
  GameEntity& put(const std::string& id, Vector2Int cell) {
    GameEntity& item = contexts->game().CreateEntity(definition(id));
    item.set<GridPositionComponent>(cell);
    return item;
  }
  // The items that a new board has.
  void layOutBoard() {
    for (const Ref<LevelLayoutItem>& item : board->definition()->m_layout.value()->m_items) {
      for (GameEntity* spawned : SpawnSolver::SpawnLevelLayoutItem(*item)) {
        generators->FillInventoryAndBuffer(*spawned);
      }
    }
  }
  // The names of all that stands on a cell, in their order, with "+" between them.
  std::string at(Vector2Int cell) const {
    // Sorted and with duplicates, so the text doesn't depend on the order in the node: two of "a"
    // and one "b" give "a+a+b". An empty cell gives an empty text, and what has no definition is
    // left out.
    std::multiset<std::string> names;
    for (const GameEntity* item : handler->grid()->GetNode(cell)->GetEntities()) {
      if (item->definition()) names.insert(item->definition()->id());
    }
    std::string joined;
    for (const std::string& name : names) joined += (joined.empty() ? "" : "+") + name;
    return joined;
  }
  // How many of each item there are.
  std::map<std::string, int> census() const {
    std::map<std::string, int> census;
    for (const GameEntity* item : contexts->game().GetEntities()) {
      if (item->definition()) ++census[item->definition()->id()];
    }
    return census;
  }

  // Cleanup comes after the systems have run, and the contexts end their frame last; a test that
  // leaves one of them out sees another state than the game does.
  void frame(int count = 1) {
    for (int i = 0; i < count; ++i) {
      systems->Execute();
      systems->Cleanup();
      contexts->endFrame();
    }
  }
  PlayerMoveEntity& dropAt(GameEntity& item, Vector2 position) {
    PlayerMoveEntity& move = contexts->playerMove().entityFactory().CreateAction<DragDropAction>(nullptr);
    auto& action = move.get<DragDropAction>();
    action.entity = &item;
    action.dragDropPosition = position;
    // The node is the nearest one: a drop at (2.4, 3.6) goes to cell (2, 4), while the action
    // keeps the exact position as well.
    action.dragDropNode = handler->grid()->GetNode(roundToInt(position));
    frame();
    return move;
  }
  PlayerMoveEntity& drop(GameEntity& item, Vector2Int cell) {
    return dropAt(item, {float(cell.x), float(cell.y)});
  }
  void tap(GameEntity& item) {
    contexts->playerMove().entityFactory().CreateAction<TapAction>(nullptr).get<TapAction>().entity = &item;
    frame();
  }

  // Goes up one level at a time; zero or less does nothing.
  void levelUp(int levels = 1) {
    for (; levels > 0; --levels) PlayableBoard::levelUp();
  }

  // These are there from the construction on, so makeManagers() can map them.
  const Ref<Contexts> contexts = make<Contexts>();
  const Ref<SystemGroup> systems = make<SystemGroup>();
  const Ref<GameplayModel> gameplay = make<GameplayModel>();
  const Ref<BoardRestrictions> restrictions = make<BoardRestrictions>();
  // The plain pointers are null until makeManagers() and SetUp() have filled them.
  ProgressionManager* progression = nullptr;
  MultipleBoardsManager* boards = nullptr;
  BoardManager* board = nullptr;
  Ref<GridHandler> handler;
  IGeneratorSolver* generators = nullptr;
};

}  // namespace mirrowen
