#pragma once

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// A generator that is not full any more recharges by time, also while the game is closed. The timers are
// started by one system and watched by another; some generators have a buffer with a timer of its own.

Ref<System> GeneratorRechargeStartSystem(Contexts& contexts);
Ref<System> GeneratorRechargeIterateSystem(Contexts& contexts);
Ref<System> GeneratorBufferRechargeStartSystem(Contexts& contexts);
Ref<System> GeneratorBufferRechargeIterateSystem(Contexts& contexts);

// A board that was saved when generators still had buffers loses them, and its generators are full.
Ref<System> BufferRemovalMigrationSystem(Contexts& contexts);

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
