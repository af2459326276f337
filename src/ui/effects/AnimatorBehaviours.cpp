/*
 * Components that react when an animator enters or leaves a state. One writes parameters back into
 * the animator, one hands the notification on to listeners on other objects, and one switches an
 * animator further down off and on again. Two of them compare the state's name with their own
 * m_state; the forwarder passes on whatever it hears.
 */
#include "ui/effects/AnimatorBehaviours.h"

#include <algorithm>

#include "engine/ComponentType.h"

namespace engine {

COMPONENT_STRUCT(mirrowen::AnimatorParameterSetItem, m_propertyName, m_setValue)

}  // namespace engine

namespace mirrowen {

COMPONENT_TYPE(AnimatorParameterSetBehaviour, Component, (m_state, m_onEnter, m_onExit))
COMPONENT_TYPE(AnimatorStateNotificationForwarder, Component, (m_targets))
COMPONENT_TYPE(SkeletonEnableDisableAnimatorBehaviour, Component, (m_state))

void AnimatorParameterSetBehaviour::animatorEntered(const AnimatorState& state) {
  if (state.m_name == m_state) set(m_onEnter);
}

void AnimatorParameterSetBehaviour::animatorLeft(const AnimatorState& state) {
  if (state.m_name == m_state) set(m_onExit);
}

// Only triggers and whole numbers: what the animator knows as something else, or not at all, is left out.
void AnimatorParameterSetBehaviour::set(const std::vector<AnimatorParameterSetItem>& items) const {
  // Looked up at each call, so without an animator on the object nothing happens.
  auto* animator = object().find<Animator>();
  if (!animator) return;
  for (const AnimatorParameterSetItem& item : items) {
    const bool isMeant = std::ranges::any_of(animator->m_parameters, [&](const AnimatorParameter& known) {
      return known.m_name == item.m_propertyName && (known.m_type == AnimatorParameterType::Trigger ||
                                                     known.m_type == AnimatorParameterType::Integer);
    });
    // Triggers go through setInteger as well, with an m_setValue that is 1 unless the item says
    // otherwise.
    if (isMeant) animator->setInteger(item.m_propertyName, item.m_setValue);
  }
}

void AnimatorStateNotificationForwarder::animatorEntered(const AnimatorState& state) {
  forward(&AnimatorListener::animatorEntered, state);
}

void AnimatorStateNotificationForwarder::animatorLeft(const AnimatorState& state) {
  forward(&AnimatorListener::animatorLeft, state);
}

void AnimatorStateNotificationForwarder::forward(void (AnimatorListener::*event)(const AnimatorState& state),
                                                 const AnimatorState& state) {
  // Both loops run over copies, since a listener may change m_targets or the components of a
  // target while it is being told. Targets that are gone are skipped, as are components that are
  // no AnimatorListener.
  for (const Weak<SceneObject>& target : std::vector(m_targets)) {
    if (!target) continue;
    for (const Ref<Component>& component : std::vector(target->components())) {
      if (auto* listener = dynamic_cast<AnimatorListener*>(component.get())) (listener->*event)(state);
    }
  }
}

void SkeletonEnableDisableAnimatorBehaviour::animatorEntered(const AnimatorState& state) {
  setEnabled(state, false);
}

void SkeletonEnableDisableAnimatorBehaviour::animatorLeft(const AnimatorState& state) {
  setEnabled(state, true);
}

// Entering m_state disables the animator below and leaving it enables that again; other states
// change nothing.
void SkeletonEnableDisableAnimatorBehaviour::setEnabled(const AnimatorState& state, bool enabled) {
  if (state.m_name != m_state) return;
  // The search runs only while the weak reference is empty, thus also after the animator found
  // before has gone. It begins at the children, so the animator on this very object is not taken,
  // and the first child with one at or below it wins, even if that is switched off.
  if (!m_cachedSkeletonAnimator) {
    for (const Ref<SceneObject>& child : object().children()) {
      if (Animator* below = child->findBelow<Animator>(Inactive::Include)) {
        m_cachedSkeletonAnimator = below;
        break;
      }
    }
  }
  if (m_cachedSkeletonAnimator) m_cachedSkeletonAnimator->setEnabled(enabled);
}

}  // namespace mirrowen
