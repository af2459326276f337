/*
 * Runs a derived class's motion as one tween per flight: StartFly builds it through ConstructTween
 * and passes its events on.
 */
#include "ui/effects/AbstractTweener.h"

#include "engine/ComponentType.h"
#include "engine/Tween.h"

namespace mirrowen {

COMPONENT_TYPE(AbstractTweener, Component, (m_duration, m_delay, m_ease))

bool AbstractTweener::isPlaying() const { return m_tween && m_tween->running(); }

void AbstractTweener::StartFly() {
  if (isPlaying()) return;
  object().setActive(true);
  DoStartFly();
}

void AbstractTweener::Hurry(float times) {
  if (isPlaying()) m_tween->speed(times);
}

void AbstractTweener::DoStartFly() {
  m_tween = ConstructTween();
  m_tween->ease(m_ease).delay(m_delay);
  m_tween->started.add(*this, [this] { onStart.raise(*this); });
  m_tween->ended.add(*this, [this] { onComplete.raise(*this); });
}

// The ended listener goes before the kill, so breaking off a flight raises no onComplete. A second
// tween then only sets the pose: with m_duration 2, part 0.25 seeks to 0.5 seconds.
void AbstractTweener::SetProgress(float part) {
  if (isPlaying()) {
    m_tween->ended.remove(*this);
    m_tween->kill();
  }
  const Ref<Tween> pose = ConstructTween();
  pose->ease(m_ease);
  pose->seek(part * m_duration);
  pose->kill();
}

}  // namespace mirrowen
