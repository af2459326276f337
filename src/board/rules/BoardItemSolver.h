#pragma once

#include <vector>

#include "board/IBoardItemSolver.h"
#include "board/entities/Contexts.h"

namespace mirrowen {

class GameplayMergePathDefinition;
struct InventorySlot;

// Which items the player has. On the board only those count that he can reach: nothing under a crate, and of
// several on a cell the topmost one.
class BoardItemSolver final : public Object, public IBoardItemSolver {
 public:
  static constexpr InjectionContext Context = InjectionContext::Gameplay;

  explicit BoardItemSolver(Contexts& contexts);

  using Definitions = std::vector<const GameEntityDefinition*>;

  // In the order in which they came to the board.
  std::vector<GameEntity*> FindAllTargets(const Definitions& targets) const;
  // One item for each of the targets, as far as there are any; an item serves once.
  std::vector<GameEntity*> FindTargetsOnBoard(Definitions targets,
                                              const std::vector<GameEntity*>& ignoreList = {}) const;
  // The definitions of what lies in storage, one for each slot that has a target.
  Definitions FindAllTargetsInStorage(const Definitions& targets) const;

  bool DoesItemExist(const GameplayMergePathDefinition* path,
                     int32_t level,
                     bool atLeast,
                     bool checkStorage) const override;
  bool IsSelectedEntityHighestLevelForMergePathOnBoard(bool alsoUnique) const override;
  bool IsSelectedEntityHighestLevelForMergePathInStorage(bool alsoUnique) const override;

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
