#pragma once

#include "board/grid/GridLayoutController.h"
#include "board/grid/IGridHandler.h"
#include "engine/Time.h"
#include "engine/canvas/Stage.h"
#include "foundation/Injection.h"
#include "meta/story/ProgressionManager.h"

namespace mirrowen {

class GameplayOrder;

// A board that fingers can play: OpenBoard shows it, QuickBoard has its rules alone.
class PlayableBoard {
 public:
  // A sixtieth of a second.
  virtual void frame(int count = 1) = 0;
  // Time goes by at once.
  virtual void pass(TimeSpan time) = 0;
  // Taps the customer, who must be ready.
  virtual void serve(GameplayOrder& order) = 0;
  // What comes up over the board and wants an answer.
  virtual void answerPopups() {}
  // Leaves the board and comes back to it.
  virtual void reopen() = 0;

  // Where a cell is on the screen.
  static Vector2 place(Vector2Int cell) { return onScreen({float(cell.x), float(cell.y)}); }

  static void levelUp() {
    auto& path = Injection::Get<ProgressionManager>()->playerLevel()->path();
    path.ProcessStep(ProgressionStep::Started, *path.currentNode());
    path.ProcessStep(ProgressionStep::Completed, *path.currentNode());
  }

  void press(Vector2Int cell) {
    Stage& stage = settledStage();
    stage.pointerDown(0, place(cell));
    frame();
    stage.pointerUp(0, place(cell));
    frame(2);
  }
  void drag(Vector2Int from, Vector2 to) {
    Stage& stage = settledStage();
    const Vector2 end = onScreen(to);
    stage.pointerDown(0, place(from));
    frame();
    stage.pointerMove(0, end);
    frame();
    stage.pointerUp(0, end);
    frame(2);
  }
  void drag(Vector2Int from, Vector2Int to) { drag(from, Vector2{float(to.x), float(to.y)}); }

 protected:
  ~PlayableBoard() = default;

 private:
  static Stage& settledStage() {
    auto& stage = *Injection::Get<Stage>();
    stage.layOut();
    return stage;
  }
  static Vector2 onScreen(Vector2 onBoard) {
    const GridLayoutController* layout = Injection::Need<IGridHandler>().gridLayout();
    return layout ? layout->GridToScreen(onBoard) : Vector2{-1, -1};  // somebody has left the board
  }
};

}  // namespace mirrowen
