#pragma once

#include <cstdint>
#include <vector>

namespace mirrowen {

class CustomerProceduralOrderSlotDefinition;
class GameEntityDefinition;
class IBoardManager;
class MergePath;

// Makes up an order from what the player can make now: items of the merge paths that begin at a tool on the
// open board or in its storage, each one level further than what the player has made. It looks around once,
// so make one for each order. For a board that isn't open it finds nothing.
class ProceduralOrderSolver {
 public:
  using Items = std::vector<GameEntityDefinition*>;

  explicit ProceduralOrderSolver(IBoardManager& board);

  // An order within the energy of the slot, where an item costs 2 to the power of its level. Rather something
  // that no other customer wants. Empty when there is nothing.
  Items FindProceduralOrder(const CustomerProceduralOrderSlotDefinition& slot) const;

 protected:
  // The highest level of a path that the player has made, 0 before any.
  static int32_t highestMade(const MergePath& path);
  // Whether the player has made the item right below, or, for the first level, that one.
  static bool canAskFor(const MergePath& path, int32_t level);

  IBoardManager& m_board;
  std::vector<const GameEntityDefinition*> m_boardGenerators;
  std::vector<MergePath*> m_generatedMergePaths;
};

}  // namespace mirrowen
