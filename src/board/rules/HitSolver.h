#pragma once

#include <vector>

#include "board/entities/GameEntity.h"
#include "board/entities/MoveActions.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// Lets a blow from a distance land on the board: of all that stands on a cell, the topmost thing that can be
// hit takes it, and shields what lies below. One action hits an item once, however many of its cells name it.
class HitSolver : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Gameplay;

  // Those of the cells that the action has not hit yet.
  void Hit(IHittingAction& action, const std::vector<GameGridNode*>& nodes) const;
  // Straight at the items, whatever covers them.
  void Hit(const IHitDefinition& definition, const std::vector<GameEntity*>& items) const;
};

}  // namespace mirrowen
