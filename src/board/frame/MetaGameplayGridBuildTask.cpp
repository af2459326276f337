#include "board/frame/MetaGameplayGridBuildTask.h"

#include "board/BoardEvents.h"
#include "board/GameEvents.h"
#include "board/entities/Contexts.h"
#include "board/entities/EntityContextDisposeScope.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GridHandlerManager.h"
#include "board/grid/SpawnSolver.h"
#include "board/managers/GridManager.h"
#include "board/managers/IBoardManager.h"
#include "board/rules/GeneratorSolver.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "save/player/PlayerModel.h"

namespace mirrowen {

static void destroyAllEntities() {
  const EntityContextDisposeScope scope;
  Injection::Need<Contexts>().DestroyAllEntities();
}

void MetaGameplayGridBuildTask::Construct() {
  auto& handlers = Injection::Need<GridHandlerManager>();
  handlers.onActiveGridHandlerSet.add(*this, [this](GridHandler& handler) { build(handler); });
  handlers.onActiveGridHandlerRemoved.add(*this, [](GridHandler&) { destroyAllEntities(); });
}

void MetaGameplayGridBuildTask::Dispose() { destroyAllEntities(); }

static void layOut(const IBoardManager& board) {
  const BoardLayoutDefinition* layout = board.definition() ? board.definition()->m_layout.value() : nullptr;
  if (!layout) return;
  auto& generators = Injection::Need<IGeneratorSolver>();
  for (const Ref<LevelLayoutItem>& item : layout->m_items) {
    if (!item) continue;
    for (GameEntity* spawned : SpawnSolver::SpawnLevelLayoutItem(*item)) {
      generators.FillInventoryAndBuffer(*spawned);
    }
  }
}

void MetaGameplayGridBuildTask::build(GridHandler& handler) {
  const IBoardManager* board = handler.boardManager();
  if (!board || !board->grid()) return;
  GameContext& game = Injection::Need<Contexts>().game();
  if (game.count() > 0) {
    Log::Error("Attempting to build the board but not all entities have been cleaned up properly.");
    destroyAllEntities();
  }
  GridManager& grid = *board->grid();
  const bool isNew = !grid.initialBoardGenerated();
  if (isNew) {
    layOut(*board);
  } else {
    for (const Ref<GameEntityDto>& item : std::vector(grid.GetEntityDto())) {
      if (item) SpawnSolver::SpawnGameEntityDto(*item);
    }
  }
  const auto placed = game.GetGroup(GameMatcher().AllOf<GridPositionComponent>()).GetEntities();
  if (isNew) {
    grid.SaveInitialBoardGeneration(placed);
    tellMeta(InitialBoardBuiltEvent(board->boardId()));
  } else {
    grid.RefreshTrackingState(placed);
  }
  handler.SetGridBuilt(true);
  // An event's board may come first.
  if (board->boardId() == BoardId::Default) Injection::Need<PlayerModel>().behaviour.SetCoreSeen();
}

}  // namespace mirrowen
