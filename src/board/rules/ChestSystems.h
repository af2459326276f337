#pragma once

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// A chest takes its time to open, one at a time on a board. Open, it is a generator with what was in it.

class ChestStartOpenSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit ChestStartOpenSystem(Contexts& contexts);

 private:
  bool Filter(PlayerMoveEntity& move) override;
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;
};

// A closed chest that was tapped begins to open.
class ChestTriggerOpenActivationSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit ChestTriggerOpenActivationSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& chests) override;

  Contexts& m_contexts;
  const Group<GameEntity>& m_openingChests;
};

// A chest from which the player takes one of several things.
class ChoiceChestActivateSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit ChoiceChestActivateSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& chests) override;
};

}  // namespace mirrowen
