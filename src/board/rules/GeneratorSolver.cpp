/*
 * Carries out what generators give and how their charge and buffer are filled. An activation takes
 * its result from the first source that yields something: the item a restriction forces, then the
 * queue, then the spawn list; after that it lowers the charge, raises the tallies and records the
 * move. The filling methods keep charge, buffer and timers in step and record what was added.
 * State lives in the generator's components, except for shared lists and for queues counted by
 * board or globally, whose counts are kept by GameplayModel and SpawnQueueManager. A charge of
 * zero is stored as no component.
 */
#include "board/rules/GeneratorSolver.h"

#include <algorithm>

#include "board/GameEntityDtoUtil.h"
#include "board/GameEvents.h"
#include "board/GameplayItemQueueItem.h"
#include "board/RandomNumberGenerators.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/grid/GameGrid.h"
#include "board/grid/IBoardRestrictions.h"
#include "board/grid/SpawnSolver.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/managers/SpawnQueueManager.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/SpawnDefinitions.h"
#include "economy/TimersManager.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"
#include "save/gameplay/GameplayModel.h"
#include "save/records/board/BoardItemSaveRecords.h"
#include "state/TimeUtil.h"

namespace mirrowen {
namespace {

using Groups = std::vector<Ref<SpawnDefinitionItem>>;

template <class Action>
PlayerMoveEntity& record(GameEntity& generator) {
  return Injection::Need<Contexts>().playerMove().entityFactory().CreateNewActionOrExtendTarget<Action>(
      generator);
}

// ---- Where a generator's items come from

// The list that it draws from: shared with others of its kind, or its own. Null where there is only a queue.
struct SpawnList {
  // Set only for a list shared with others; it tells Generate to write the tally back to the
  // global one too.
  const SpawnListDefinition* shared = nullptr;
  const SpawnDefinition* spawn = nullptr;
  // A working copy: changes reach the generator or the model only when Generate stores them.
  std::vector<int32_t> tally;
};

int32_t totalSpawnedCount(const GameEntity& generator) {
  const auto* tally = generator.find<GeneratorTallyComponent>();
  return tally ? tally->totalSpawnedCount : 0;
}

SpawnList spawnListOf(const GameEntity& generator) {
  SpawnList list;
  // The shared list goes before an own one. If its reference is null the result is empty, and the
  // own list is not tried.
  if (const auto* global = generator.find<GeneratorGlobalSpawnList>()) {
    list.shared = global->spawnListReference();
    if (!list.shared) return list;
    list.spawn = list.shared->m_generatorSpawn.get();
    list.tally = Injection::Need<GameplayModel>().globalTally().GetTallyForSpawnList(*list.shared);
  } else if (const auto* own = generator.find<GeneratorSpawnList>()) {
    list.spawn = own->generatorSpawn();
    if (const auto* tally = generator.find<GeneratorTallyComponent>()) list.tally = tally->spawnedItemsTally;
  }
  return list;
}

// The place of the generator in its queue of items, wherever that is counted.
class QueueCounter {
 public:
  explicit QueueCounter(const GameEntity& generator) {
    const auto* component = generator.find<QueueComponent>();
    queue = component ? component->spawnQueueReference() : nullptr;
    if (!queue) return;
    m_type = component->type();
    m_board = Injection::Need<IBoardManager>().spawnQueueManager();
    m_model = Injection::Get<GameplayModel>();
    // The generator's own total serves Instance queues, and also the other types when their
    // manager or model is not there.
    count = totalSpawnedCount(generator);
    if (m_type == QueueType::Board && m_board) count = m_board->GetItemsSpawnedForQueueDefinition(*queue);
    if (m_type == QueueType::Global && m_model) {
      count = m_model->globalTally().GetItemsSpawnedForQueueDefinition(*queue);
    }
  }

  // Writes the count read at construction plus one, so a second call on the same counter would not
  // move the queue any further. An Instance queue needs nothing here, as Generate raises the
  // generator's total anyway.
  void advance() const {
    if (!queue) return;
    if (m_type == QueueType::Board && m_board) m_board->SetItemsSpawnedForQueueDefinition(*queue, count + 1);
    if (m_type == QueueType::Global && m_model) {
      m_model->globalTally().SetItemsSpawnedForQueueDefinition(*queue, count + 1);
    }
  }

  // Null when the generator has no queue; the other members then keep their defaults.
  const SpawnQueueDefinition* queue = nullptr;
  int32_t count = 0;

 private:
  QueueType m_type = QueueType::Instance;
  SpawnQueueManager* m_board = nullptr;
  GameplayModel* m_model = nullptr;
};

// ---- Making them

bool hasItems(const TallySpawnResult& result) {
  // Success alone is not enough: a result can succeed and still have brought nothing, for instance
  // a forced item that found no item queue to go to.
  return result.success && (!result.spawnedEntities.empty() || !result.itemsToQueue.empty());
}

// The item that a tutorial wants, from the group that has it, and nothing else of that group.
TallySpawnResult spawnForced(GameEntityDefinition& forced, const Groups& groups, const GameGridNode* node) {
  TallySpawnResult result;
  for (size_t i = 0; i < groups.size(); ++i) {
    if (!groups[i]) continue;
    // The wanted item may sit deeper in a group, so nested entries are searched too. The first
    // group that has it wins.
    const auto items = FindAllNestedGameEntities(*groups[i]);
    if (!contains(items, &forced)) continue;
    result.success = true;
    // Lets the tally count the forced item under its group, as if it had been drawn.
    result.spawnGroupIndex = int32_t(i);
    if (node) {
      result.spawnedEntities = {&SpawnSolver::SpawnGameEntityDefinition(node->position, forced)};
    } else if (auto& board = Injection::Need<IBoardManager>(); board.itemQueue()) {
      result.itemsToQueue = {
          board.itemQueue()->AddItems({GameEntityDtoUtil::CreateGameEntityDto(forced)}, true)};
    }
    return result;
  }
  return result;
}

TallySpawnResult spawnFromQueue(const QueueCounter& counter, const GameGridNode* node) {
  // The count is the place in the queue. Without a cell the item goes to the queue beside the
  // board, as it does in spawnFromList.
  return node ? SpawnSolver::SpawnEntityFromQueueDefinition(node->position, *counter.queue, counter.count)
              : SpawnSolver::AddToItemQueueFromQueueDefinition(*counter.queue, counter.count);
}

TallySpawnResult spawnFromList(const SpawnList& list, const GameGridNode* node) {
  return node ? SpawnSolver::SpawnBoardItemFromSpawnDefinitionWithTally(
                    node->position, *list.spawn, list.tally)
              : SpawnSolver::AddToItemQueueFromSpawnDefinitionWithTally(*list.spawn, list.tally);
}

// What went wrong where, for the log.
std::string describe(const GameEntity& generator, const GameGridNode* node) {
  // Without a cell the log shows a default position, not a real one.
  const Vector2Int cell = node ? node->position : Vector2Int();
  return "on position (" + std::to_string(cell.x) + ", " + std::to_string(cell.y) + ") from generator " +
         generator.definitionId() + ".";
}

// Counts one more of a group, in a tally as long as the list is now.
std::vector<int32_t> countUp(std::vector<int32_t> tally,
                             const Groups& groups,
                             const TallySpawnResult& result) {
  // A tally of {2, 1} for a list that now has three groups, with the last one drawn, becomes {2,
  // 1, 1}; if the draw asked for a reset, {0, 0, 1}. A list that got shorter loses its surplus
  // counts.
  if (result.tallyReset) tally.clear();
  tally.resize(groups.size());
  // A negative index turns into a huge number here, so the one comparison below keeps out both
  // ends.
  const auto drawn = size_t(result.spawnGroupIndex);
  if (drawn < tally.size()) ++tally[drawn];
  return tally;
}

}  // namespace

// Timers are started and compared with this same clock; mixing in another one would make elapsed
// times wrong.
DateTime boardNow() { return Injection::Need<TimersManager>().GetServerPreferredNow(); }

DateTime savedBoardTime(DateTime time) { return std::min(time, boardNow()); }

// Does not ask whether there is a charge: a generator without one gives all the same, so the check
// has to come before the call.
PlayerMoveEntity* GeneratorSolver::Generate(GameEntity& generator, GameGridNode* targetNode) {
  const SpawnList list = spawnListOf(generator);
  const QueueCounter counter(generator);
  static const Groups none;
  // The spawn list's groups count first, the queue's only where there is no list. They serve the
  // search for a forced item and set the length of the tally. The static empty list gives the
  // reference something to bind to.
  const Groups& groups = list.spawn                                     ? list.spawn->m_items
                         : counter.queue && counter.queue->m_queueSpawn ? counter.queue->m_queueSpawn->m_items
                                                                        : none;

  TallySpawnResult result;
  auto& restrictions = Injection::Need<IBoardRestrictions>();
  if (restrictions.IsGeneratorRestricted(generator)) {
    GameEntityDefinition* forced = restrictions.PopGeneratorRestriction(generator);
    // If the forced item cannot be made, the activation falls through to the usual sources instead
    // of failing.
    if (forced) result = spawnForced(*forced, groups, targetNode);
    if (!hasItems(result)) {
      Log::Error("Unable to generate items from board restriction " + describe(generator, targetNode) +
                 " Expected spawn: " + (forced ? forced->id() : "") + ". Will perform a default generate.");
    }
  }
  const bool isForced = hasItems(result);
  // The queue goes before the list. Once it yields nothing more, the next line lets the list take
  // over.
  if (!isForced && counter.queue) result = spawnFromQueue(counter, targetNode);
  if (!hasItems(result) && list.spawn) result = spawnFromList(list, targetNode);
  // What has only a queue counts on when that is used up: a generator for so many items ends all the same.
  if (!hasItems(result) && (list.spawn || !counter.queue)) {
    Log::Error("Unable to generate items " + describe(generator, targetNode));
    return nullptr;
  }

  // What has only a queue is not used up.
  if (const auto* inventory = generator.find<GeneratorInventoryComponent>(); inventory && list.spawn) {
    // The last item, 1 - 1 = 0, removes the component, and with that the generator is used up.
    setInventory(generator, inventory->items - 1);
  }
  std::vector<int32_t> tally = countUp(list.tally, groups, result);
  if (list.shared) {
    Injection::Need<GameplayModel>().globalTally().SetTallyForSpawnList(*list.shared, tally);
  }
  // The total rises by one for an activation, however many items came, and for forced ones too.
  // Limits of temporary generators are measured by it. With a shared list the generator also keeps
  // a copy of the common tally.
  generator.set<GeneratorTallyComponent>(std::move(tally), totalSpawnedCount(generator) + 1);
  // A forced item leaves the place in a Board or Global queue alone, so the item that was due
  // there still comes next.
  if (!isForced) counter.advance();

  PlayerMoveEntity* move = nullptr;
  if (targetNode) {
    move = &record<GenerateAction>(generator);
    auto& action = move->get<GenerateAction>();
    action.source = &generator;
    action.entities.AddRange(result.spawnedEntities);
  } else {
    move = &record<GeneratorToItemQueueAction>(generator);
    auto& action = move->get<GeneratorToItemQueueAction>();
    action.source = &generator;
    action.queueItems = result.itemsToQueue;
  }
  // The move carries the flag of the trigger on, so that it is known there as well.
  if (const auto* trigger = generator.find<TriggerComponent>()) move->set<TriggerComponent>(trigger->flag);
  for (GameEntity* item : result.spawnedEntities) tellMeta(GameEvents::ObjectSpawned{{}, item});
  return move;
}

void GeneratorSolver::GetNextConsumableItem(GameEntity& generator) {
  const auto* consume = generator.find<ConsumeComponent>();
  if (!consume) return;
  const auto count = int32_t(consume->requiredItems().size());
  const auto* target = generator.find<ConsumeTargetComponent>();
  RandomNumberGenerator& random = Injection::Need<RandomNumberGenerators>().misc;
  // The first required item is the choice for a generator without a target, for a list of one and
  // for an index that no longer fits the list.
  int32_t next = 0;
  if (target && count > 1 && target->levelLayoutItem >= 0 && target->levelLayoutItem < count) {
    const int32_t current = target->levelLayoutItem;
    switch (consume->consumeType()) {
      case ConsumeType::All:
        // Stays at 0; there is no single item to move on to.
        break;
      case ConsumeType::Rotate:
        // With three items, 0 leads to 1, 1 to 2, and 2 back to 0.
        next = (current + 1) % count;
        break;
      case ConsumeType::Random:
        // The same item may come again.
        next = random.GetInt(count);
        break;
      case ConsumeType::ExclusiveRandom:
        // A step of at least 1 and less than the count cannot end where it began: with three items
        // and 2 as the current one, steps of 1 and 2 lead to 0 and 1. A count above 1, tested
        // before, keeps the range from being empty.
        next = (current + random.GetInt(1, count)) % count;
        break;
    }
  }
  generator.set<ConsumeTargetComponent>(next);
}

bool GeneratorSolver::WantsRefill(const GeneratorBuffer& buffer, int32_t items, int32_t bufferItems) {
  // With a capacity of 5, a buffer of 4 is enough to start the timer for PartiallyFull. Empty
  // waits for 0, and the remaining type also for the generator's own charge to be gone.
  switch (buffer.rechargeType()) {
    case BufferRechargeType::PartiallyFull:
      return bufferItems != buffer.capacity();
    case BufferRechargeType::Empty:
      return bufferItems == 0;
    default:
      return bufferItems == 0 && items == 0;
  }
}

// Changes to the charge in both solvers go through here, so they never store a count of zero or
// less. Other code tests for the component alone, and EmptyInventoryCleanupSystem logs an error
// where one with nothing in it turns up.
void GeneratorSolver::setInventory(GameEntity& generator, int32_t items) {
  if (items > 0) {
    generator.set<GeneratorInventoryComponent>(items);
  } else {
    generator.remove<GeneratorInventoryComponent>();
  }
}

PlayerMoveEntity& GeneratorSolver::recordFill(GameEntity& generator, int32_t itemsAdded, int32_t itemsTotal) {
  PlayerMoveEntity& move = record<GeneratorInventoryFillAction>(generator);
  auto& fill = move.get<GeneratorInventoryFillAction>();
  fill.entity = &generator;
  fill.itemsAdded = itemsAdded;
  fill.itemsTotal = itemsTotal;
  return move;
}

PlayerMoveEntity* GeneratorSolver::FillInventory(GameEntity& generator, bool forceFull) {
  const auto* component = generator.find<GeneratorComponent>();
  if (!component) return nullptr;
  const int32_t capacity = component->inventoryCapacity();
  const auto* inventory = generator.find<GeneratorInventoryComponent>();
  const int32_t previous = inventory ? inventory->items : 0;
  // Nothing to add, but a timer may still be running and would otherwise go on for a full
  // generator.
  if (inventory && previous >= capacity) {
    generator.remove<ChargeTimerComponent>();
    return nullptr;
  }

  int32_t moved = capacity - previous;
  if (const auto* buffer = generator.find<GeneratorBuffer>()) {
    const auto* reserve = generator.find<GeneratorBufferInventoryComponent>();
    // A generator that has no reserve component yet counts as having a full buffer.
    const int32_t stock = reserve ? reserve->bufferItems : buffer->capacity();
    // With a capacity of 10, 4 items left and 3 in the buffer, 6 are wanted and 3 are moved: the
    // charge becomes 7 and the buffer 0.
    moved = std::min(stock, moved);
    const int32_t left = stock - moved;
    setInventory(generator, forceFull ? capacity : previous + moved);
    // Unlike the charge, an empty buffer keeps its component with 0, by which
    // GeneratorRechargeStartSystem knows that there is nothing to refill from.
    generator.set<GeneratorBufferInventoryComponent>(left);
    // A timer that runs already is left alone, since setting it again would throw away the time it
    // has counted.
    if (WantsRefill(*buffer, previous + moved, left) && !generator.has<BufferChargeTimerComponent>()) {
      generator.set<BufferChargeTimerComponent>(boardNow(), TimeSpan());
    }
  } else {
    setInventory(generator, capacity);
  }
  PlayerMoveEntity& move = recordFill(generator, moved, previous);
  // After a short buffer the charge is still below its capacity. Removing the timer makes
  // GeneratorRechargeStartSystem look again, and it starts a new one unless the buffer is at 0.
  generator.remove<ChargeTimerComponent>();
  return &move;
}

PlayerMoveEntity* GeneratorSolver::FillBuffer(GameEntity& generator) {
  const auto* buffer = generator.find<GeneratorBuffer>();
  if (!generator.has<GeneratorComponent>() || !buffer) return nullptr;
  generator.set<GeneratorBufferInventoryComponent>(buffer->capacity());
  // Must go before FillInventory, which may draw from the buffer and then start a fresh timer;
  // removed afterwards, that one would be lost.
  generator.remove<BufferChargeTimerComponent>();
  // While a charge timer runs, the charge waits for it and draws from the buffer then. Otherwise
  // it is topped up now, as an empty buffer kept its timer from starting. Null can thus come back
  // although the buffer was filled.
  return generator.has<ChargeTimerComponent>() ? nullptr : FillInventory(generator, false);
}

PlayerMoveEntity* GeneratorSolver::FillInventoryAndBuffer(GameEntity& generator) {
  const auto* component = generator.find<GeneratorComponent>();
  if (!component) return nullptr;
  const int32_t capacity = component->inventoryCapacity();
  // Whatever was left is overwritten, not added to. Timers are not touched here; the systems that
  // watch them remove them when they find charge and buffer full.
  setInventory(generator, capacity);
  PlayerMoveEntity& move = recordFill(generator, capacity, capacity);
  if (const auto* buffer = generator.find<GeneratorBuffer>()) {
    generator.set<GeneratorBufferInventoryComponent>(buffer->capacity());
  }
  return &move;
}

// Ignores any buffer and the flag: 4 of 10 become 10, with 6 recorded as added. The timer is
// removed even if nothing was missing.
PlayerMoveEntity* GeneratorSolver2::FillInventory(GameEntity& generator, bool /*forceFull*/) {
  const auto* component = generator.find<GeneratorComponent>();
  if (!component) return nullptr;
  const int32_t capacity = component->inventoryCapacity();
  const auto* inventory = generator.find<GeneratorInventoryComponent>();
  const int32_t previous = inventory ? inventory->items : 0;
  PlayerMoveEntity* move = nullptr;
  if (!inventory || previous < capacity) {
    setInventory(generator, capacity);
    move = &recordFill(generator, capacity - previous, previous);
  }
  generator.remove<ChargeTimerComponent>();
  return move;
}

}  // namespace mirrowen
