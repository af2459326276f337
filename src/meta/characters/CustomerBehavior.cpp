/*
 * Plays one chance action after a random wait, then lets the customer rest until the component is
 * enabled again or a reaction is asked for. The timer serves both idle waits and reactions, and
 * m_state tells which is due.
 */
#include "meta/characters/CustomerBehavior.h"

#include "engine/ComponentType.h"
#include "engine/World.h"
#include "meta/characters/CharacterAnimator.h"

namespace mirrowen {

COMPONENT_TYPE(CustomerBehavior,
               Component,
               (m_animator, m_idleActions, m_actionTimeMinMax, m_reactionAnimation))

void CustomerBehavior::onEnabled() {
  if (!m_animator) m_animator = object().find<CharacterAnimator>();
  m_state = InternalState::IdleLoop;
  m_timer = m_random.between(m_actionTimeMinMax.x, m_actionTimeMinMax.y);
}

void CustomerBehavior::PlayReaction() {
  // Takes over from any state, even Rest, and plays after one second.
  if (m_reactionAnimation.empty()) return;
  m_state = InternalState::ReactionRequested;
  m_timer = 1;
}

void CustomerBehavior::play(const std::string& pose) {
  m_state = InternalState::Action;
  m_animator->SetPose(pose, true, nullptr, false);
}

void CustomerBehavior::update() {
  if (!m_animator || m_state == InternalState::Rest) return;
  if (m_state == InternalState::Action) {
    if (!m_animator->IsOneShotDone()) return;
    m_animator->SetIdle(nullptr);
    m_state = InternalState::Rest;
    return;
  }
  // With no idle actions the timer stands still, but a requested reaction still gets past this
  // line.
  if (m_state == InternalState::IdleLoop && m_idleActions.empty()) return;
  m_timer -= float(world().time.delta);
  if (m_timer > 0) return;
  play(m_state == InternalState::ReactionRequested
           ? m_reactionAnimation
           : m_idleActions[size_t(m_random.between(0, int32_t(m_idleActions.size())))]);
}

}  // namespace mirrowen
