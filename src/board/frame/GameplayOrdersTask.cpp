#include "board/frame/GameplayOrdersTask.h"

#include "board/managers/MultipleBoardsManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "economy/TimersManager.h"
#include "foundation/Injection.h"

namespace mirrowen {

static void bringCustomers() {
  const auto* boards = Injection::Get<MultipleBoardsManager>();
  if (!boards) return;
  for (const BoardManager* board : boards->GetAllBoardManagers()) {
    if (AbstractOrdersManager* orders = board->orders()) orders->solver().Evaluate();
  }
}

void GameplayOrdersTask::SecondaryConstruct() {
  if (auto* timers = Injection::Get<TimersManager>()) timers->onTick.add(*this, bringCustomers);
}

void GameplayOrdersTask::Exit() {
  if (auto* timers = Injection::Get<TimersManager>()) timers->onTick.remove(*this);
}

}  // namespace mirrowen
