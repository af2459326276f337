#pragma once

#include "board/entities/Contexts.h"
#include "board/entities/MoveActions.h"
#include "board/entities/MoveComponents.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// A condition for an action that is only asked for yet: a generator wants energy, a booster a target. A check
// that refuses takes the action away and tells the player why; the system that would carry it out comes after
// all checks and finds nothing. What a check adds to the node, it notes in CompositeCheckAction, so that it
// goes too when a later one refuses.
template <class T>
class AbstractActionCheckSystem : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit AbstractActionCheckSystem(Contexts& contexts) : m_contexts(contexts) {
    m_collector.watch(contexts.playerMove().GetGroup(PlayerMoveMatcher().AllOf<T>()));
  }

 protected:
  // Whether the item may do what the action asks of it.
  virtual bool ValidateAction(GameEntity& target, T& action, PlayerMoveEntity& move) = 0;

  Contexts& m_contexts;

 private:
  bool Filter(PlayerMoveEntity& move) final {
    return move.has<T>() && !move.has<LockedComponent>() && !move.has<CompletedComponent>();
  }
  void Execute(const std::vector<PlayerMoveEntity*>& moves) final {
    for (PlayerMoveEntity* move : moves) {
      T& action = move->get<T>();
      if (action.entity && ValidateAction(*action.entity, action, *move)) continue;
      move->remove<T>();
      if (const auto* others = move->find<CompositeCheckAction>()) {
        for (const size_t index : std::vector(others->compositeActions)) move->remove(index);
      }
    }
  }
};

}  // namespace mirrowen
