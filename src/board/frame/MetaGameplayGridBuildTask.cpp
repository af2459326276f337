/*
 * Fills the game context with a board's entities when a grid handler becomes active, and empties
 * it when that handler goes or the task is disposed. A new board is spawned from its layout, a
 * known one from its saved items. Those that can't be spawned move to the item queue, and missing
 * generators are queued anew. What has a grid position is then handed back to the grid manager,
 * before the handler learns that its grid is built.
 */
#include "board/frame/MetaGameplayGridBuildTask.h"

#include <algorithm>

#include "board/BoardEvents.h"
#include "board/GameEntityDtoUtil.h"
#include "board/GameEvents.h"
#include "board/GameplayItemQueueItem.h"
#include "board/entities/Contexts.h"
#include "board/entities/EntityContextDisposeScope.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GridHandlerManager.h"
#include "board/grid/SpawnSolver.h"
#include "board/managers/GridManager.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/InventoryManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/rules/GeneratorSolver.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/GeneratorComponents.h"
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
      // Only the items of a new board are filled here; saved ones are spawned without this step.
      generators.FillInventoryAndBuffer(*spawned);
    }
  }
}

// What the player taps for more, again and again.
static bool bringsItems(const GameEntityDefinition* item) {
  // A passive or temporary generator doesn't count: a board with nothing but those left still gets
  // the ones of its layout back.
  return item && item->HasComponentDefinition<GeneratorComponent::Definition>() &&
         !item->HasComponentDefinition<GeneratorPassive::Definition>() &&
         !item->HasComponentDefinition<GeneratorTemporary::Definition>();
}

// Others' generators may have got here, too, and are no help.
static bool hasWhatBringsItems(const IBoardManager& board) {
  // Needs the definition, the inventory and the queue, which bringBackGenerators has tested before
  // it calls.
  const auto brings = [&board](const Ref<GameEntityDto>& item) {
    const GameEntityDefinition* definition = GameEntityDtoUtil::FindGameEntityDefinition(item.get());
    return bringsItems(definition) && board.definition()->AcceptsItem(definition->id());
  };
  if (std::ranges::any_of(board.grid()->GetEntityDto(), brings)) return true;
  if (std::ranges::any_of(board.inventory()->GetAllInventorySlots(),
                          [&](const InventorySlot* slot) { return brings(slot->m_storedEntity); }))
    return true;
  // The queue counts as well: a generator brought back at one opening may still wait there at the
  // next, and would otherwise be added again.
  return std::ranges::any_of(board.itemQueue()->GetAllItems(), [&](const auto& waiting) {
    const auto* entry = dynamic_cast<const GameEntityGameplayItemQueueItem*>(waiting.get());
    return entry && std::ranges::any_of(entry->gameEntityDto(), brings);
  });
}

// Nobody could go on without: what the board began with for that comes back, and is the next to be put down.
static void bringBackGenerators(const IBoardManager& board) {
  const BoardLayoutDefinition* layout = board.definition() ? board.definition()->m_layout.value() : nullptr;
  if (!layout || !board.itemQueue() || !board.inventory() || hasWhatBringsItems(board)) return;
  for (const Ref<LevelLayoutItem>& item : layout->m_items) {
    const GameEntityDefinition* definition = item ? item->GetGameEntityDefinition() : nullptr;
    // All generators of the layout come back, not just the first: with two of them, two are
    // queued.
    if (!bringsItems(definition)) continue;
    board.itemQueue()->AddItems({GameEntityDtoUtil::CreateGameEntityDto(*definition)}, true);
  }
}

void MetaGameplayGridBuildTask::build(GridHandler& handler) {
  const IBoardManager* board = handler.boardManager();
  if (!board || !board->grid()) return;
  GameContext& game = Injection::Need<Contexts>().game();
  // Leftovers with a grid position would end up in the group below and be saved as items of this
  // board.
  if (game.count() > 0) {
    Log::Error("Attempting to build the board but not all entities have been cleaned up properly.");
    destroyAllEntities();
  }
  GridManager& grid = *board->grid();
  const bool isNew = !grid.initialBoardGenerated();
  bool isWhole = true;
  if (isNew) {
    layOut(*board);
  } else {
    // Goes through a copy, so that the loop holds even if the grid's own list changes while items
    // spawn.
    for (const Ref<GameEntityDto>& item : std::vector(grid.GetEntityDto())) {
      if (!item || SpawnSolver::SpawnGameEntityDto(*item)) continue;
      // Newer content may know it: it waits beside the board.
      board->itemQueue()->AddItems({item}, false);
      // The saved list now has an item more than the board, so it has to be written again below.
      isWhole = false;
    }
    bringBackGenerators(*board);
  }
  const auto placed = game.GetGroup(GameMatcher().AllOf<GridPositionComponent>()).GetEntities();
  if (isNew) {
    grid.SaveInitialBoardGeneration(placed);
    tellMeta(InitialBoardBuiltEvent(board->boardId()));
  } else {
    // If all ten of ten items were spawned, the save still holds and only the tracking is
    // refreshed. If one failed, the grid is saved without it; otherwise it would be in the queue
    // and in the grid, and be queued once more at the next opening.
    isWhole ? grid.RefreshTrackingState(placed) : grid.Save(placed);
  }
  // Comes after spawning and saving, so that whoever waits for the grid finds both done.
  handler.SetGridBuilt(true);
  // An event's board may come first.
  if (board->boardId() == BoardId::Default) Injection::Need<PlayerModel>().behaviour.SetCoreSeen();
}

}  // namespace mirrowen
