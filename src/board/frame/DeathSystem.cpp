#include "board/frame/DeathSystem.h"

#include "board/entities/GameComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "foundation/Log.h"

namespace mirrowen {
namespace {

GameMatcher free() {
  return GameMatcher().AllOf<DeadComponent>().NoneOf<LockedComponent, TriggerComponent>();
}

}  // namespace

DeathSystem::DeathSystem(Contexts& contexts) { m_collector.watch(contexts.game().GetGroup(free())); }

// One that acts when it dies is ended by what it does.
bool DeathSystem::Filter(GameEntity& item) {
  const auto* powerup = item.find<PowerupComponent>();
  return free().matches(item) && !(powerup && powerup->triggerOnDeath());
}

void DeathSystem::Execute(const std::vector<GameEntity*>& items) {
  for (GameEntity* item : items) {
    if (item->isEnabled()) {
      item->Destroy();
    } else {
      Log::Error("Trying to destroy an Entity that is already destroyed (disabled)");
    }
  }
}

}  // namespace mirrowen
