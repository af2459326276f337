#pragma once

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// The dead leave the board as soon as nobody holds them any more.
class DeathSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit DeathSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& items) override;
};

}  // namespace mirrowen
