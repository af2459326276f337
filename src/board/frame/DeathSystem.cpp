/*
 * Destroys entities marked dead through a rule on the game context, once they carry neither a lock
 * nor a trigger.
 */
#include "board/frame/DeathSystem.h"

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Log.h"

namespace mirrowen {
namespace {

GameMatcher free() {
  return GameMatcher().AllOf<DeadComponent>().NoneOf<LockedComponent, TriggerComponent>();
}

}  // namespace

Ref<System> DeathSystem(Contexts& contexts) {
  return rule(contexts.game(), free(), [](GameEntity& item) {
    const auto* powerup = item.find<PowerupComponent>();
    // Such a powerup matches the rule but stays for now, as its death still has to set something
    // off.
    if (powerup && powerup->triggerOnDeath()) return;
    if (item.isEnabled()) {
      item.Destroy();
    } else {
      Log::Error("Trying to destroy an Entity that is already destroyed (disabled)");
    }
  });
}

}  // namespace mirrowen
