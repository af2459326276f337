#pragma once

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// An item of a live event belongs to the run of the event in which it came to the board.
class LiveOpItemSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit LiveOpItemSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& items) override;
};

// What comes of two items of a live event belongs to the same run of that event.
class LiveOpEntityMergeSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit LiveOpEntityMergeSystem(Contexts& contexts);

 private:
  bool Filter(PlayerMoveEntity& move) override;
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;
};

}  // namespace mirrowen
