/*
 * Counts game time from the first frame after creation or Restart, raises the event once the
 * interval has passed, and then counts from the current frame, dropping any surplus.
 */
#include "economy/SimpleTimer.h"

#include "engine/World.h"

namespace mirrowen {

SimpleTimer& SimpleTimer::Create(World& world, double intervalSeconds) {
  SimpleTimer& timer = world.root().createChild("timer").add<SimpleTimer>();
  timer.m_interval = intervalSeconds;
  return timer;
}

void SimpleTimer::update() {
  const double now = world().time.now;
  if (m_lastExecution < 0) m_lastExecution = now;
  if (now - m_lastExecution < m_interval) return;
  onIntervalElapsed.raise();
  m_lastExecution = now;
}

void SimpleTimer::Dispose() {
  onIntervalElapsed.clear();
  object().destroy();
}

}  // namespace mirrowen
