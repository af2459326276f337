#pragma once

#include "board/moves/BoardStatic.h"

namespace mirrowen {

class Contexts;

Ref<System> MergerHitSystem(Contexts& contexts);

// What a sequence has not hit by its end is hit then.
Ref<System> HitFinalResolveSystem(Contexts& contexts);

// Hits cost health, fill counters and fire powerups. What flies through the air can be hit again as soon as
// nothing holds it.
Ref<System> HitSystem(Contexts& contexts);

// Once the board rests, it forgets who has hit whom, and who went off together.
class HitByCleanupSystem final : public BoardStaticReactiveSystem {
 public:
  explicit HitByCleanupSystem(Contexts& contexts);

 private:
  void OnExecute() override;
  bool EvaluateStatic(const BoardStaticHelper& board) const override { return board.isReadyToFire(); }

  AggregateContext& m_aggregates;
  const Group<GameEntity>& m_hitBefore;
};

// What has none left is dead, as soon as nothing shows it any more.
Ref<System> OutOfHealthDeathSystem(Contexts& contexts);

// A blocker that dies frees the item that it was around, and all else that follows that item.
Ref<System> UnblockedSetSystem(Contexts& contexts);
Ref<System> UnblockedCleanupSystem(Contexts& contexts);

}  // namespace mirrowen
