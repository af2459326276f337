#include "board/rules/GameplayEvents.h"

#include "board/GameEvents.h"
#include "board/entities/GameComponents.h"

namespace mirrowen {

EventActivateSystem::EventActivateSystem(Contexts& contexts) {
  m_collector.watch(contexts.playerMove().GetGroup(PlayerMoveMatcher().AllOf<TriggerComponent>()));
}

bool EventActivateSystem::Filter(PlayerMoveEntity& move) {
  const auto* trigger = move.find<TriggerComponent>();
  return trigger && mirrowen::has(trigger->flag, TriggerFlags::Tap);
}

void EventActivateSystem::Execute(const std::vector<PlayerMoveEntity*>& moves) {
  for (size_t i = 0; i < moves.size(); ++i) GameEvents::Raise(ActivateEvent());
}

}  // namespace mirrowen
