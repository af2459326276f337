#pragma once

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// A node is locked while anything below it is: what is still being shown keeps its whole move alive.
Ref<System> PlayerMoveLockingSystem(Contexts& contexts);

// The nodes below one that is destroyed go with it, unless the whole board goes.
Ref<System> PlayerMoveNestingSystem(Contexts& contexts);

// Completes an action of its own right in the first frame that it spends wholly unlocked, with all below it,
// and destroys a move a frame after the last of its actions was completed.
class PlayerMoveCompleteSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit PlayerMoveCompleteSystem(Contexts& contexts);
  void Cleanup() override;

 private:
  bool Filter(PlayerMoveEntity& move) override;
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;

  const Group<PlayerMoveEntity>& m_completionCandidates;
  const Group<PlayerMoveEntity>& m_destructionCandidates;
  std::vector<Weak<PlayerMoveEntity>> m_completionSkipList;
};

}  // namespace mirrowen
