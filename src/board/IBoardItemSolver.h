#pragma once

#include <cstdint>

#include "foundation/InjectionContext.h"

namespace mirrowen {

class GameplayMergePathDefinition;

// What other rooms ask about the items on the board. In the board's context, while a board is loaded.
class IBoardItemSolver {
 public:
  static constexpr InjectionContext Context = InjectionContext::Gameplay;

  // Whether the item at that place of the merge path, or with `atLeast` that or a later one, is on the board;
  // with `checkStorage`, in the storage will do too. The first place is 0.
  virtual bool DoesItemExist(const GameplayMergePathDefinition* path,
                             int32_t level,
                             bool atLeast,
                             bool checkStorage) const = 0;
  // Whether no other item on the board is further on the selected item's path, and with `alsoUnique` none as
  // far. False while nothing is selected.
  virtual bool IsSelectedEntityHighestLevelForMergePathOnBoard(bool alsoUnique) const = 0;
  // The same against the items in the storage.
  virtual bool IsSelectedEntityHighestLevelForMergePathInStorage(bool alsoUnique) const = 0;

 protected:
  ~IBoardItemSolver() = default;
};

}  // namespace mirrowen
