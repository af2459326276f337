#pragma once

#include <string>

#include "board/orders/ProceduralOrderSolver.h"

namespace mirrowen {

class CustomerTimedProceduralOrderSlotDefinition;

// Makes up orders for those who can't wait: items of one merge path that the player can make in a number of
// sessions at the board, the most precious first.
class GeneratorMergePathOrderSolver final : public ProceduralOrderSolver {
 public:
  using ProceduralOrderSolver::ProceduralOrderSolver;
  using SlotDefinition = CustomerTimedProceduralOrderSlotDefinition;

  // Nothing of the path to avoid; without one, nothing of the path that customers want most of. Empty when
  // there is nothing.
  Items FindProceduralOrder(const SlotDefinition& slot, const MergePath* pathToAvoid = nullptr);
  // How that came about, for who wonders what customers want.
  const std::string& trace() const { return m_trace; }

 private:
  const MergePath* mostWantedPath() const;
  // What the tools on the board give in a session, counted in first items of the path.
  int32_t itemsPerSession(const MergePath& path, const SlotDefinition& slot) const;
  Items generateOrder(const MergePath& path, const SlotDefinition& slot) const;

  std::string m_trace;
};

}  // namespace mirrowen
