#pragma once

#include <cstdint>
#include <vector>

#include "engine/Async.h"
#include "engine/Event.h"
#include "engine/SceneObject.h"
#include "engine/Time.h"

namespace engine {

// The time that the frames have come to, in seconds, constant within a frame. Whoever sets `scale` slows the
// game down or, with 0, stops it; what must go on regardless reads the unscaled values.
struct FrameTime {
  int64_t frame = 0;
  double scale = 1;
  double now = 0, delta = 0;
  double unscaledNow = 0, unscaledDelta = 0;

  // For what moves by itself and for ever: it stands still in every other frame, which nobody sees, and need
  // not be drawn there.
  bool isCalm() const { return frame % 2 != 0; }
  double calmNow() const { return isCalm() ? unscaledNow - unscaledDelta : unscaledNow; }
};

// All that lives in the running program, and the frame that moves it. A frame goes, in this order, through
//
//   the routines that waited for the next frame
//   the components' updates
//   `animate`      tweens, animators and timelines
//   the components' late updates
//   `layout`       places what has moved or changed its size
//   `draw`
//   the routines that waited for the end of the frame
//   the end of what was destroyed
//
// What begins to run during a frame is first updated in the next.
class World final : public Object {
 public:
  World();
  ~World() override;

  // The root's children are the open scenes: createChild() opens one, destroy() closes it, and one that
  // nobody closes is there for good.
  SceneObject& root() const { return *m_root; }

  FrameTime time;

  Event<> animate, layout, draw;
  // The program is about to end; everything is still there.
  Event<> quitting;
  // Ends the program's life: says so, then destroys all that is in it.
  void quit();
  bool isQuitting() const { return m_quitting; }

  // `elapsed` is the real time since the frame before.
  void runFrame(TimeSpan elapsed);

  // To be awaited: co_await world().nextFrame;
  WaitingRoutines nextFrame, endOfFrame;

 private:
  friend class Component;
  friend class SceneObject;

  void join(Component& component);
  void leave(Component& component);
  void bury(Ref<Object> destroyed) { m_destroyed.push_back(std::move(destroyed)); }

  void freeDestroyed();

  // Those that run and have work to do in a frame, in the order in which they began; null where one has
  // ceased to.
  std::vector<Component*> m_running;
  std::vector<Ref<Object>> m_destroyed;
  Ref<SceneObject> m_root;
  bool m_quitting = false;
};

}  // namespace engine
