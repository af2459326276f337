/*
 * Runs the frame: moves the clock, then calls routines, components and events in a fixed order,
 * and frees last what was destroyed. Components may join or leave during these calls, so m_running
 * grows at its end, and an entry that leaves turns null until the next frame sweeps it out.
 */
#include "engine/World.h"

#include "engine/Console.h"

namespace engine {

World::World() : m_root(make<SceneObject>(*this, nullptr, "world")) {}

void World::quit() {
  if (std::exchange(m_quitting, true)) return;
  quitting.tell();
  m_root->destroy();
}

World::~World() {
  quit();
  nextFrame.dropAll();
  endOfFrame.dropAll();
  freeDestroyed();
}

void World::runFrame(TimeSpan elapsed) {
  // Where frames are long, people would see that something rests in every other one: so there is none.
  const bool isLong = elapsed > TimeSpan::fromSeconds(0.025);
  // A long frame lands on an even number, which is not calm: 4 goes to 6, and 5 goes to 6 too.
  time.frame += isLong && !time.isCalm() ? 2 : 1;
  time.unscaledDelta = elapsed.totalSeconds();
  time.unscaledNow += time.unscaledDelta;
  time.delta = time.unscaledDelta * time.scale;
  time.now += time.delta;

  nextFrame.resumeAll();

  std::erase_if(m_running, [](const Component* component) {
    return !component || (component->m_started && !component->m_updates && !component->m_updatesLate);
  });
  const size_t count = m_running.size();
  // Sweeping shifts the entries, and leave() finds a component by its place.
  for (size_t i = 0; i < count; ++i) m_running[i]->m_place = i;
  for (size_t i = 0; i < count; ++i) {
    if (m_running[i] && !m_running[i]->m_started) {
      m_running[i]->m_started = true;
      m_running[i]->call(&Component::onStarted);
    }
  }
  for (size_t i = 0; i < count; ++i) {
    if (m_running[i] && m_running[i]->m_updates) m_running[i]->call(&Component::update);
  }
  animate.tell();
  for (size_t i = 0; i < count; ++i) {
    if (m_running[i] && m_running[i]->m_updatesLate) m_running[i]->call(&Component::lateUpdate);
  }
  layout.tell();
  draw.tell();
  endOfFrame.resumeAll();
  freeDestroyed();
}

void World::join(Component& component) {
  component.m_place = m_running.size();
  m_running.push_back(&component);
}

void World::leave(Component& component) {
  const size_t place = component.m_place;
  if (place < m_running.size() && m_running[place] == &component) m_running[place] = nullptr;
}

// The list is swapped out before it is cleared, so bury() can meanwhile fill a new one, which the
// loop takes next.
void World::freeDestroyed() {
  // What is freed may destroy more.
  while (!m_destroyed.empty()) std::exchange(m_destroyed, {}).clear();
}

}  // namespace engine
