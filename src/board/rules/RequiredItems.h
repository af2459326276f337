#pragma once

#include <vector>

#include "board/entities/Contexts.h"

namespace mirrowen {

// The items that a consumer or a generator takes: first those that the player has brought to it, then what
// lies on the board. What another move of the same turn has already claimed is left alone.
struct RequiredItems {
  std::vector<GameEntity*> found;
  const GameEntityDefinition* missing = nullptr;  // the first that there is none of

  static RequiredItems Find(Contexts& contexts,
                            const PlayerMoveEntity& move,
                            std::vector<const GameEntityDefinition*> required);
};

}  // namespace mirrowen
