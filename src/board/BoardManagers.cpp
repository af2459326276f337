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

template <class T>
static Ref<T> mapped() {
  const Ref<T> made = make<T>();
  Injection::Map<T>(made);
  return made;
}

std::vector<Ref<IManager>> MakeBoardManagers() {
  const auto boards = mapped<MultipleBoardsManager>();
  Injection::Map<IBoardManager>(boards);
  Injection::Map<IDefaultBoardManager>(make<DefaultBoardManagerProxy>(*boards));
  const auto handler = mapped<GridHandlerManager>();
  Injection::Map<IGridHandler>(handler);
  mapped<Contexts>();
  Injection::Map<IBoardRestrictions>(make<BoardRestrictions>());

  return {mapped<DefaultBoardOwner>(),
          boards,
          handler,
          mapped<RandomNumberGenerators>(),
          mapped<GameMergeModel>(),
          mapped<RecipeModel>(),
          mapped<ItemEffortModel>(),
          mapped<GameplaySolversManager>()};
}

}  // namespace mirrowen
