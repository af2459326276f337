/*
 * Locks the item's game entity when the animator enters the state named by m_state, and unlocks it
 * when that state is left or the component is disabled or destroyed.
 */
#include "board/view/InterpreterAnimationLock.h"

#include "board/entities/GameEntity.h"
#include "board/entities/ViewComponents.h"
#include "board/entities/ViewEntity.h"
#include "board/view/AbstractEntitySceneObject.h"
#include "engine/ComponentType.h"

namespace mirrowen {

COMPONENT_TYPE(InterpreterAnimationLock, Component, (m_state))

void InterpreterAnimationLock::animatorEntered(const AnimatorState& state) {
  if (state.m_name != m_state) return;
  const auto* shown = object().findAbove<AbstractEntitySceneObject>();
  // The animator sits on the view, so the game entity is reached through the view's owner.
  const ViewEntity* view = shown ? shown->entity() : nullptr;
  const auto* owner = view ? view->find<OwnerComponent>() : nullptr;
  m_lockedEntity = owner ? owner->entity.get() : nullptr;
  if (m_lockedEntity) m_lockedEntity->Lock(*this);
}

void InterpreterAnimationLock::animatorLeft(const AnimatorState& state) {
  if (state.m_name == m_state) unlock();
}

void InterpreterAnimationLock::unlock() {
  if (m_lockedEntity) m_lockedEntity->Unlock(*this);
  // Forgotten at once, so a second unlock, say on disabling and then destroying, does nothing.
  m_lockedEntity = nullptr;
}

}  // namespace mirrowen
