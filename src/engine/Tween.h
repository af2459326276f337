#pragma once

#include <utility>
#include <vector>

#include "engine/Easing.h"
#include "engine/Event.h"
#include "engine/Math.h"

namespace engine {

class SceneObject;
class World;

// Something that changes over a while, by itself, until it is done or its target is gone:
//
//   tweenScale(object, {1.2f, 1.2f, 1}, 0.3f)->ease(Ease::OutBack).delay(0.1f);
//
// It starts from what it finds when its delay is over. `completed` is raised once at most, `ended` always
// once, after it.
class Tween : public Object {
 public:
  Event<> started, updated, completed, ended;

  Tween& ease(Ease ease);
  Tween& delay(float seconds);
  // Goes on while the game's time is slowed down or stopped.
  Tween& unscaled();
  // Runs `times` times, for ever with 0; with `backAndForth` each second time in reverse.
  Tween& repeat(int times, bool backAndForth = false);
  // So many times as fast from now on, its delay too.
  Tween& speed(float times);

  bool running() const { return m_running; }
  float duration() const { return m_duration; }
  // Ends it where it is.
  void kill();
  // Takes it to its end at once.
  void complete();
  // Puts it to a time after its delay, without any notice; it goes on from there.
  void seek(float seconds);

 protected:
  Tween(const Object& target, float duration) : m_target(&target), m_duration(duration) {}
  // Remembers where the motion starts.
  virtual void begin() {}
  // Shows the motion at a point between 0 and 1, which some curves leave for a moment.
  virtual void show(float at) = 0;

 private:
  friend Ref<Tween> run(World& world, Ref<Tween> tween);

  void advance(float seconds);
  void showAt(float time);
  void finish();
  void end();

  Weak<const Object> m_target;
  Weak<World> m_world;
  Ease m_ease = Ease::OutQuad;
  float m_duration, m_delay = 0, m_time = 0, m_speed = 1;
  int m_times = 1;
  bool m_backAndForth = false, m_unscaled = false, m_running = false, m_begun = false;
};

// Starts a tween of one's own kind.
Ref<Tween> run(World& world, Ref<Tween> tween);

// Calls `set` with all values from `from` to `to`; T is anything that can be added and multiplied.
template <class T, class Set>
Ref<Tween> tweenValue(World& world, const Object& target, T from, T to, float seconds, Set set) {
  struct Change final : Tween {
    Change(const Object& target, float seconds, T from, T to, Set set)
        : Tween(target, seconds), from(from), to(to), set(std::move(set)) {}
    void show(float at) override { set(from + (to - from) * at); }
    T from, to;
    Set set;
  };
  return run(world, make<Change>(target, seconds, from, to, std::move(set)));
}

// Changes a member of `owner` from what it finds there. Fades a group out: tweenMember(world, group,
// group.m_alpha, 0.f, 0.3f).
template <class T>
Ref<Tween> tweenMember(World& world, const Object& owner, T& member, T to, float seconds) {
  struct Change final : Tween {
    Change(const Object& owner, float seconds, T& member, T to)
        : Tween(owner, seconds), member(member), to(to) {}
    void begin() override { from = member; }
    void show(float at) override { member = from + (to - from) * at; }
    T& member;
    T from{}, to;
  };
  return run(world, make<Change>(owner, seconds, member, to));
}

// A motion of a scene object, whose end may still change while it runs.
class Movement : public Tween {
 public:
  virtual void setEnd(Vector3 end) = 0;

 protected:
  using Tween::Tween;
};

// All within the parent.
Ref<Movement> tweenMove(SceneObject& object, Vector3 to, float seconds);
Ref<Movement> tweenScale(SceneObject& object, Vector3 to, float seconds);
// Around the axis that points at the player, in degrees.
Ref<Movement> tweenTurn(SceneObject& object, float to, float seconds);
// In the world, straight or in `jumps` arcs of a height.
Ref<Movement> tweenWorldMove(SceneObject& object, Vector3 to, float seconds);
Ref<Movement> tweenWorldJump(SceneObject& object, Vector3 to, float height, int jumps, float seconds);
// Where a smooth curve through all `points` is, from the first of them at 0 to the last at 1.
Vector3 pointOnCurve(const std::vector<Vector3>& points, float at);
// In the world along such a curve.
Ref<Tween> tweenWorldPath(SceneObject& object, std::vector<Vector3> points, float seconds);
// Swells by `strength` and swings back in `swings` swings; `elasticity` from 0 to 1 says how far to the other
// side.
Ref<Tween> tweenPunchScale(
    SceneObject& object, Vector3 strength, float seconds, int swings = 10, float elasticity = 1);
// Does nothing for a while; listen to `completed`.
Ref<Tween> tweenWait(World& world, const Object& target, float seconds);

}  // namespace engine
