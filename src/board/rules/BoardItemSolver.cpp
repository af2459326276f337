/*
 * Answers which items the player can use, on the board and in the storage, and can end a
 * selection. Searches on the board start from a group of matchable items and narrow it by
 * definition and reach; those in the storage go by the definitions of what the slots hold.
 * Questions about a merge path are first turned into a list of definitions by itemsOf and then go
 * through the same searches. Only ForceDeselect changes any entities.
 */
#include "board/rules/BoardItemSolver.h"

#include <algorithm>

#include "board/GameEntityDtoUtil.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GameGrid.h"
#include "board/grid/GameMatcherCache.h"
#include "board/grid/IGridHandler.h"
#include "board/items/MergePath.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/InventoryManager.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"

namespace mirrowen {
namespace {

// Used for the group as well as for the filter in isReachable, so that both agree on what a
// candidate is.
GameMatcher matchable() {
  return GameMatcher()
      .AllOf<DefinitionComponent, GridPositionComponent, MatchableComponent>()
      .NoneOf<LockedComponent, DeadComponent>();
}

// A null definition matches nothing, so a slot for which no definition is found drops out.
bool isOneOf(const BoardItemSolver::Definitions& definitions, const GameEntityDefinition* definition) {
  return definition && contains(definitions, definition);
}

// That of a level, and with `atLeast` those that come after it.
BoardItemSolver::Definitions itemsOf(const GameplayMergePathDefinition& path, int32_t level, bool atLeast) {
  BoardItemSolver::Definitions items;
  // The end is exclusive. On a path of 5 items, level 3 gives just that one, and with `atLeast`
  // levels 3 and 4. A level of -1 gives the whole path with `atLeast`, but nothing without, as the
  // end is then 0.
  const int32_t end = atLeast ? int32_t(path.m_items.size()) : level + 1;
  for (level = std::max(0, level); level < end; ++level) {
    if (const GameEntityDefinition* item = path.GetDefinitionForLevel(level)) items.push_back(item);
  }
  return items;
}

}  // namespace

// The groups are held by reference, so the contexts have to outlive the solver. Their entities are
// read afresh at each question.
BoardItemSolver::BoardItemSolver(Contexts& contexts)
    : m_contexts(contexts),
      m_selectedEntities(contexts.game().GetGroup(GameMatcher()
                                                      .AllOf<DefinitionComponent, SelectedComponent>()
                                                      .NoneOf<LockedComponent, DeadComponent>())),
      m_matchableEntities(contexts.game().GetGroup(matchable())) {}

bool BoardItemSolver::isReachable(const GameEntity& item) const {
  // Being in the group doesn't tell whether something covers the item, so each search on the board
  // asks this too. The filter is built once for all solvers.
  static const GameBlockerNodeFilter filter(matchable());
  return filter.Finds(item);
}

std::vector<GameEntity*> BoardItemSolver::FindAllTargets(const Definitions& targets) const {
  // A copy, so that erasing from it leaves the group as it is.
  std::vector<GameEntity*> found = m_matchableEntities.GetEntities();
  std::erase_if(found, [&](const GameEntity* item) {
    return !isOneOf(targets, item->definition()) || !isReachable(*item);
  });
  return found;
}

std::vector<GameEntity*> BoardItemSolver::FindTargetsOnBoard(
    Definitions targets, const std::vector<GameEntity*>& ignoreList) const {
  std::vector<GameEntity*> found;
  for (GameEntity* item : m_matchableEntities.GetEntities()) {
    if (targets.empty()) break;
    const auto target = std::ranges::find(targets, item->definition());
    if (target == targets.end() || contains(ignoreList, item)) continue;
    if (!isReachable(*item)) continue;
    // A target is struck off only once a reachable item is found for it; a covered one must not
    // use it up. If the same definition is wanted twice and one item is there, the result holds
    // that one.
    targets.erase(target);
    found.push_back(item);
  }
  return found;
}

std::vector<InventorySlot*> BoardItemSolver::GetInventorySlotsForTargetsInStorage(
    const Definitions& targets) const {
  InventoryManager* storage = Injection::Need<IBoardManager>().inventory();
  if (!storage) return {};
  std::vector<InventorySlot*> slots = storage->GetAllInventorySlots();
  std::erase_if(slots, [&targets](const InventorySlot* slot) {
    return !isOneOf(targets, GameEntityDtoUtil::FindGameEntityDefinition(slot->m_storedEntity.get()));
  });
  return slots;
}

BoardItemSolver::Definitions BoardItemSolver::FindAllTargetsInStorage(const Definitions& targets) const {
  Definitions found;
  for (const InventorySlot* slot : GetInventorySlotsForTargetsInStorage(targets)) {
    // One entry for each slot, so equal items appear repeatedly. None is null, as such slots have
    // been filtered out.
    found.push_back(GameEntityDtoUtil::FindGameEntityDefinition(slot->m_storedEntity.get()));
  }
  return found;
}

GameEntity* BoardItemSolver::FindMergePathItemOnBoard(const GameplayMergePathDefinition& path,
                                                      int32_t level,
                                                      bool atLeast) const {
  const std::vector<GameEntity*> found = FindAllTargets(itemsOf(path, level, atLeast));
  // With `atLeast` this is the first in the order of the group, not the one of the lowest level.
  return found.empty() ? nullptr : found.front();
}

bool BoardItemSolver::DoesItemExist(const GameplayMergePathDefinition* path,
                                    int32_t level,
                                    bool atLeast,
                                    bool checkStorage) const {
  if (!path) return false;
  // The storage is searched only if the board has nothing to offer.
  return FindMergePathItemOnBoard(*path, level, atLeast) ||
         (checkStorage && !FindAllTargetsInStorage(itemsOf(*path, level, atLeast)).empty());
}

// `levelsOf` gives the levels of all other items on the selected item's path.
template <class Levels>
bool BoardItemSolver::isSelectedHighest(bool alsoUnique, Levels levelsOf) const {
  const GameEntity* selected = m_selectedEntities.GetSingleEntity();
  const auto* merge = selected ? selected->find<MergeLevelComponent>() : nullptr;
  const auto* path = merge && merge->path ? merge->path->definition.get() : nullptr;
  // Also the way out when nothing is selected or the selected item is on no merge path.
  if (!path) return false;
  const std::vector<int32_t> levels = levelsOf(*selected, *path);
  // A selected item of level 3 beside others of levels 1 and 3 is the highest, as 3 > 3 fails, but
  // not unique, as 3 >= 3 holds. With no others at all the answer is true.
  return std::ranges::none_of(
      levels, [&](int32_t level) { return alsoUnique ? level >= merge->level : level > merge->level; });
}

bool BoardItemSolver::IsSelectedEntityHighestLevelForMergePathOnBoard(bool alsoUnique) const {
  return isSelectedHighest(alsoUnique, [&](const GameEntity& selected, const auto& path) {
    std::vector<int32_t> levels;
    for (const GameEntity* item : FindAllTargets(itemsOf(path, 0, true))) {
      // The selected item can be among those found. Counted against itself, it could never be
      // unique.
      if (item != &selected) levels.push_back(path.GetLevelForDefinition(item->definition()));
    }
    return levels;
  });
}

bool BoardItemSolver::IsSelectedEntityHighestLevelForMergePathInStorage(bool alsoUnique) const {
  return isSelectedHighest(alsoUnique, [&](const GameEntity&, const auto& path) {
    std::vector<int32_t> levels;
    for (const auto* item : FindAllTargetsInStorage(itemsOf(path, 0, true))) {
      levels.push_back(path.GetLevelForDefinition(item));
    }
    return levels;
  });
}

void BoardItemSolver::ForceDeselect() {
  // Unlike m_selectedEntities, this includes locked and dead items, so their selection ends as
  // well.
  for (GameEntity* item :
       m_contexts.game().GetGroup(GameMatcher().AllOf<SelectedComponent>()).GetEntities()) {
    item->remove<GridDragPosition>();
    const auto* selection = item->find<SelectionInput>();
    // The input entity is known only through SelectionInput, so it has to be released before that
    // component goes.
    if (selection && selection->entity) selection->entity->remove<InputTargetComponent>();
    item->remove<SelectionInput>();
    item->remove<SelectedComponent>();
  }
}

}  // namespace mirrowen
