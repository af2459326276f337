/*
 * Reacts when an animator enters or leaves the state named in m_state. One behaviour plays a sound
 * on entering; the other switches off an animator further down for as long as the state lasts, and
 * on again afterwards. Both ignore states of other names.
 */
#include "ui/sound/AnimatorBehaviours.h"

#include "engine/ComponentType.h"
#include "engine/audio/Audio.h"

namespace mirrowen {

COMPONENT_TYPE(SoundTriggerAnimatorBehaviour, Component, (m_state, m_sound, m_unique))
COMPONENT_TYPE(SkeletonEnableDisableAnimatorBehaviour, Component, (m_state))

void SoundTriggerAnimatorBehaviour::animatorEntered(const AnimatorState& state) {
  if (state.m_name != m_state) return;
  if (!m_unique || !Audio::current().isPlaying(m_sound)) Audio::current().play(m_sound);
}

void SkeletonEnableDisableAnimatorBehaviour::animatorEntered(const AnimatorState& state) {
  setEnabled(state, false);
}

void SkeletonEnableDisableAnimatorBehaviour::animatorLeft(const AnimatorState& state) {
  setEnabled(state, true);
}

void SkeletonEnableDisableAnimatorBehaviour::setEnabled(const AnimatorState& state, bool enabled) {
  if (state.m_name != m_state) return;
  // Looked for at the first matching state and then kept. While none has been found, each matching
  // state searches again.
  if (!m_cachedSkeletonAnimator) {
    // The search starts at the children, which leaves out an animator on this object itself. The
    // first child that yields one ends it.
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
