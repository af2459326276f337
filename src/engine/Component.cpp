/*
 * Drives a component's life. Changes of its switch and its destruction go through `follow`, which
 * compares the wanted state with `m_running` and makes the callbacks only on a change.
 */
#include "engine/Component.h"

#include "engine/Console.h"
#include "engine/World.h"

namespace engine {

World& Component::world() const { return m_object->world(); }

void Component::setEnabled(bool enabled) {
  m_enabled = enabled;
  follow();
}

void Component::destroy() {
  if (destroyed()) return;
  m_enabled = false;
  follow();
  callDestroyed();
  // A callback above may itself have destroyed this component, and the rest must not run twice.
  if (destroyed()) return;
  markDestroyed();
  // Holds the component while it leaves its object's list.
  const Ref<Component> self(this);
  std::erase(m_object->m_components, self);
  ++m_object->m_componentChanges;
  world().bury(self);
}

void Component::call(void (Component::*callback)()) {
  Console::guard([&] { (this->*callback)(); }, this);
}

void Component::follow() {
  if (destroyed()) return;
  if (!m_created && m_object->activeInHierarchy()) {
    m_created = true;
    call(&Component::onCreated);
  }
  const bool run = m_enabled && m_object->activeInHierarchy();
  if (run == m_running) return;
  // Set before the callback, so that a nested `follow` sees the new state.
  m_running = run;
  if (run) {
    world().join(*this);
    call(&Component::onEnabled);
  } else {
    world().leave(*this);
    call(&Component::onDisabled);
  }
}

void Component::callDestroyed() {
  if (std::exchange(m_created, false)) call(&Component::onDestroyed);
}

}  // namespace engine
