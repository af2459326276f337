#pragma once

#include <vector>

#include "board/entities/GameEntity.h"
#include "board/entities/MoveActions.h"

namespace mirrowen {

// Lets a blow from a distance land on the board: of all that stands on a cell, the topmost thing that can be
// hit takes it, and shields what lies below. One action hits an item once, however many of its cells name it.
class HitSolver {
 public:
  // Those of the cells that the action has not hit yet.
  static void Hit(IHittingAction& action, const std::vector<GameGridNode*>& nodes);
  // Whether a hit on the cell would land on anything.
  static bool EvaluateNode(const IHitDefinition& definition, const GameGridNode& node);
  // Straight at the items, whatever covers them.
  static void Hit(const IHitDefinition& definition, const std::vector<GameEntity*>& items);
};

}  // namespace mirrowen
