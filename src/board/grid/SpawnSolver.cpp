/*
 * Turns spawn definitions, layout items and saved records into entities on a cell or into entries
 * of the item queue. A weighted draw computes what is left of each weight, asks the dice for an
 * index and takes the group at that index; a queue definition takes its groups in order instead.
 * The tally and the count of earlier spawns belong to the caller, who learns from the result which
 * group was taken. All items of a group start on the same cell, and Spread can then move them
 * apart.
 */
#include "board/grid/SpawnSolver.h"

#include <algorithm>
#include <numeric>

#include "board/GameEntityDtoUtil.h"
#include "board/GameplayItemQueueItem.h"
#include "board/RandomNumberGenerators.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/SavedComponents.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/IGridHandler.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/ItemQueueManager.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/SpawnDefinitions.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "content/data/gameplay/ViewAndSequenceComponents.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "save/records/board/BoardItemSaveRecords.h"

namespace mirrowen {
namespace {

using Groups = std::vector<Ref<SpawnDefinitionItem>>;

RandomNumberGenerator& dice() { return Injection::Need<RandomNumberGenerators>().gameplay; }

// What is left of each weight. Empty, with an error in the log, for a list with a gap.
std::vector<int32_t> remainingWeights(const Groups& groups, const SpawnSolver::Tally& tally) {
  // Holds one weight for each group, in the same order, because the index drawn from it is used as
  // the group's index. Weights 5 and 3 with a tally of 2 and 3 leave 3 and 0. Negative weights
  // count as 0, and groups beyond the end of the tally as unused.
  std::vector<int32_t> weights;
  for (size_t i = 0; i < groups.size(); ++i) {
    if (!groups[i]) {
      Log::Error("Null SpawnDefinition item in SpawnDefinitionItem");
      // Leaving out just the gap would shift the later indexes, so the whole list is given up.
      // Callers take an empty list as a failed draw.
      return {};
    }
    const int64_t used = i < tally.size() ? tally[i] : 0;
    weights.push_back(int32_t(std::max<int64_t>(std::max(groups[i]->m_weight, 0) - used, 0)));
  }
  // A single group can be drawn whatever its weight or tally, so it is never used up and never
  // causes a tally reset.
  if (weights.size() == 1) weights[0] = 1;
  return weights;
}

// Sums in 64 bits, so large weights don't overflow.
int64_t sumOf(const std::vector<int32_t>& weights) {
  return std::accumulate(weights.begin(), weights.end(), int64_t(0));
}

// Makes one queue entry for each item rather than one for the group. An item that gives no record
// is logged and skipped while the rest still go in, and a board without a queue yields an empty
// list.
std::vector<Ref<GameplayItemQueueItem>> putAside(const SpawnDefinitionItem& group) {
  std::vector<Ref<GameplayItemQueueItem>> waiting;
  const auto& board = Injection::Need<IBoardManager>();
  if (!board.itemQueue()) return waiting;
  for (const Ref<LevelLayoutItem>& item : group.m_items) {
    const Ref<GameEntityDto> record = item ? GameEntityDtoUtil::CreateGameEntityDto(*item) : nullptr;
    if (!record) {
      Log::Error("Unable to create a GameEntityDto from LevelLayoutItem");
      continue;
    }
    waiting.push_back(board.itemQueue()->AddItems({record}, false));
  }
  return waiting;
}

// The count of earlier spawns is the index of the next group: in a queue of three, 2 takes the
// last group and 3 takes none. A negative count also takes none. A null group sets the index but
// not success.
TallySpawnResult next(const SpawnQueueDefinition& queue, int32_t alreadySpawned) {
  TallySpawnResult result;
  const size_t count = queue.m_queueSpawn ? queue.m_queueSpawn->m_items.size() : 0;
  if (alreadySpawned < 0 || size_t(alreadySpawned) >= count) return result;
  result.spawnGroupIndex = alreadySpawned;
  result.spawnGroup = queue.m_queueSpawn->m_items[size_t(alreadySpawned)].get();
  result.success = result.spawnGroup != nullptr;
  return result;
}

}  // namespace

// Leaves the first item where it is and moves the others to the free cells that the search reaches
// first from there. The first item must stand on a cell of the open grid. The cells in kept are
// not given out.
void SpawnSolver::Spread(const Entities& items, std::vector<GameGridNode*> kept) {
  if (items.size() < 2) return;
  GameGridNode& start = *NodeOf(*items.front());
  kept.push_back(&start);
  const GraphSearch& search = Injection::Need<IGridHandler>().gridGraph()->search();
  // Captures kept by reference, so a cell given to one item is refused to the next. The start is
  // in there too, though the search tests it first.
  const auto isFree = [&kept](GameGridNode& node) { return !contains(kept, &node) && IsFree(node); };
  // Runs over a copy, so the loop doesn't depend on the caller's list while components change.
  for (GameEntity* item : std::vector(items.begin() + 1, items.end())) {
    auto& board = Injection::Need<IBoardManager>();
    if (GameGridNode* free = search.FindNodesPath(start, isFree).goal) {
      item->set<GridPositionComponent>(free->position);
      kept.push_back(free);
    } else if (board.itemQueue()) {
      // The record is made from the definition, so state that the entity has gained doesn't go
      // with it into the queue.
      board.itemQueue()->AddItems({GameEntityDtoUtil::CreateGameEntityDto(*item->definition())}, false);
      item->set<DeadComponent>();
    }
  }
}

GameEntity& SpawnSolver::SpawnGameEntityDefinition(Vector2Int cell, const GameEntityDefinition& definition) {
  GameEntity& item = Injection::Need<Contexts>().game().CreateEntity(&definition);
  // Both start at the same cell, but Spread changes only the grid position, so the spawn position
  // still tells where the item came from.
  item.set<SpawnPositionComponent>(cell);
  item.set<GridPositionComponent>(cell);
  return item;
}

SpawnSolver::Entities SpawnSolver::SpawnLevelLayoutItem(const LevelLayoutItem& item) {
  return SpawnLevelLayoutItem(item.m_position, item);
}

SpawnSolver::Entities SpawnSolver::SpawnLevelLayoutItem(Vector2Int cell, const LevelLayoutItem& item) {
  // What differs from one live event to the next is put in its place before it gets here.
  const GameEntityDefinition* definition = item.GetGameEntityDefinition();
  if (!definition || dynamic_cast<const SkinnedMergePathLevelLayoutItem*>(&item)) return {};
  GameEntity& spawned = SpawnGameEntityDefinition(cell, *definition);
  if (const auto* withHealth = dynamic_cast<const GameEntityLevelLayoutItem*>(&item)) {
    // At least 1, even if the layout says 0 or less.
    const int32_t health = std::max(withHealth->m_health, 1);
    if (auto* component = spawned.find<HealthComponent>()) {
      component->startingHealth = health;
    } else if (auto* counter = spawned.find<CounterComponent>()) {
      // The counter is set so that the given health is what remains: with a trigger count of 5 and
      // a health of 2 it starts at 3. It is used only when there is no HealthComponent.
      counter->setCurrentCount(counter->triggerCount() - health);
    }
  } else if (const auto* withSprite = dynamic_cast<const SpriteChooserLevelLayoutItem*>(&item)) {
    if (auto* chooser = spawned.find<SpriteChooserComponent>())
      chooser->spriteIndex = withSprite->m_spriteIndex;
  }
  return {&spawned};
}

// Puts all items on the one cell and skips null entries. The returned order follows the list,
// which decides the item that Spread leaves in place.
SpawnSolver::Entities SpawnSolver::SpawnLevelLayoutItem(Vector2Int cell,
                                                        const std::vector<Ref<LevelLayoutItem>>& items) {
  Entities all;
  for (const Ref<LevelLayoutItem>& item : items) {
    if (!item) continue;
    const Entities spawned = SpawnLevelLayoutItem(cell, *item);
    all.insert(all.end(), spawned.begin(), spawned.end());
  }
  return all;
}

SpawnSolver::Entities SpawnSolver::SpawnEntityFromSpawnDefinition(Vector2Int cell,
                                                                  const SpawnDefinition& spawn) {
  if (spawn.m_items.empty()) return {};
  std::vector<int32_t> weights = remainingWeights(spawn.m_items, {});
  if (weights.empty()) return {};
  // If no group has any weight, each gets the same chance.
  if (sumOf(weights) == 0) std::ranges::fill(weights, 1);
  const int32_t drawn = dice().GetWeighted(weights);
  return drawn < 0 ? Entities() : SpawnLevelLayoutItem(cell, spawn.m_items[size_t(drawn)]->m_items);
}

// Reads the tally without changing it; the caller has to apply spawnGroupIndex and tallyReset.
TallySpawnResult SpawnSolver::GetItemsToSpawnAndUpdateTally(const SpawnDefinition& spawn,
                                                            const Tally& tally) {
  TallySpawnResult result;
  std::vector<int32_t> weights = remainingWeights(spawn.m_items, tally);
  if (weights.empty()) return result;
  const bool isUsedUp = sumOf(weights) == 0;
  // Once everything is used up, the draw starts over with full weights: weights 2 and 1 with a
  // tally of 2 and 1 leave nothing, so 2 and 1 are used again and tallyReset is set. Unlike the
  // draw without a tally, this one gives no equal chances when the full weights are all zero.
  if (isUsedUp) weights = remainingWeights(spawn.m_items, {});
  const int32_t drawn = dice().GetWeighted(weights);
  if (drawn < 0) {
    Log::Error("Generator was not able to find any weight on the given items.");
    return result;
  }
  result.success = true;
  result.spawnGroupIndex = drawn;
  result.spawnGroup = spawn.m_items[size_t(drawn)].get();
  result.tallyReset = isUsedUp;
  return result;
}

TallySpawnResult SpawnSolver::SpawnBoardItemFromSpawnDefinitionWithTally(Vector2Int cell,
                                                                         const SpawnDefinition& spawn,
                                                                         const Tally& tally) {
  TallySpawnResult result = GetItemsToSpawnAndUpdateTally(spawn, tally);
  // The group pointer may be followed only after success.
  if (result.success) result.spawnedEntities = SpawnLevelLayoutItem(cell, result.spawnGroup->m_items);
  return result;
}

TallySpawnResult SpawnSolver::AddToItemQueueFromSpawnDefinitionWithTally(const SpawnDefinition& spawn,
                                                                         const Tally& tally) {
  TallySpawnResult result = GetItemsToSpawnAndUpdateTally(spawn, tally);
  // Uses the same draw as spawning does, so only the destination differs.
  if (result.success) result.itemsToQueue = putAside(*result.spawnGroup);
  return result;
}

TallySpawnResult SpawnSolver::SpawnEntityFromQueueDefinition(Vector2Int cell,
                                                             const SpawnQueueDefinition& queue,
                                                             int32_t alreadySpawned) {
  TallySpawnResult result = next(queue, alreadySpawned);
  if (result.success) result.spawnedEntities = SpawnLevelLayoutItem(cell, result.spawnGroup->m_items);
  return result;
}

TallySpawnResult SpawnSolver::AddToItemQueueFromQueueDefinition(const SpawnQueueDefinition& queue,
                                                                int32_t alreadySpawned) {
  TallySpawnResult result = next(queue, alreadySpawned);
  if (result.success) result.itemsToQueue = putAside(*result.spawnGroup);
  return result;
}

GameEntity* SpawnSolver::SpawnGameEntityDto(const GameEntityDto& item, bool ignorePosition) {
  const GameEntityDefinition* definition = GameEntityDtoUtil::FindGameEntityDefinition(&item);
  // Checked before the entity is created, so a record without a definition leaves nothing behind
  // on the board.
  if (!definition) {
    Log::Error("Was unable to find a definition for saved game entity, " +
               (item.m_identifier ? item.m_identifier->ToString() : "") + ".");
    return nullptr;
  }
  GameEntity& spawned = Injection::Need<Contexts>().game().CreateEntity(definition);
  // A copy of the list, so dropping the position leaves the saved record as it was.
  auto components = item.m_components;
  if (ignorePosition) {
    std::erase_if(components, [](const auto& component) {
      return dynamic_cast<const GridPositionComponentDto*>(component.get());
    });
  }
  LoadComponents(spawned, components);
  return &spawned;
}

GameEntity* SpawnSolver::SpawnGameEntityDto(const GameEntityDto& item, Vector2Int cell) {
  // The saved position is left out of the load, and the given cell takes its place afterwards.
  GameEntity* const spawned = SpawnGameEntityDto(item, true);
  if (spawned) spawned->set<GridPositionComponent>(cell);
  return spawned;
}

}  // namespace mirrowen
