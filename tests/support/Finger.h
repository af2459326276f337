#pragma once

#include <functional>

#include "engine/App.h"
#include "foundation/Engine.h"

namespace mirrowen {

// A finger on the screen of the running game, for those who play it by themselves.
class Finger {
 public:
  explicit Finger(App& app) : m_app(app) {}

  // Between two touches. Tests may do something there.
  static inline std::function<void()> onWait;

  // Lets so many frames go by.
  void wait(int frames) const;
  void tap(Vector2 place) const { drag(place, place); }
  void tap(const SceneObject& object) const { tap(middleOf(object)); }
  void drag(Vector2 from, Vector2 to) const;
  // It has just been there, for what was there before the object.
  void comeFrom(const SceneObject& object) const;
  // Whether the middle of the object is there to be touched.
  bool canReach(const SceneObject& object) const;

  static Vector2 middleOf(const SceneObject& object);

 private:
  App& m_app;
};

}  // namespace mirrowen
