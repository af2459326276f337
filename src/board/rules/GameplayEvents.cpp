/*
 * Watches the player's moves and tells the meta game about taps, and about boards that have run
 * dry.
 */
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
  return rule(contexts.playerMove(), fits, [](PlayerMoveEntity& move) {
    // The flag may hold several triggers at once; the tap bit alone decides.
    if (has(move.get<TriggerComponent>().flag, TriggerFlags::Tap)) tellMeta(ActivateEvent());
  });
}

Ref<System> GeneratorCooldownTrackingSystem(Contexts& contexts) {
  // The group is held by reference, so the count below is that of the moment when a move
  // generates.
  const auto& stockedGenerators =
      contexts.game().GetGroup(GameMatcher().AllOf<GeneratorComponent, GeneratorInventoryComponent>());
  const auto fits = PlayerMoveMatcher().AllOf<GenerateAction>();
  const MoveSelectorHelper moveSelector(contexts);
  // It works on the whole batch, so several moves together are reported once. Moves are searched
  // only when no generator is stocked, so OutOfMoves comes only after AllGeneratorsOnCooldown.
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
