/*
 * Keeps a running tally for each board in CoreStateDiffTrackingModel and hands it out as Json. The
 * handlers set up in Initialize add to the entry of the open board, grouping equal items and equal
 * energy sources. A timer calls poll, which asks for a cloud save and sends an event if anything
 * has gathered. TakeStateDiff turns one board's tally into Json, removes it and restarts the
 * timer, so each change is handed out once.
 */
#include "analytics/CoreStateDiffManager.h"

#include <algorithm>
#include <cmath>

#include "board/GameEvents.h"
#include "board/entities/GameComponents.h"
#include "board/entities/GameEntity.h"
#include "board/grid/IGridHandler.h"
#include "board/items/MergePath.h"
#include "board/managers/MultipleBoardsManager.h"
#include "board/rules/MergeUtils.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "economy/CurrencyName.h"
#include "economy/RewardEvents.h"
#include "economy/SimpleTimer.h"
#include "economy/TimerEvents.h"
#include "economy/TimerState.h"
#include "engine/World.h"
#include "save/CloudSaves.h"
#include "save/CoreStateDiffTrackingModel.h"
#include "save/ModelManager.h"
#include "save/player/PlayerModel.h"
#include "services/AnalyticsEvents.h"
#include "services/PlayerTraitKeys.h"

namespace mirrowen {
namespace {

using Board = CoreStateDiffTrackingBoardDto;
using Items = std::vector<Ref<MergeCoreStateDiffObjectDto>>;

CoreStateDiffTrackingModel& model() { return Injection::Need<CoreStateDiffTrackingModel>(); }

// Finds the board's tally or starts an empty one, so asking is enough to create an entry. The
// reference is to the object held by the Ref, so it outlives growth of the list but not the
// removal of its entry.
Board& stateDiffOf(const std::string& boardId) {
  auto& boards = model().boards;
  const auto found = std::ranges::find(boards, boardId, [](const auto& board) { return board->m_boardId; });
  if (found != boards.end()) return **found;
  boards.push_back(make<Board>());
  boards.back()->m_boardId = boardId;
  return *boards.back();
}

// What the player does now belongs to the board that is open; without one it is not counted.
template <class F>
void onOpenBoard(F count) {
  const auto* grid = Injection::Get<IGridHandler>();
  const IBoardManager* board = grid ? grid->boardManager() : nullptr;
  if (!board) return;
  count(stateDiffOf(board->boardId().id), *board);
  model().RegisterChange();
}

// Counts the item in the entry with the same path and level, and makes that entry if there is
// none. Merging two items of level 2 on one path therefore gives a single entry with count 2. An
// item without a merge level gets level -1 and goes under the path the caller names. The entry is
// returned so that the caller can fill in the rest.
MergeCoreStateDiffObjectDto& add(Items& items, const GameEntity& item, const std::string& withoutPath) {
  const auto* merging = item.find<MergeLevelComponent>();
  const std::string path = merging && merging->path ? merging->path->id() : withoutPath;
  const int32_t level = merging ? merging->level : -1;
  auto found = std::ranges::find_if(
      items, [&](const auto& known) { return known->m_path == path && known->m_level == level; });
  if (found == items.end()) {
    found = items.insert(found, make<MergeCoreStateDiffObjectDto>());
    (*found)->m_path = path;
    (*found)->m_level = level;
  }
  ++(*found)->m_count;
  return **found;
}

void add(Items Board::*items, const GameEntity& item) {
  onOpenBoard([&](Board& board, const IBoardManager&) {
    add(board.*items, item, "N/A").m_subtype = MergeUtils::IsItemInBubble(item) ? "bubb" : "";
  });
}

// Sums up amounts by origin and kind of energy; what is spent comes in as a negative amount. Three
// uses of a generator that costs 1 leave one "gen" entry of -3.
void addEnergy(Board& board, int32_t amount, const std::string& origin, CurrencyId energy) {
  const std::string& name = CurrencyName::FromEnum(energy);
  for (const auto& known : board.m_energyEarned) {
    if (known->m_origin != origin || known->m_energyType != name) continue;
    known->m_amount += amount;
    return;
  }
  const auto& earned = board.m_energyEarned.emplace_back(make<MergeCoreStateDiffEnergyEarnedDto>());
  earned->m_amount = amount;
  earned->m_origin = origin;
  earned->m_energyType = name;
}

// Books one use twice: as an item in the list of generators and as energy spent. The generator
// must have a GeneratorComponent, as its cost is read from there.
void onGeneratorUsed(Board& board, CurrencyId energy, const GameEntity& generator) {
  auto& used = add(board.m_generatorsActivated, generator, generator.definitionId());
  // Type, subtype and cost are set anew on each use, and only the count adds up. A passive
  // generator that is also temporary reads "psv-tmp".
  used.m_type = "gen";
  used.m_subtype = generator.has<GeneratorPassive>() ? "psv" : "act";
  if (generator.has<GeneratorTemporary>()) used.m_subtype += "-tmp";
  used.m_cost = generator.get<GeneratorComponent>().energyCost();
  addEnergy(board, -used.m_cost, "gen", energy);
  const char* trait = energy == CurrencyId::Energy          ? PlayerTraitKeys::TotalEnergyUsed
                      : energy == CurrencyId::ArcadeEnergy  ? PlayerTraitKeys::TotalArcadeEnergyUsed
                      : energy == CurrencyId::ToyshopEnergy ? PlayerTraitKeys::TotalToyshopEnergyUsed
                                                            : nullptr;
  // Energy of any other kind has no trait here and shows only in the board's tally.
  if (trait) Injection::Need<PlayerModel>().segmentation.traits.IncrementInt(trait);
}

// Leaves energy out on purpose: poll sends an event for energy alone, but asks for a cloud save
// only when items have changed.
bool hasItems(const Board& board) {
  return !(board.m_objectsMerged.empty() && board.m_objectsCreated.empty() &&
           board.m_objectsSpawned.empty() && board.m_generatorsActivated.empty() &&
           board.m_objectsPlacedFromRewardQueue.empty() && board.m_objectsSold.empty());
}

}  // namespace

void CoreStateDiffManager::Initialize() {
  EventDispatcher& bus = *Injection::Get<EventDispatcher>();
  bus.Add<GameEvents::ObjectsMerged>(*this, [](const auto& merged) {
    // Both items that went into the merge are counted, so one merge adds 2.
    add(&Board::m_objectsMerged, *merged.entity1);
    add(&Board::m_objectsMerged, *merged.entity2);
  });
  bus.Add<GameEvents::ObjectCreated>(
      *this, [](const auto& created) { add(&Board::m_objectsCreated, *created.entity); });
  bus.Add<GameEvents::ObjectSpawned>(
      *this, [](const auto& spawned) { add(&Board::m_objectsSpawned, *spawned.entity); });
  bus.Add<GameEvents::ObjectPlacedFromRewardQueue>(
      *this, [](const auto& placed) { add(&Board::m_objectsPlacedFromRewardQueue, *placed.entity); });
  bus.Add<GameEvents::GeneratorUsed>(*this, [](const auto& used) {
    onOpenBoard([&](Board& diff, const IBoardManager& board) {
      onGeneratorUsed(diff, board.energyType(), *used.generatorEntity);
    });
  });
  bus.Add<GameEvents::CurrencyTimerRecharged>(*this, [](const auto& recharged) {
    const CurrencyId energy = recharged.timerState->currencyId();
    // Timers of other currencies run over the same event and must not show up as energy.
    if (energy != CurrencyId::Energy && energy != CurrencyId::ArcadeEnergy) return;
    onOpenBoard([&](Board& diff, const IBoardManager&) {
      // Rounded, not cut, so a difference of 4.9999 counts as 5.
      addEnergy(diff, int32_t(std::lrint(recharged.newValue - recharged.oldValue)), "time", energy);
    });
  });
  bus.Add<RewardAppliedEvent>(*this, [](const auto& applied) {
    const auto* energy = dynamic_cast<const IRewardItemEnergyCurrency*>(applied.reward.get());
    // Rewards that are not energy have no place in this tally.
    if (!energy) return;
    onOpenBoard([&](Board& diff, const IBoardManager&) {
      addEnergy(diff, applied.reward->m_rewardAmount, applied.context.value, energy->Currency());
    });
  });
  // Without a world there is no polling, but the handlers above go on counting.
  if (auto* world = Injection::Get<World>()) {
    m_pollTimer = &SimpleTimer::Create(*world, 60);
    m_pollTimer->onIntervalElapsed.add(*this, [this] { poll(); });
  }
}

void CoreStateDiffManager::UnsubscribeFromEvents() {
  // The timer was created in the world, so it has to be disposed of here or it would go on calling
  // poll. The pointer is weak and may already be empty.
  if (m_pollTimer) m_pollTimer->Dispose();
}

void CoreStateDiffManager::poll() const {
  const auto* grid = Injection::Get<IGridHandler>();
  // The board manager is used below without a check, so the grid has to be ready first.
  if (!grid || !grid->isReady()) return;
  const Board& diff = stateDiffOf(grid->boardManager()->boardId().id);
  if (hasItems(diff)) Injection::Need<ModelManager>().cloud().CloudSave(CloudSavePriority::Low);
  // Stands after the last use of diff. Should the event lead to TakeStateDiff for this board, the
  // entry that diff refers to is removed.
  if (hasItems(diff) || !diff.m_energyEarned.empty()) track(CoreStatePollEvent{});
}

// Reading empties the tally: a second call right after the first gives an empty object. Lists with
// nothing in them are left out, so a missing key means that nothing of that kind happened.
Json CoreStateDiffManager::TakeStateDiff(const std::string& boardId) {
  Board& board = stateDiffOf(boardId);
  Json diff = Json::object();
  Json energy = Json::list();
  for (const auto& earned : board.m_energyEarned) {
    energy.add(
        toJson({{"amt", earned->m_amount}, {"src", earned->m_origin}, {"nrgt", earned->m_energyType}}));
  }
  if (!energy.elements().empty()) diff.set("nrge", energy);
  const std::pair<const char*, Items Board::*> lists[] = {{"mrgd", &Board::m_objectsMerged},
                                                          {"crtd", &Board::m_objectsCreated},
                                                          {"spwn", &Board::m_objectsSpawned},
                                                          {"sold", &Board::m_objectsSold},
                                                          {"pfrq", &Board::m_objectsPlacedFromRewardQueue},
                                                          {"gena", &Board::m_generatorsActivated}};
  for (const auto& [key, items] : lists) {
    std::vector<BoardItemChange> changes;
    for (const auto& item : board.*items) {
      changes.push_back(
          {item->m_path, item->m_level, item->m_count, item->m_cost, item->m_type, item->m_subtype});
    }
    if (!changes.empty()) diff.set(key, toAnalytics(changes));
  }
  // Compares addresses, so exactly the entry read above goes. The reference board must not be used
  // from here on.
  std::erase_if(model().boards, [&](const auto& known) { return known.get() == &board; });
  model().RegisterChange();
  // The next poll comes a full interval after this telling, not shortly after an event that has
  // just taken everything along.
  if (m_pollTimer) m_pollTimer->Restart();
  return diff;
}

void CoreStateDiffManager::CleanupUnusedBoards() {
  const auto& boards = Injection::Need<MultipleBoardsManager>();
  // Keeps the tallies of boards that the manager still knows, so it must have its boards before
  // this is called, or their tallies are lost.
  std::erase_if(model().boards, [&](const auto& diff) { return !boards.GetBoard(diff->m_boardId); });
}

}  // namespace mirrowen
