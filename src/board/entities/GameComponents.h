#pragma once

// What the rules of the board note on its items.

#include <cstdint>
#include <vector>

#include "board/entities/EntityList.h"
#include "engine/Math.h"
#include "engine/Time.h"

namespace mirrowen {

class AbstractEntityDefinition;
class GameEntity;
class GameEntityDefinition;
class InputEntity;
class MergePath;
class PlayerMoveEntity;
class ViewEntity;

// ---- What every entity has

struct IdComponent {
  int32_t value = 0;  // its place in the order of creation
  float time = 0;     // when the entity was made, in seconds of game time
};
struct DefinitionComponent {
  Weak<AbstractEntityDefinition> definition;
};
// The item is gone. It leaves the board at the end of the frame in which nobody locks it any more.
struct DeadComponent {};
struct ViewComponent {
  Weak<ViewEntity> entity;
};

// ---- Where it is

// Saved.
struct GridPositionComponent {
  Vector2Int position;
};
// Where it came onto the board, wherever it has got to since. Not saved.
struct SpawnPositionComponent {
  Vector2Int position;
};
// Where the finger holds it, in cells.
struct GridDragPosition {
  Vector2 position;
};
struct SelectedComponent {};
struct SelectionInput {
  Weak<InputEntity> entity;
};
// Sand over an item, a bubble around one: it goes wherever that goes.
struct FollowComponent {
  Weak<GameEntity> entity;
};
struct FollowedByComponent {
  EntityList<GameEntity> entities;
};
// Keeps a cell free for an item that a running move will put there.
struct PlaceholderComponent {};
// The move that acts on the item: what else happens to it extends that move.
struct MoveParentComponent {
  Weak<PlayerMoveEntity> entity;
};

// ---- Merging

struct MergeLevelComponent {
  Weak<MergePath> path;
  int32_t level = -1;

  bool IsMaxLevel() const;
  // What two of it become; null at the end of the path.
  GameEntityDefinition* GetNextLevel() const;
};
// So far all rules ask MergeLevelComponent instead.
struct MaxLevelComponent {};
// How many merges in a row have led to it, each with what the one before had made.
struct MatchChainCountComponent {
  int32_t chainCount = 0;
};
struct RecipeComponent {};
// An order of the board wants it.
struct GoalTargetComponent {};
// A live event wants it.
struct LiveOpTargetComponent {};
struct CollectedComponent {};

// Not to be seen, wherever it is.
struct HiddenComponent {};

// ---- Hits and triggers

// In this frame.
struct HitComponent {
  int32_t count = 0;
};
// The serials of the actions that have hit the item: none hits it twice.
struct HitByComponent {
  std::vector<int64_t> sources;
};
// On its way through the air, where nothing hits it.
struct PreventHitComponent {};
// Full, and about to fire as soon as the board rests.
struct AwaitBoardStaticComponent {};
// Freed from a blocker in this frame.
struct UnblockedComponent {};

enum class TriggerFlags : int32_t {
  None = 0,
  Automated = 1,
  Selection = 2,
  Tap = 4,
  DragDrop = 8,
  Hit = 16,
  Spawn = 32,
  Collection = 64,
  Death = 128,
  Counter = 256,
  BubbleSold = 512,
  Unlock = 1024,
  TimerExpiry = 2048,
};
constexpr TriggerFlags operator|(TriggerFlags a, TriggerFlags b) {
  return TriggerFlags(int32_t(a) | int32_t(b));
}
constexpr bool has(TriggerFlags flags, TriggerFlags flag) { return (int32_t(flags) & int32_t(flag)) != 0; }

// The item is to act, for all the reasons together.
struct TriggerComponent {
  TriggerFlags flag = TriggerFlags::None;
};

// ---- Generators, timers and their like; all but the last three are saved

struct ChargeTimerComponent {
  DateTime startTime;
  TimeSpan timeSinceStart;  // not saved
};
struct BufferChargeTimerComponent {
  DateTime startTime;
  TimeSpan timeSinceStart;  // not saved
};
struct GeneratorInventoryComponent {
  int32_t items = 0;
};
struct GeneratorBufferInventoryComponent {
  int32_t bufferItems = 0;
};
// How often each entry of the spawn list has come.
struct GeneratorTallyComponent {
  std::vector<int32_t> spawnedItemsTally;
  int32_t totalSpawnedCount = 0;
};
// Which of its required items a consumer wants now.
struct ConsumeTargetComponent {
  int32_t levelLayoutItem = 0;
};
struct ActivationCountComponent {
  int32_t count = 0;
};

// Set by a tutorial, which lets a generator rest for a moment.
struct TutorialChargeTimerComponent {
  DateTime startTime;
  TimeSpan timeSinceStart;
};
// A generator that found no free cell.
struct RequireBoardSpaceComponent {};
struct AdOfferedComponent {};

}  // namespace mirrowen
