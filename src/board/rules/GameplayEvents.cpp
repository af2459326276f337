#include "board/rules/GameplayEvents.h"

#include "board/GameEvents.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"

namespace mirrowen {

EventActivateSystem::EventActivateSystem(Contexts& contexts) {
  m_collector.watch(contexts.playerMove().GetGroup(PlayerMoveMatcher().AllOf<TriggerComponent>()));
}

bool EventActivateSystem::Filter(PlayerMoveEntity& move) {
  const auto* trigger = move.find<TriggerComponent>();
  return trigger && mirrowen::has(trigger->flag, TriggerFlags::Tap);
}

void EventActivateSystem::Execute(const std::vector<PlayerMoveEntity*>& moves) {
  for (size_t i = 0; i < moves.size(); ++i) tellMeta(ActivateEvent());
}

GeneratorCooldownTrackingSystem::GeneratorCooldownTrackingSystem(Contexts& contexts)
    : m_stockedGenerators(
          contexts.game().GetGroup(GameMatcher().AllOf<GeneratorComponent, GeneratorInventoryComponent>())),
      m_moveSelector(contexts) {
  m_collector.watch(contexts.playerMove().GetGroup(PlayerMoveMatcher().AllOf<GenerateAction>()));
}

bool GeneratorCooldownTrackingSystem::Filter(PlayerMoveEntity& move) { return move.has<GenerateAction>(); }

void GeneratorCooldownTrackingSystem::Execute(const std::vector<PlayerMoveEntity*>&) {
  if (m_stockedGenerators.count() > 0) return;
  tellMeta(GameEvents::AllGeneratorsOnCooldown());
  if (m_moveSelector.GetBestPotentialMove().type == PotentialMoveType::Empty) {
    tellMeta(GameEvents::OutOfMoves());
  }
}

}  // namespace mirrowen
