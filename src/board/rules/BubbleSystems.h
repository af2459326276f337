#pragma once

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// A merge can make a bubble with a second copy of the new item in it, on the nearest free cell. The player
// opens it for a price, sells it, or lets it burst.

Ref<System> BonusItemGenerationSystem(Contexts& contexts);
Ref<System> BonusItemStartTimerSystem(Contexts& contexts);

// No bubble bursts while its item is selected.
class BonusItemTimerExpirySystem final : public System {
 public:
  explicit BonusItemTimerExpirySystem(Contexts& contexts);
  void Activate() override;
  void Deactivate() override { stopListening(); }
  void Execute() override;

 private:
  // The player looked away for one of them: the others begin anew.
  void restartOthers(const GameEntity& item);

  const Group<GameEntity>& m_runningTimers;
};

// What becomes of a bubble that was sold, opened, or has burst.
Ref<System> BonusItemRemoveBlockerSystem(Contexts& contexts);

// Whoever buys an item for gems in the shop may like it in bubbles, too.
class BonusItemStorePurchaseSystem final : public System {
 public:
  void Initialize() override;
};

}  // namespace mirrowen
