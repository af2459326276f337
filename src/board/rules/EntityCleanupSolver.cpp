/*
 * Removes items by a condition from a board's saved data and from the board on screen. The public
 * cleanups each build a pair of filters, one for saved items and one for live entities, and
 * CleanupEntities applies them to the places that its flags name. Saved items that were taken out
 * are returned to the caller, whereas live entities are just marked dead. Both filters of a pair
 * have to agree, or the saved board and the shown one would drift apart.
 */
#include "board/rules/EntityCleanupSolver.h"

#include <algorithm>
#include <set>

#include "board/GameEntityDtoUtil.h"
#include "board/GameplayItemQueueItem.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GameGrid.h"
#include "board/grid/GameNodeFilter.h"
#include "board/grid/IGridHandler.h"
#include "board/managers/GridManager.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/InventoryManager.h"
#include "board/managers/ItemQueueManager.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "foundation/Injection.h"
#include "liveops/ILiveOpsManager.h"
#include "save/records/board/BoardItemSaveRecords.h"

namespace mirrowen {
namespace {

using Items = EntityCleanupSolver::RemovedItems;

// Moves what the filter wants from one list to the other.
template <class Filter>
bool takeOut(Items& from, Items& removed, const Filter& wanted) {
  // The partition moves the wanted items to the end and keeps the order on both sides. From a, X,
  // b, Y with X and Y wanted, `from` keeps a, b and `removed` gains X, Y. Null entries count as
  // kept.
  const auto kept = std::stable_partition(
      from.begin(), from.end(), [&](const Ref<GameEntityDto>& item) { return !item || !wanted(*item); });
  // False lets the callers skip writing back a list that hasn't changed.
  if (kept == from.end()) return false;
  removed.insert(removed.end(), kept, from.end());
  from.erase(kept, from.end());
  return true;
}

template <class Filter>
void takeFromBoard(GridManager* grid, Items& removed, const Filter& wanted) {
  if (!grid) return;
  // `gone` is kept apart from `removed`, because the snapshot call must get just the items of this
  // grid, and `removed` may hold others from before.
  Items items = grid->GetEntityDto(), gone;
  if (!takeOut(items, gone, wanted)) return;
  grid->SetGameEntityDtos(std::move(items));
  grid->RemoveMergeCoreSnapshotForGameEntityDto(gone);
  removed.insert(removed.end(), gone.begin(), gone.end());
}

// An entry of several items keeps the others.
template <class Filter>
void takeFromQueue(ItemQueueManager* queue, Items& removed, const Filter& wanted) {
  if (!queue) return;
  // The loop runs over its own copy of the list, since RemoveQueuedItem may take entries out of
  // the queue on the way.
  const auto entries = queue->GetAllItems();
  for (const Ref<GameplayItemQueueItem>& item : entries) {
    auto* entry = dynamic_cast<GameEntityGameplayItemQueueItem*>(item.get());
    // A queue entry of another kind yields an empty list, from which nothing can be taken, so it
    // is passed over.
    Items items = entry ? entry->gameEntityDto() : Items();
    if (!takeOut(items, removed, wanted)) continue;
    entry->setGameEntityDto(std::move(items));
    // The entry was changed in place, so the queue has to be told. An entry that is no longer
    // valid without the removed items leaves the queue altogether.
    if (entry->IsValid()) {
      queue->RegisterChange();
    } else {
      queue->RemoveQueuedItem(*entry);
    }
  }
}

template <class Filter>
void takeFromStorage(InventoryManager* storage, Items& removed, const Filter& wanted) {
  if (!storage) return;
  for (InventorySlot* slot : storage->GetAllInventorySlots()) {
    if (!slot->m_storedEntity || !wanted(*slot->m_storedEntity)) continue;
    // The item is put on the list before its slot is cleared, as the slot's reference can't be
    // relied on afterwards.
    removed.push_back(slot->m_storedEntity);
    storage->RemoveStoredGameEntity(*slot);
  }
}

struct EventOfItem {
  bool belongsToOne = false;
  const ILiveOpEvent* event = nullptr;  // null when it doesn't run
};

EventOfItem findEvent(const GameEntityDefinition* definition, const std::string& instanceId) {
  const auto* liveOpItem =
      definition ? definition->GetComponentDefinition<LiveOpItemComponent::Definition>() : nullptr;
  if (!liveOpItem) return {};
  const auto& liveOps = Injection::Need<ILiveOpsManager>();
  // An instance id, if there is one, decides alone: an item of an earlier run isn't matched to a
  // new run through its definition. Without an id the event named in the definition is looked up.
  if (!instanceId.empty()) return {true, liveOps.GetRunningEventByInstanceId(instanceId)};
  const LiveOpEventId* eventId = liveOpItem->m_liveOpId.value();
  return {true, eventId ? liveOps.GetLiveOpEvent(eventId) : nullptr};
}

EventOfItem findEvent(const GameEntityDto& item) {
  const auto* ofEvent = item.GetComponent<LiveOpItemComponentDto>();
  return findEvent(GameEntityDtoUtil::FindGameEntityDefinition(&item),
                   ofEvent ? ofEvent->m_liveOpInstanceId : std::string());
}

EventOfItem findEvent(const GameEntity& item) {
  const auto* component = item.find<LiveOpItemComponent>();
  return findEvent(item.definition(), component ? component->liveOpInstanceId : std::string());
}

const GameMatcher& draggable() {
  static const GameMatcher matcher =
      GameMatcher().AllOf<DraggableComponent>().NoneOf<LockedComponent, DeadComponent>();
  return matcher;
}

bool withholdsItems(const GameEntityDefinition& definition) {
  const auto* blocks = definition.GetComponentDefinition<BlockerComponent::Definition>();
  if (!blocks) return false;
  // Saved items have no live blocker to ask, so one is made from the definition for the moment and
  // put to the same question: would it hold back something draggable?
  BlockerComponent blocker;
  blocker.SetDefinition(blocks);
  return Blocks(blocker, draggable());
}

using Cells = std::set<std::pair<int32_t, int32_t>>;

Cells findBlockedCells(const Items& items) {
  Cells blocked;
  for (const Ref<GameEntityDto>& item : items) {
    Vector2Int cell;
    const GameEntityDefinition* definition = GameEntityDtoUtil::FindGameEntityDefinition(item.get());
    // Items without a grid position can't cover a cell and are left out.
    if (definition && item->TryGetGridPosition(cell) && withholdsItems(*definition)) {
      blocked.emplace(cell.x, cell.y);
    }
  }
  return blocked;
}

bool bringsReward(const GameEntityDefinition* definition) {
  return definition && definition->HasComponentDefinition<RewardComponent::Definition>();
}

}  // namespace

EntityCleanupSolver::EntityCleanupSolver(Contexts& contexts)
    : m_entitiesOnBoard(
          contexts.game().GetGroup(GameMatcher().AllOf<IdComponent>().NoneOf<DeadComponent>())) {}

// An empty filter switches its half off: without `dataFilter` the saved data stay untouched, and
// without `boardFilter` the entities do. The result lists saved items only, so live entities
// marked dead don't show up in it.
Items EntityCleanupSolver::CleanupEntities(IBoardManager& board,
                                           const DataFilter& dataFilter,
                                           const BoardFilter& boardFilter,
                                           RunFlags places) const {
  // `places` is a set of bits, and a place is included as soon as it shares a bit with it.
  const auto has = [places](RunFlags place) { return (int32_t(places) & int32_t(place)) != 0; };
  Items removed;
  if (dataFilter) {
    if (has(RunFlags::ModelBoard)) takeFromBoard(board.grid(), removed, dataFilter);
    if (has(RunFlags::ModelRewardQueue)) takeFromQueue(board.itemQueue(), removed, dataFilter);
    if (has(RunFlags::ModelInventory)) takeFromStorage(board.inventory(), removed, dataFilter);
  }
  if (!boardFilter || !has(RunFlags::RuntimeBoard)) return removed;
  const auto* handler = Injection::Get<IGridHandler>();
  const IBoardManager* shown = handler ? handler->boardManager() : nullptr;
  // The entities belong to the board on screen. If another board is being cleaned, marking them
  // would remove items from the wrong one.
  if (!shown || shown->boardId() != board.boardId()) return removed;
  for (GameEntity* item : m_entitiesOnBoard.GetEntities()) {
    if (boardFilter(*item)) item->set<DeadComponent>();
  }
  return removed;
}

Items EntityCleanupSolver::CleanupLiveOpEntities(IBoardManager& board, const ILiveOpEvent& event) const {
  // One generic lambda serves as both filters, since findEvent has an overload for saved items and
  // one for entities. An item whose event isn't running yields null and so never equals the event
  // passed in.
  const auto isOfEvent = [&event](const auto& item) { return findEvent(item).event == &event; };
  return CleanupEntities(board, isOfEvent, isOfEvent);
}

Items EntityCleanupSolver::CleanupEndedLiveOps(IBoardManager& board) const {
  const auto isLeftOver = [](const auto& item) {
    const EventOfItem found = findEvent(item);
    // Both parts are needed: an ordinary item has no event either, but it doesn't belong to one
    // and stays.
    return found.belongsToOne && !found.event;
  };
  return CleanupEntities(board, isLeftOver, isLeftOver);
}

Items EntityCleanupSolver::CleanupRewardEntities(IBoardManager& board) const {
  // The blocked cells are gathered before anything is removed, and the filter refers to them
  // throughout. With a blocker saved on (1, 2), a reward on that cell stays, while one on (3, 2)
  // goes.
  const Cells blocked = board.grid() ? findBlockedCells(board.grid()->GetEntityDto()) : Cells();
  return CleanupEntities(
      board,
      [&blocked](const GameEntityDto& item) {
        Vector2Int cell;
        // An item without a grid position fails the first test and is kept, whatever reward it
        // brings.
        return item.TryGetGridPosition(cell) && !blocked.contains({cell.x, cell.y}) &&
               bringsReward(GameEntityDtoUtil::FindGameEntityDefinition(&item));
      },
      [](const GameEntity& item) {
        // The live board answers the same question through the node filter, which looks at the
        // blockers that really stand on the item's cell.
        static const GameBlockerNodeFilter filter(draggable());
        return bringsReward(item.definition()) && filter.Finds(item);
      });
}

}  // namespace mirrowen
