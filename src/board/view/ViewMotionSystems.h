#pragma once

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// Lets views run along their way. The board can't touch the item until it has arrived; in a burrow it is
// small.
Ref<System> MovementTweenSystem(Contexts& contexts);

// Moves what stands on a spring.
Ref<System> ViewSpringSystem(Contexts& contexts);

// Hidden items shrink away, and grow again.
class ViewHideSystem final : public System {
 public:
  explicit ViewHideSystem(Contexts& contexts);
  void Execute() override;

 private:
  const Group<GameEntity>& m_hidden;
  const Group<ViewEntity>& m_shrinking;
};

}  // namespace mirrowen
