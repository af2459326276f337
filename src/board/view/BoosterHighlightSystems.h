#pragma once

// While the player chooses what a booster is to act on, the screen goes dark but for the booster, all that it
// can act on, the frame around the choice and the panel that confirms it.

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

Ref<System> ViewBoosterHighlightSystem(Contexts& contexts);

// Once it has acted, only what took part stays lit.
Ref<System> ViewBoosterHighlightUpdateSystem(Contexts& contexts);

// Ends it with the move, and at once when a popup comes.
class ViewBoosterHighlightDisableSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit ViewBoosterHighlightDisableSystem(Contexts& contexts);

 private:
  void OnActivate() override;
  void OnDeactivate() override;
  bool Filter(PlayerMoveEntity& move) override;
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;

  const Group<PlayerMoveEntity>& m_boosterAttemptEntities;
};

// An effect on an item that is lit is seen above it.
Ref<System> ViewOwnedObjectHighlightSystem(Contexts& contexts);

}  // namespace mirrowen
