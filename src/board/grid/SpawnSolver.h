#pragma once

#include <vector>

#include "engine/Math.h"
#include "foundation/Engine.h"

namespace mirrowen {

class GameEntity;
class GameEntityDefinition;
class GameEntityDto;
class GameGridNode;
class GameplayItemQueueItem;
class LevelLayoutItem;
class SpawnDefinition;
class SpawnDefinitionItem;
class SpawnQueueDefinition;

// What was drawn from a spawn list or taken from a spawn queue.
struct TallySpawnResult {
  bool success = false;
  std::vector<GameEntity*> spawnedEntities;              // on the board,
  std::vector<Ref<GameplayItemQueueItem>> itemsToQueue;  // or waiting beside it
  int32_t spawnGroupIndex = 0;
  SpawnDefinitionItem* spawnGroup = nullptr;
  bool tallyReset = false;  // every group had come as often as it weighs, and all began anew
};

// Puts items on the board, on a cell that the caller has chosen.
//
// Groups of items are drawn by weight. A tally remembers how often each has come: of the weights 3 and 1,
// four draws give exactly three of one and one of the other. The caller keeps the tally, and the place in a
// queue, and brings them up to date.
class SpawnSolver {
 public:
  using Entities = std::vector<GameEntity*>;
  using Tally = std::vector<int32_t>;

  // Nothing for an item that content lacks.
  static Entities SpawnLevelLayoutItem(const LevelLayoutItem& item);
  static Entities SpawnLevelLayoutItem(Vector2Int cell, const LevelLayoutItem& item);
  static Entities SpawnLevelLayoutItem(Vector2Int cell, const std::vector<Ref<LevelLayoutItem>>& items);
  static GameEntity& SpawnGameEntityDefinition(Vector2Int cell, const GameEntityDefinition& definition);
  // What came out on one cell together: each item after the first goes to the nearest free one that isn't
  // kept for something else, or waits beside the board.
  static void Spread(const Entities& items, std::vector<GameGridNode*> kept = {});

  static Entities SpawnEntityFromSpawnDefinition(Vector2Int cell, const SpawnDefinition& spawn);
  // Draws, but makes nothing.
  static TallySpawnResult GetItemsToSpawnAndUpdateTally(const SpawnDefinition& spawn, const Tally& tally);
  static TallySpawnResult SpawnBoardItemFromSpawnDefinitionWithTally(Vector2Int cell,
                                                                     const SpawnDefinition& spawn,
                                                                     const Tally& tally);
  static TallySpawnResult AddToItemQueueFromSpawnDefinitionWithTally(const SpawnDefinition& spawn,
                                                                     const Tally& tally);
  // No success once the queue is used up.
  static TallySpawnResult SpawnEntityFromQueueDefinition(Vector2Int cell,
                                                         const SpawnQueueDefinition& queue,
                                                         int32_t alreadySpawned);
  static TallySpawnResult AddToItemQueueFromQueueDefinition(const SpawnQueueDefinition& queue,
                                                            int32_t alreadySpawned);

  // Null for an item that content no longer has. It stands where it stood when it was saved,
  static GameEntity* SpawnGameEntityDto(const GameEntityDto& item) { return SpawnGameEntityDto(item, false); }
  // on another cell,
  static GameEntity* SpawnGameEntityDto(const GameEntityDto& item, Vector2Int cell);
  // or nowhere.
  static GameEntity* SpawnGameEntityDto(const GameEntityDto& item, bool ignorePosition);
};

}  // namespace mirrowen
