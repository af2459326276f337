#pragma once

#include <cstddef>

#include "engine/Object.h"

namespace engine {

class SceneObject;
class World;

// A piece of behaviour of a scene object. Override what the behaviour needs; the calls come in this order:
//
//   onCreated     once, as soon as its object is active
//   onEnabled     whenever it begins to run: enabled itself, on an object that is active
//   onStarted     once, in the first frame that it runs
//   update        every frame while it runs
//   lateUpdate    every frame while it runs, after all updates and animations
//   onDisabled    whenever it ceases to run
//   onDestroyed   once, if it was created; all that is destroyed along with it can still be read
//
// An error thrown by one of them goes to the console and stops nobody else.
class Component : public Object {
 public:
  SceneObject& object() const { return *m_object; }
  World& world() const;

  bool enabled() const { return m_enabled; }
  void setEnabled(bool enabled);
  bool running() const { return m_running; }

  // Ends this component alone. Observers read null at once; its memory stays until the end of the frame.
  void destroy();

 protected:
  virtual void onCreated() {}
  virtual void onEnabled() {}
  virtual void onStarted() {}
  virtual void onDisabled() {}
  virtual void onDestroyed() {}

 private:
  friend class SceneObject;
  friend class World;

  // Most components have no work to do in every frame. They say so when they are first asked, and are left in
  // peace from then on. Private, so that what overrides these can't say it by mistake.
  virtual void update() { m_updates = false; }
  virtual void lateUpdate() { m_updatesLate = false; }

  void call(void (Component::*callback)());
  // Brings `running` in line with the component's own switch and the state of its object.
  void follow();
  void callDestroyed();

  SceneObject* m_object = nullptr;
  size_t m_place = 0;  // in the world's list, while it stands there
  bool m_enabled = true;
  bool m_created = false;
  bool m_running = false;
  bool m_started = false;
  bool m_updates = true;
  bool m_updatesLate = true;
};

}  // namespace engine
