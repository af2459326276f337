/*
 * Answers a tap on the queue by spawning the records of one queue entry on empty cells. The cell
 * is found first, then the entry, and the queue is changed only after something has been placed,
 * so a failed attempt leaves the entry as it was. What was placed is handed on as an action that
 * extends the player's move.
 */
#include "board/rules/QueuedItems.h"

#include <algorithm>

#include "board/GameEntityDtoUtil.h"
#include "board/GameEvents.h"
#include "board/GameplayItemQueueItem.h"
#include "board/RandomNumberGenerators.h"
#include "board/entities/Contexts.h"
#include "board/entities/MoveActions.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GridLayoutController.h"
#include "board/grid/IGridHandler.h"
#include "board/grid/SpawnSolver.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/rules/ItemBanner.h"
#include "economy/CurrencyManager.h"
#include "engine/SceneObject.h"
#include "engine/audio/Audio.h"
#include "engine/entities/EntityRule.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"
#include "save/records/board/BoardItemSaveRecords.h"

namespace mirrowen {

// Null on a full board. Nothing is drawn at random when there is a single free cell, and without a
// generator the first one is taken.
static GameGridNode* chooseEmptyNode(const GameGridGraph& graph) {
  const std::vector<GameGridNode*> empty = graph.emptyNodes().nodes();
  if (empty.empty()) return nullptr;
  auto* random = Injection::Get<RandomNumberGenerators>();
  return empty[random && empty.size() > 1 ? size_t(random->gameplay.GetInt(int32_t(empty.size()))) : 0];
}

static void place(Contexts& contexts, PlayerMoveEntity& move) {
  const auto& board = Injection::Need<IBoardManager>();
  ItemQueueManager* queue = board.itemQueue();
  if (!queue) return;
  const auto& attempt = move.get<QueuedItemPlaceAttemptAction>();
  // Null if the controller is no component; then there is neither a banner nor a start position
  // for the action.
  const auto* button = dynamic_cast<Component*>(attempt.queuedItemController.object());
  const auto& handler = Injection::Need<IGridHandler>();
  GameGridNode* cell = chooseEmptyNode(*handler.gridGraph());
  if (!cell) {
    if (button) Injection::Need<ScreenBannerController>().ShowBoardFull(button->object());
    return;
  }
  // The tapped entry has precedence; without one, the next in the queue is used.
  const Ref<GameEntityGameplayItemQueueItem> entry =
      attempt.queuedItem ? attempt.queuedItem : Ref(queue->GetNextItem());
  if (!entry) return;  // another finger has tapped for the last one in the same moment
  const auto& waiting = queue->GetAllItems();
  // The attempt may hold an entry that has already left the queue, and placing that would hand out
  // its items a second time.
  if (!contains(waiting, entry.get())) {
    const Ref<GameEntityDto> item = entry->gameEntityDto().empty() ? nullptr : entry->gameEntityDto()[0];
    Log::Error(
        "Attempted to redeem an Queued Item that was not present in the model. Prevent rewarding of item: " +
        (item && item->m_identifier ? item->m_identifier->ToString() : ""));
    return;
  }

  std::vector<GameEntity*> placed;
  std::vector<Ref<GameEntityDto>> left;
  for (const Ref<GameEntityDto>& record : entry->gameEntityDto()) {
    // What a gift brings lies side by side.
    if (!placed.empty() && cell) cell = handler.gridGraph()->FindClosestEmptyGameNode(*cell);
    // The first record gets the chosen cell, and once something is placed each later one looks for
    // the empty cell closest to the last. With three records and two free cells, two are placed
    // and the third goes to the list of those left. A record that fails to spawn goes there too,
    // while a null one is dropped.
    GameEntity* item = record && cell ? SpawnSolver::SpawnGameEntityDto(*record, cell->position) : nullptr;
    if (item) {
      placed.push_back(item);
      tellMeta(GameEvents::ObjectPlacedFromRewardQueue{{}, item});
    } else if (record) {
      left.push_back(record);
    }
  }
  // Nothing was placed, so the entry keeps all its records and no action is made.
  if (placed.empty()) return;
  PlayerMoveEntity& node =
      contexts.playerMove().entityFactory().CreateNewActionOrExtend<PlaceQueuedItemOntoBoardAction>(&move);
  auto& action = node.get<PlaceQueuedItemOntoBoardAction>();
  action.entities.AddRange(placed);
  if (button && handler.gridLayout()) {
    const Vector2 from = handler.gridLayout()->ObjectToGrid(button->object());
    action.queueItemPosition = {from.x, from.y, 0};
  }
  // There may be room for the rest later, or another version of the game knows it.
  entry->setGameEntityDto(left);
  // The entry leaves the queue once it is empty. Otherwise it was altered in place, and the queue
  // has to be told of the change.
  if (left.empty()) {
    queue->RemoveQueuedItem(*entry);
  } else {
    queue->RegisterChange();
  }
}

Ref<System> QueuedItemsPlacementSystem(Contexts& contexts) {
  const auto fits = PlayerMoveMatcher().AllOf<QueuedItemPlaceAttemptAction>();
  return rule(contexts.playerMove(), fits, [&contexts](PlayerMoveEntity& move) {
    if (!Injection::Need<IGridHandler>().gridGraph()) return;
    place(contexts, move);
  });
}

}  // namespace mirrowen
