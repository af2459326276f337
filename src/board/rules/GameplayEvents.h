#pragma once

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"
#include "foundation/EventDispatcher.h"

namespace mirrowen {

// Tells tutorials that something on the board was set off.
class EventActivateSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  struct ActivateEvent : IEvent {};

  explicit EventActivateSystem(Contexts& contexts);

 private:
  bool Filter(PlayerMoveEntity& move) override;
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;
};

}  // namespace mirrowen
