/*
 * Starts timed chests on their way to opening and hands choice chests to a popup. A trigger on a
 * closed chest makes ChestTriggerOpenActivationSystem record a ChestStartOpeningAction on a player
 * move, and ChestStartOpenSystem answers that action by setting the timer on the chest. The set
 * timer is also what puts the chest into the group that holds back further chests. Choice chests
 * take a path of their own, without a move.
 */
#include "board/rules/ChestSystems.h"

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/rules/GameplayEvents.h"
#include "board/rules/GeneratorSolver.h"
#include "board/rules/ItemBanner.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "meta/popups/IBoardQuestions.h"

namespace mirrowen {
namespace {

GameMatcher triggeredClosedChests() {
  // A set timer or a generator inventory takes a chest out of this match, so a tap on one that is
  // opening or open has no effect here.
  return GameMatcher()
      .AllOf<TriggerComponent, TimerLockComponent>()
      .NoneOf<ChargeTimerComponent, GeneratorInventoryComponent, LockedComponent, DeadComponent>();
}

GameMatcher triggeredChoiceChests() {
  return GameMatcher()
      .AllOf<TriggerComponent, ChoiceChestComponent, ActivationMethodComponent>()
      .NoneOf<LockedComponent, DeadComponent>();
}

}  // namespace

Ref<System> ChestStartOpenSystem(Contexts& contexts) {
  const auto fits = PlayerMoveMatcher().AllOf<ChestStartOpeningAction>();
  return rule(contexts.playerMove(), fits, [](PlayerMoveEntity& move) {
    GameEntity* chest = move.get<ChestStartOpeningAction>().entity.get();
    // The chest may have died between the recording of the action and this step; then no timer is
    // set and no event goes out.
    if (!chest || chest->has<DeadComponent>()) return;
    chest->set<ChargeTimerComponent>(boardNow(), TimeSpan());
    tellMeta(ActivateEvent());
  });
}

Ref<System> ChestTriggerOpenActivationSystem(Contexts& contexts) {
  const auto& openingChests = contexts.game().GetGroup(
      GameMatcher().AllOf<TimerLockComponent, ChargeTimerComponent>().NoneOf<GeneratorInventoryComponent>());
  const auto apply = [&contexts, &openingChests](const std::vector<GameEntity*>& chests) {
    for (GameEntity* chest : chests) {
      // One chest on its timer holds back the whole batch: the first chest gets the banner, and
      // the others are passed over without one.
      if (openingChests.count() > 0) {
        ShowBanner(*chest, &ScreenBannerController::ShowChestAlreadyOpening);
        return;
      }
      PlayerMoveEntity& move =
          contexts.playerMove().entityFactory().CreateNewActionOrExtendTarget<ChestStartOpeningAction>(
              *chest);
      move.get<ChestStartOpeningAction>().entity = chest;
    }
  };
  return rule(contexts.game(), triggeredClosedChests(), apply);
}

Ref<System> ChoiceChestActivateSystem(Contexts& contexts) {
  return rule(contexts.game(), triggeredChoiceChests(), [](GameEntity& chest) {
    // Without the trigger the chest no longer fits the matcher, so a later tap can bring it in
    // again.
    chest.remove<TriggerComponent>();
    Injection::Need<IBoardQuestions>().ShowChoiceChest(chest);
  });
}

}  // namespace mirrowen
