/*
 * Builds a random customer order out of items the player can produce with the tools at hand. The
 * constructor collects the merge paths of those tools once, and FindProceduralOrder then draws
 * items from them one by one within an energy budget. Each draw lists the affordable candidates,
 * weighs them against what open orders ask for, and loosens the rule against repeats when the list
 * is empty. Without any paths the order is empty.
 */
#include "board/orders/ProceduralOrderSolver.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "board/GameEntityDtoUtil.h"
#include "board/RandomNumberGenerators.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GameGrid.h"
#include "board/grid/GameMatcherCache.h"
#include "board/grid/IGridHandler.h"
#include "board/items/GameMergeModel.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/InventoryManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/orders/OrderSlots.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "save/gameplay/GameplayModel.h"

namespace mirrowen {

ProceduralOrderSolver::ProceduralOrderSolver(IBoardManager& board) : m_board(board) {
  const auto& openBoard = Injection::Need<IBoardManager>();
  const GameGrid* grid = CurrentGrid();
  // The grid comes from CurrentGrid and not from the board passed in, so another board than the
  // open one must stop here. Both lists then stay empty and FindProceduralOrder returns an empty
  // order.
  if (!grid || openBoard.boardId() != board.boardId()) return;

  const auto& paths = Injection::Need<GameMergeModel>();
  // Tools count once per definition: a second one of the same kind, on the grid or in storage,
  // adds no paths. Definitions that generate nothing are left out.
  const auto add = [&](const GameEntityDefinition* item) {
    if (!item || contains(m_boardGenerators, item)) return;
    const auto generated = paths.GetMergePathsFromGameEntityDefinition(*item);
    if (generated.empty()) return;
    m_boardGenerators.push_back(item);
    m_generatedMergePaths.insert(m_generatedMergePaths.end(), generated.begin(), generated.end());
  };
  for (const GameGridNode* node : grid->GetNodes()) {
    const GameEntity* generator = GameMatcherCache::GeneratorFilter().First(*node);
    if (generator) add(generator->definition());
  }
  if (InventoryManager* storage = board.inventory()) {
    for (const InventorySlot* slot : storage->GetAllInventorySlots()) {
      if (!slot->m_isLocked) add(GameEntityDtoUtil::FindGameEntityDefinition(slot->m_storedEntity.get()));
    }
  }
  m_generatedMergePaths = paths.ExpandMergePaths(m_generatedMergePaths);
}

// Levels count from 0, so the result is capped at the last index: on a path of 5 levels, a
// recorded 7 gives 4. A path without a definition gives -1.
int32_t ProceduralOrderSolver::highestMade(const MergePath& path) {
  if (!path.definition) return -1;
  auto& progress = Injection::Need<GameplayModel>();
  return std::min(path.LevelCount() - 1,
                  progress.itemDiscovery().HighestLevelCreatedItemForPath(*path.definition));
}

// Levels count from 0. For level 3 the item at index 2 must have been made, while levels 0 and 1
// both look at index 0. A level beyond the recorded values gives false.
bool ProceduralOrderSolver::canAskFor(const MergePath& path, int32_t level) {
  if (!path.definition) return false;
  const std::vector<bool> made =
      Injection::Need<GameplayModel>().itemDiscovery().GetCreatedValuesForPath(*path.definition);
  const auto below = size_t(std::max(0, level - 1));
  return below < made.size() && made[below];
}

namespace {

// What customers want already. What is wanted often is less likely to be wanted again.
struct Wanted {
  // Counts each occurrence, so an item asked for by two orders counts 2, and a path counts the sum
  // over its items. Items without a path are counted by item only.
  explicit Wanted(const AbstractOrdersManager& orders, const GameMergeModel& mergeModel) {
    for (const Ref<GameplayOrder>& order : orders.GetCurrentActiveOrders()) {
      for (const GameEntityDefinition* item : order->GetCollectedGameEntityDefinitions()) {
        ++items[item];
        if (const MergePath* path = mergeModel.GetPath(*item)) ++paths[path];
      }
    }
  }
  // An item wanted twice on a path wanted three times gets 4^-0.5 * 5^-0.25, about 0.33, against 1
  // for an item nobody wants. The weights differ only once nothing is avoided any more: before
  // that, wanted items aren't among the candidates and each one weighs 1.
  double weightOf(const GameEntityDefinition* item, const MergePath* path) const {
    const auto found = items.find(item);
    const auto onPath = paths.find(path);
    return found == items.end() || onPath == paths.end()
               ? 1
               : std::pow(found->second + 2, -0.5) * std::pow(onPath->second + 2, -0.25);
  }

  std::map<const GameEntityDefinition*, int> items;
  std::map<const MergePath*, int> paths;
};

struct Candidate {
  GameEntityDefinition* item;
  int32_t cost;
  double weight;
};

// A weighted draw; the candidates must not be empty. With weights 1 and 0.5 and a roll of 0.8,
// left starts at 1.2, falls to 0.2 after the first and below 0 at the second, which is chosen. The
// last candidate is the fallback when rounding leaves left just above 0.
const Candidate& pick(const std::vector<Candidate>& candidates, RandomNumberGenerator& chance) {
  double sum = 0;
  for (const Candidate& candidate : candidates) sum += candidate.weight;
  double left = chance.GetFloat() * sum;
  for (const Candidate& candidate : candidates) {
    left -= candidate.weight;
    if (left <= 0) return candidate;
  }
  return candidates.back();
}

}  // namespace

ProceduralOrderSolver::Items ProceduralOrderSolver::FindProceduralOrder(
    const CustomerProceduralOrderSlotDefinition& slot) const {
  auto& random = Injection::Need<RandomNumberGenerators>();
  if (m_generatedMergePaths.empty()) return {};
  const auto& mergeModel = Injection::Need<GameMergeModel>();
  // Counted once, before the first draw. Items chosen for this order aren't added, so the same
  // item can be chosen twice.
  const Wanted wanted(*m_board.orders(), mergeModel);

  // Nothing may be asked for that nobody can have made yet. Only where nothing was made at all, as in a new
  // workshop, customers begin with the first two levels: else nobody would come there.
  const bool isNewBoard =
      std::ranges::none_of(m_generatedMergePaths, [](const MergePath* path) { return canAskFor(*path, 0); });

  // Given up one after the other, for the rest of the order, when nothing is left to choose from.
  enum { SameItem, SamePath, Nothing } avoided = SamePath;
  // Indexed by avoided, so the names must stay in the order of the enumerators.
  constexpr const char* names[] = {"UniqueItem", "UniqueMergePath", "Fallback"};  // in the log
  const auto isAvoided = [&](const GameEntityDefinition* item, const MergePath* path) {
    return avoided == SamePath ? wanted.paths.contains(path)
                               : avoided == SameItem && wanted.items.contains(item);
  };
  const auto find = [&](int32_t least, int32_t most) {
    std::vector<Candidate> found;
    for (const MergePath* path : m_generatedMergePaths) {
      for (int32_t level = 0; level < path->LevelCount(); ++level) {
        GameEntityDefinition* item = path->GetDefinitionAtLevel(level);
        const int32_t cost = 1 << level;
        if (cost < least || cost > most || !item || PriceOf({item}) <= 0 || isAvoided(item, path)) continue;
        if (!canAskFor(*path, level) && !(isNewBoard && level < 2)) continue;
        found.push_back({item, cost, wanted.weightOf(item, path)});
      }
    }
    return found;
  };

  Items order;
  std::string trace = "Building Order for " + slot.id();  // for who wonders what customers want
  // With a range of 8 to 20 the first item costs 8 or 16. After one for 16, most is 4 and least
  // drops to 1, so further items may cost 1, 2 or 4: the minimum binds only the first item. Once
  // most is 0 nothing can be found and the order ends.
  int32_t least = slot.m_energyCostMin, most = slot.m_energyCostMax;
  while (int32_t(order.size()) < slot.m_maxItemsInOrder) {
    std::vector<Candidate> candidates = find(least, most);
    // Goes from SamePath over SameItem to Nothing and stops at the first step that yields a
    // candidate, so no more repetition is allowed than needed.
    while (candidates.empty() && avoided != Nothing) {
      avoided = avoided == SamePath ? SameItem : Nothing;
      candidates = find(least, most);
    }
    // Not even repeats fit. The order keeps what it has so far, which may be nothing.
    if (candidates.empty()) break;
    const Candidate& chosen = pick(candidates, random.gameplay);
    for (const Candidate& candidate : candidates)
      trace += "\n  Option " + candidate.item->id() + " at " + std::to_string(candidate.weight);
    trace += "\n  Selected " + chosen.item->id() + " as " + names[avoided];
    order.push_back(chosen.item);
    most -= chosen.cost;
    least = 1;
    if (random.gameplay.GetFloat() <= slot.m_additionalItemRollChance) break;
  }
  if (!order.empty()) Log::Warning(trace);
  return order;
}

}  // namespace mirrowen
