#pragma once

#include "board/entities/Contexts.h"
#include "board/entities/MoveComponents.h"
#include "engine/entities/EntityRule.h"

namespace mirrowen {

// A condition for an action that is only asked for yet: a generator wants energy, a booster a target. A check
// that refuses takes the action away and tells the player why; the system that would carry it out comes after
// all checks and finds nothing. What a check adds to the node, it notes in CompositeCheckAction, so that it
// goes too when a later one refuses.
//
// `validate` says whether the item may do what the action T asks of it:
// bool(GameEntity& target, T& action, PlayerMoveEntity& move).
template <class T, class F>
Ref<System> AbstractActionCheckSystem(Contexts& contexts, F validate) {
  const auto asked = PlayerMoveMatcher().AllOf<T>();
  const auto isOpen = [](const PlayerMoveEntity& move) {
    return move.has<T>() && !move.has<LockedComponent>() && !move.has<CompletedComponent>();
  };
  return rule(contexts.playerMove(), asked, isOpen, [validate](PlayerMoveEntity& move) {
    T& action = move.get<T>();
    if (action.entity && validate(*action.entity, action, move)) return;
    move.remove<T>();
    if (const auto* others = move.find<CompositeCheckAction>()) {
      for (const size_t index : std::vector(others->compositeActions)) move.remove(index);
    }
  });
}

}  // namespace mirrowen
