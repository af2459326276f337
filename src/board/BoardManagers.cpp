/*
 * Creates the managers of the boards and maps them, several under an interface as well as under
 * their own class, so that both lead to the same object. Helpers that need no initialising are
 * only mapped; the managers are also returned.
 */
#include "board/BoardManagers.h"

#include "board/RandomNumberGenerators.h"
#include "board/entities/Contexts.h"
#include "board/grid/BoardRestrictions.h"
#include "board/grid/GridHandlerManager.h"
#include "board/items/GameMergeModel.h"
#include "board/items/ItemEffortModel.h"
#include "board/items/RecipeModel.h"
#include "board/managers/DefaultBoardManagerProxy.h"
#include "board/managers/DefaultBoardOwner.h"
#include "board/managers/MultipleBoardsManager.h"
#include "board/rules/GameplaySolversManager.h"
#include "foundation/Injection.h"

namespace mirrowen {

std::vector<Ref<IManager>> MakeBoardManagers() {
  const auto boards = Injection::Map<MultipleBoardsManager>();
  Injection::Map<IBoardManager>(boards);
  // The proxy is built on a reference to `boards`, which therefore has to exist first.
  Injection::Map<IDefaultBoardManager>(make<DefaultBoardManagerProxy>(*boards));
  const auto handler = Injection::Map<GridHandlerManager>();
  Injection::Map<IGridHandler>(handler);
  Injection::Map<Contexts>();
  Injection::Map<IBoardRestrictions, BoardRestrictions>();

  // A braced list is evaluated from left to right, so the remaining managers are mapped in the
  // order in which they are listed.
  return {Injection::Map<DefaultBoardOwner>(),
          boards,
          handler,
          Injection::Map<RandomNumberGenerators>(),
          Injection::Map<GameMergeModel>(),
          Injection::Map<RecipeModel>(),
          Injection::Map<ItemEffortModel>(),
          Injection::Map<GameplaySolversManager>()};
}

}  // namespace mirrowen
