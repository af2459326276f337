#include "board/rules/GameplayEvents.h"

#include "board/GameEvents.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/hints/MoveSelectorHelper.h"
#include "engine/entities/EntityRule.h"

namespace mirrowen {

Ref<System> EventActivateSystem(Contexts& contexts) {
  const auto fits = PlayerMoveMatcher().AllOf<TriggerComponent>();
  const auto holds = [](PlayerMoveEntity& move) {
    const auto* trigger = move.find<TriggerComponent>();
    return trigger && mirrowen::has(trigger->flag, TriggerFlags::Tap);
  };
  return rule(contexts.playerMove(), fits, holds, [](const std::vector<PlayerMoveEntity*>& moves) {
    for (size_t i = 0; i < moves.size(); ++i) tellMeta(ActivateEvent());
  });
}

Ref<System> GeneratorCooldownTrackingSystem(Contexts& contexts) {
  const auto& stockedGenerators =
      contexts.game().GetGroup(GameMatcher().AllOf<GeneratorComponent, GeneratorInventoryComponent>());
  const auto fits = PlayerMoveMatcher().AllOf<GenerateAction>();
  const MoveSelectorHelper moveSelector(contexts);
  const auto apply = [&stockedGenerators, moveSelector](const std::vector<PlayerMoveEntity*>&) {
    if (stockedGenerators.count() > 0) return;
    tellMeta(GameEvents::AllGeneratorsOnCooldown());
    if (moveSelector.GetBestPotentialMove().type == PotentialMoveType::Empty) {
      tellMeta(GameEvents::OutOfMoves());
    }
  };
  return rule(contexts.playerMove(), fits, apply);
}

}  // namespace mirrowen
