/*
 * Plays the market's rules without a game screen, on a bare canvas that is there to turn touches
 * into cells. makeManagers() builds that pane and hands it to the grid handler, and SetUp() then
 * lays out the board and brings in the customers. frame() moves time first and the board's rules
 * after it.
 */
#pragma once

#include "board/BoardRewards.h"
#include "board/entities/EntityContextDisposeScope.h"
#include "board/frame/GameplayOrdersTask.h"
#include "board/grid/GridInputHandler.h"
#include "board/managers/GridManager.h"
#include "board/orders/GameplayOrder.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/RectTransform.h"
#include "support/BoardGame.h"
#include "support/PlayableBoard.h"

namespace mirrowen {

// The market on the first morning, with its customers, under fingers that touch nothing but the pane over the
// board. There is nothing to be seen, so moves are over at once, and thousands of them take a second.
class QuickBoard : public BoardGame, public PlayableBoard {
 public:
  void frame(int count = 1) override {
    for (; count > 0; --count) {
      pass(TimeSpan::fromSeconds(1 / 60.0));
      BoardGame::frame();
    }
  }
  void pass(TimeSpan time) override { BoardGame::pass(time); }
  // Creates the action and runs no frame, so a test has to call frame() before it looks for the
  // result.
  void serve(GameplayOrder& order) override {
    auto& moves = contexts->playerMove().entityFactory();
    moves.CreateAction<CollectionAttemptAction>(nullptr).get<CollectionAttemptAction>().targetOrder =
        Ref(&order);
  }
  void reopen() override {
    systems->Deactivate();
    {
      const EntityContextDisposeScope scope;
      contexts->DestroyAllEntities();
    }
    contexts->endFrame();
    systems->Activate();
    // Goes over a copy, so spawning may change the grid's own list meanwhile.
    for (const Ref<GameEntityDto>& item : std::vector(board->grid()->GetEntityDto())) {
      SpawnSolver::SpawnGameEntityDto(*item);
    }
    frame();
  }

 protected:
  void makeManagers() override {
    BoardGame::makeManagers();
    addBoardRewards(*rewards);
    Injection::Map<Stage>(make<Stage>(*world));
    SceneObject& canvas = world->root().createChild("canvas");
    canvas.add<Canvas>();
    SceneObject& cells = canvas.createChild("cells");
    auto& rect = cells.add<RectTransform>();
    auto& layout = cells.add<GridLayoutController>();
    // With the pivot in the corner, going back by half the size puts the middle at the anchor: 7
    // by 9 tiles of 100 are 700 by 900, moved by -350 and -450.
    rect.m_pivot = {};
    rect.m_sizeDelta = {float(layout.m_size.x) * layout.m_tileSize.x,
                        float(layout.m_size.y) * layout.m_tileSize.y};
    rect.m_anchoredPosition = rect.m_sizeDelta * -0.5f;
    layout.m_tileCenterOffset = layout.m_tileSize * 0.5f;
    handler->letTouch(&layout, &cells.add<GridInputHandler>());
  }
  void SetUp() override {
    BoardGame::SetUp();
    layOutBoard();
    customers.SecondaryConstruct();
    frame(3);
  }

  GameplayOrdersTask customers;
};

}  // namespace mirrowen
