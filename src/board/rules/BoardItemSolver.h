#pragma once

#include <vector>

#include "board/entities/Contexts.h"

namespace mirrowen {

class GameplayMergePathDefinition;
struct InventorySlot;

// Which items the player has. On the board only those count that he can reach: nothing under a crate, and of
// several on a cell the topmost one.
class BoardItemSolver final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Gameplay;

  explicit BoardItemSolver(Contexts& contexts);

  using Definitions = std::vector<const GameEntityDefinition*>;

  // In the order in which they came to the board.
  std::vector<GameEntity*> FindAllTargets(const Definitions& targets) const;
  // One item for each of the targets, as far as there are any; an item serves once.
  std::vector<GameEntity*> FindTargetsOnBoard(Definitions targets,
                                              const std::vector<GameEntity*>& ignoreList = {}) const;
  // The slots of the storage that have a target, and the definitions of what lies in them.
  std::vector<InventorySlot*> GetInventorySlotsForTargetsInStorage(const Definitions& targets) const;
  Definitions FindAllTargetsInStorage(const Definitions& targets) const;

  // The item at that place of the merge path, or with `atLeast` that or a later one. Null for none on the
  // board. The first place is 0.
  GameEntity* FindMergePathItemOnBoard(const GameplayMergePathDefinition& path,
                                       int32_t level,
                                       bool atLeast = false) const;
  // Whether there is one; with `checkStorage`, in the storage will do too.
  bool DoesItemExist(const GameplayMergePathDefinition* path,
                     int32_t level,
                     bool atLeast,
                     bool checkStorage) const;
  // Whether no other item on the board is further on the selected item's path, and with `alsoUnique` none as
  // far. False while nothing is selected.
  bool IsSelectedEntityHighestLevelForMergePathOnBoard(bool alsoUnique) const;
  // The same against the items in the storage.
  bool IsSelectedEntityHighestLevelForMergePathInStorage(bool alsoUnique) const;

  // Ends the player's hold on whatever is selected.
  void ForceDeselect();

 private:
  bool isReachable(const GameEntity& item) const;
  template <class Levels>
  bool isSelectedHighest(bool alsoUnique, Levels levelsOf) const;

  Contexts& m_contexts;
  const Group<GameEntity>& m_selectedEntities;
  const Group<GameEntity>& m_matchableEntities;
};

}  // namespace mirrowen
