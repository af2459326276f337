#pragma once

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// A generator that is not full any more recharges by time, also while the game is closed. The timers are
// started by one system and watched by another; some generators have a buffer with a timer of its own.

class GeneratorRechargeStartSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit GeneratorRechargeStartSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& generators) override;
};

class GeneratorRechargeIterateSystem final : public System {
 public:
  explicit GeneratorRechargeIterateSystem(Contexts& contexts);
  void Execute() override;

 private:
  PlayerMoveFactory& m_moves;
  const Group<GameEntity>& m_groupRunningRechargeTimers;
};

class GeneratorBufferRechargeStartSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit GeneratorBufferRechargeStartSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& generators) override;
};

class GeneratorBufferRechargeIterateSystem final : public System {
 public:
  explicit GeneratorBufferRechargeIterateSystem(Contexts& contexts);
  void Execute() override;

 private:
  const Group<GameEntity>& m_groupRunningBufferRechargeTimers;
};

// A board that was saved when generators still had buffers loses them, and its generators are full.
class BufferRemovalMigrationSystem final : public System {
 public:
  explicit BufferRemovalMigrationSystem(Contexts& contexts);
  void Execute() override;

 private:
  const Group<GameEntity>& m_bufferEntities;
};

// A used-up generator is one without a charge. Puts right, now and then, what says that it has none left.
class EmptyInventoryCleanupSystem final : public System {
 public:
  explicit EmptyInventoryCleanupSystem(Contexts& contexts);
  void Cleanup() override;

 private:
  const Group<GameEntity>& m_groupInventoryItems;
  int32_t m_frameCount = 0;
};

}  // namespace mirrowen
