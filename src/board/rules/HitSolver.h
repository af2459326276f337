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

  // `source` is the serial of the hitting action. Ignored items are looked past.
  void HitOnNodes(int64_t source,
                  const IHitDefinition& definition,
                  const std::vector<GameGridNode*>& targetNodes,
                  const std::vector<GameEntity*>& ignoredEntities = {}) const;
  // Straight at the items, whatever covers them.
  void Hit(const IHitDefinition& definition, const std::vector<GameEntity*>& items) const;
};

}  // namespace mirrowen
