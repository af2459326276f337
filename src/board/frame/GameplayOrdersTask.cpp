/*
 * Has the order solver of each board evaluated, on every tick of the timers and whenever the grid
 * handler becomes ready.
 */
#include "board/frame/GameplayOrdersTask.h"

#include "board/grid/IGridHandler.h"
#include "board/managers/MultipleBoardsManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "economy/TimersManager.h"
#include "foundation/Injection.h"

namespace mirrowen {

static void bringCustomers() {
  for (const BoardManager* board : Injection::Need<MultipleBoardsManager>().GetAllBoardManagers()) {
    // Doesn't ask which board is shown, so the others go on, too. One without orders is skipped.
    if (AbstractOrdersManager* orders = board->orders()) orders->solver().Evaluate();
  }
}

void GameplayOrdersTask::SecondaryConstruct() {
  Injection::Need<TimersManager>().onTick.add(*this, bringCustomers);
  Injection::Need<IGridHandler>().onHandlerReady.add(*this, [](IGridHandler&) { bringCustomers(); });
}

}  // namespace mirrowen
