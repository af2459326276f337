/*
 * Turns a tap on an item into a trigger flag that other rules can react to, and clears it again.
 * The tap system checks that the item answers to taps, isn't blocked or restricted and wasn't
 * merged a moment ago. The cleanup takes the whole TriggerComponent away, whichever flags it
 * holds, so rules that read it must run before that.
 */
#include "board/rules/TriggerSystems.h"

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/entities/MoveComponents.h"
#include "board/grid/GameNodeFilter.h"
#include "board/grid/IBoardRestrictions.h"
#include "board/items/GameMergeModel.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "engine/World.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Injection.h"

namespace mirrowen {

// A merge selects what it makes. Who taps that within a moment wants to look at it, not to use it up.
static bool isJustMerged(const GameEntity& item) {
  constexpr float lookTime = 1;
  // Only reward items with a match chain count are held back. One whose id time is 10.0 ignores a
  // tap at 10.4 and takes it at 11.2.
  return item.has<RewardComponent>() && item.has<MatchChainCountComponent>() &&
         float(Injection::Need<World>().time.now) - item.get<IdComponent>().time < lookTime;
}

static bool canBeTapped(GameEntity& item) {
  // Static, so the filter is built once, at the first tap.
  static const GameBlockerNodeFilter activatable(GameMatcher().AllOf<ActivationMethodComponent>());
  const auto* method = item.find<ActivationMethodComponent>();
  if (!method || !method->triggerOnTap() || !activatable.Finds(item) || isJustMerged(item)) return false;
  return !Injection::Need<IBoardRestrictions>().IsActivationRestricted(item);
}

Ref<System> TriggerOnTapSystem(Contexts& contexts) {
  const auto fits = PlayerMoveMatcher().AllOf<TapAction>();
  const auto holds = [](PlayerMoveEntity& move) {
    return move.has<TapAction>() && !move.has<LockedComponent>() && !move.has<CompletedComponent>();
  };
  return rule(contexts.playerMove(), fits, holds, [](PlayerMoveEntity& move) {
    GameEntity* item = move.get<TapAction>().entity.get();
    if (!item || !canBeTapped(*item)) return;
    if (auto* trigger = item->find<TriggerComponent>()) {
      // Without a word: who has seen the trigger doesn't act twice.
      trigger->flag = trigger->flag | TriggerFlags::Tap;
    } else {
      item->add<TriggerComponent>(TriggerFlags::Tap);
    }
  });
}

Ref<System> TriggerCleanupSystem(Contexts& contexts) {
  return cleanup(contexts.game(), GameMatcher().AllOf<TriggerComponent>(), [](GameEntity& item) {
    item.remove<TriggerComponent>();
  });
}

}  // namespace mirrowen
