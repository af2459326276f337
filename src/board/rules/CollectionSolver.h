#pragma once

#include <vector>

#include "board/entities/Contexts.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class GameEntityDefinition;
class GameplayOrder;

// Serves customers: takes what they want from the board and from the storage, and has them pay.
class CollectionSolver final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Gameplay;

  explicit CollectionSolver(Contexts& contexts);

  // Either all that is wanted goes and the order is paid, or nothing happens, and the result is null. The
  // action becomes part of `ownerAction`, or of a new move for none.
  PlayerMoveEntity* Collect(GameplayOrder& order, PlayerMoveEntity* ownerAction);
  // The customer leaves. Null for one who can't.
  PlayerMoveEntity* TimeOut(GameplayOrder& order, PlayerMoveEntity* ownerAction);

  // What would be taken for such an item, leaving out those already spoken for; null for none.
  GameEntity* FindCandidateTarget(const GameEntityDefinition& definition,
                                  const std::vector<GameEntity*>& ignored = {}) const;

 private:
  Contexts& m_contexts;
  const Group<GameEntity>& m_groupGoalTargets;
};

// The player has tapped a customer whose order is ready.
Ref<System> CollectionAttemptSystem(Contexts& contexts);
Ref<System> OrderTimeOutSystem(Contexts& contexts);

// New customers may come as soon as it was seen how the last one was served.
Ref<System> CollectionRetainCleanupSystem(Contexts& contexts);

}  // namespace mirrowen
