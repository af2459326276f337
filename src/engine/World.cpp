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
  ++time.frame;
  time.unscaledDelta = elapsed.totalSeconds();
  time.unscaledNow += time.unscaledDelta;
  time.delta = time.unscaledDelta * time.scale;
  time.now += time.delta;

  nextFrame.resumeAll();

  std::erase(m_running, nullptr);
  const size_t count = m_running.size();
  for (size_t i = 0; i < count; ++i) m_running[i]->m_place = i;
  for (size_t i = 0; i < count; ++i) {
    if (m_running[i] && !m_running[i]->m_started) {
      m_running[i]->m_started = true;
      m_running[i]->call(&Component::onStarted);
    }
  }
  for (size_t i = 0; i < count; ++i) {
    if (m_running[i]) m_running[i]->call(&Component::update);
  }
  animate.tell();
  for (size_t i = 0; i < count; ++i) {
    if (m_running[i]) m_running[i]->call(&Component::lateUpdate);
  }
  layout.raise();
  draw.raise();
  endOfFrame.resumeAll();
  freeDestroyed();
}

void World::join(Component& component) {
  component.m_place = m_running.size();
  m_running.push_back(&component);
}

void World::leave(Component& component) { m_running[component.m_place] = nullptr; }

void World::freeDestroyed() {
  // What is freed may destroy more.
  while (!m_destroyed.empty()) std::exchange(m_destroyed, {}).clear();
}

}  // namespace engine
