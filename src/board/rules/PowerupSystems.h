#pragma once

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// Things on the board that fire. Whatever sets one off gives it a trigger: a tap, a hit, a full counter, a
// charge, its own coming or going. What it does then stands in the content: an effect, and the cells that
// this covers (BoardEffects.h).

// Triggers powerups to which something happens that they wait for, each time but once.
class PowerupTriggerSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit PowerupTriggerSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity&) override { return true; }
  void Execute(const std::vector<GameEntity*>& items) override;
};

// Triggers those that were hit often enough, one after the other, each as soon as the board rests.
class PowerupTriggerCounterSystem final : public System {
 public:
  explicit PowerupTriggerCounterSystem(Contexts& contexts);
  void Execute() override;

 private:
  const Group<GameEntity>& m_counting;
};

// Lets them do what they do; what fires by itself waits for the board to rest. Those that charge set off all
// of their kind that touch them.
class PowerupExecuteSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit PowerupExecuteSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& items) override;
  void fireTogether(GameEntity& item);
  void fire(GameEntity& item);

  Contexts& m_contexts;
};

}  // namespace mirrowen
