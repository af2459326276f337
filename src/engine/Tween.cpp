/*
 * Drives values over time from the world's `animate` event. `run` subscribes a tween, and from
 * then on each event calls `advance`, which uses up the delay, calls `begin` once and hands the
 * time to `showAt`; that works out round, direction and easing and calls the `show` of the
 * concrete kind. A tween leaves through `finish` or `kill`, both of which unsubscribe it in `end`
 * before they tell their listeners. The functions further down only supply different `begin` and
 * `show` methods.
 */
#include "engine/Tween.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <numbers>

#include "engine/SceneObject.h"
#include "engine/World.h"

namespace engine {

Tween& Tween::ease(Ease ease) {
  m_ease = ease;
  return *this;
}

Tween& Tween::delay(float seconds) {
  m_delay = seconds;
  return *this;
}

Tween& Tween::unscaled() {
  m_unscaled = true;
  return *this;
}

Tween& Tween::repeat(int times, bool backAndForth) {
  m_times = times;
  m_backAndForth = backAndForth;
  return *this;
}

Tween& Tween::speed(float times) {
  m_speed = times;
  return *this;
}

Ref<Tween> run(World& world, Ref<Tween> tween) {
  tween->m_world = &world;
  tween->m_running = true;
  // The world's event keeps the tween for as long as it listens.
  world.animate.add(*tween, [tween, &world] {
    tween->advance(float(tween->m_unscaled ? world.time.unscaledDelta : world.time.delta));
  });
  return tween;
}

void Tween::advance(float seconds) {
  if (!m_running) return;
  // Without its target the tween ends as killed: `ended` is raised, `completed` is not.
  if (!m_target) return kill();
  seconds *= m_speed;
  if (m_delay > 0) {
    m_delay -= seconds;
    if (m_delay > 0) return;
    // What the step has left beyond the delay goes into the motion: a delay of 0.1 and a step of
    // 0.25 start it at 0.15.
    seconds = -m_delay;
  }
  if (!m_begun) {
    m_begun = true;
    begin();
    started.raise();
    // A listener of `started` may have killed it.
    if (!m_running) return;
  }
  m_time += seconds;
  showAt(m_time);
  updated.raise();
  // Listeners of `updated` may have ended it already, and a second end would raise `ended` twice.
  // With `m_times` at 0 it never finishes here.
  if (m_running && m_times > 0 && m_time >= m_duration * float(m_times)) finish();
}

void Tween::showAt(float time) {
  // Whole rounds stand before the point, the way through the current one behind it. With a
  // duration of 2, back and forth, a time of 3.5 gives 1.75: the second round, in reverse, shown
  // at 0.25 before easing. No duration at all means straight to the end.
  float round = m_duration > 0 ? time / m_duration : float(m_times);
  if (m_times > 0) round = std::min(round, float(m_times));
  float part = round - std::floor(round);
  bool back = m_backAndForth && int64_t(std::floor(round)) % 2 == 1;
  // The end of the last round is no beginning of another.
  if (m_times > 0 && round >= float(m_times)) {
    part = 1;
    // With an even number of rounds the last one runs backwards, so the motion rests at its start.
    back = m_backAndForth && m_times % 2 == 0;
  }
  show(eased(m_ease, back ? 1 - part : part));
}

// Begins the motion if need be, and as that is then done, `started` isn't raised later either. A
// time past the end shows the end, but finishing is left to the next `advance`.
void Tween::seek(float seconds) {
  if (!m_target) return;
  if (!m_begun) {
    m_begun = true;
    begin();
  }
  m_delay = 0;
  m_time = std::max(seconds, 0.f);
  showAt(m_time);
}

// A tween that repeats for ever has no end to go to, so it is killed where it is, without
// `completed`.
void Tween::complete() {
  if (!m_running) return;
  if (m_target && m_times > 0) {
    seek(m_duration * float(m_times));
    if (m_running) finish();
  } else {
    kill();
  }
}

void Tween::finish() {
  // The world's listener may hold the last reference, and `end` removes it; this one keeps the
  // tween alive until its own events are raised.
  const Ref<Tween> alive(this);
  // Comes before the events, so that listeners find it stopped and a `kill` from one of them does
  // nothing.
  end();
  completed.raise();
  ended.raise();
}

void Tween::kill() {
  if (!m_running) return;
  const Ref<Tween> alive(this);
  end();
  ended.raise();
}

void Tween::end() {
  m_running = false;
  if (m_world) m_world->animate.remove(*this);
}

namespace {

// Moves one value of a scene object from where it is found to an end.
template <class Read, class Write>
struct ObjectMovement final : Movement {
  ObjectMovement(SceneObject& object, Vector3 end, float seconds, Read read, Write write)
      : Movement(object, seconds), object(object), end(end), read(read), write(write) {}
  // `read` may be a lambda or a pointer to a member function; `std::invoke` takes both.
  void begin() override { start = std::invoke(read, object); }
  void show(float at) override { write(object, start + (end - start) * at, at); }
  // The start stays, so a change halfway shows at once: from 0 to 10 at 0.5 stands 5, and with a
  // new end of 20 the next value is near 10.
  void setEnd(Vector3 value) override { end = value; }

  SceneObject& object;
  Vector3 start, end;
  Read read;
  Write write;
};

template <class Read, class Write>
Ref<Movement> runMovement(SceneObject& object, Vector3 end, float seconds, Read read, Write write) {
  const Ref<Movement> movement = make<ObjectMovement<Read, Write>>(object, end, seconds, read, write);
  run(object.world(), movement);
  return movement;
}

constexpr float degree = std::numbers::pi_v<float> / 180;

}  // namespace

Ref<Movement> tweenMove(SceneObject& object, Vector3 to, float seconds) {
  return runMovement(
      object,
      to,
      seconds,
      [](const SceneObject& o) { return o.place.position; },
      [](SceneObject& o, Vector3 value, float) { o.place.position = value; });
}

Ref<Movement> tweenScale(SceneObject& object, Vector3 to, float seconds) {
  return runMovement(
      object,
      to,
      seconds,
      [](const SceneObject& o) { return o.place.scale; },
      [](SceneObject& o, Vector3 value, float) { o.place.scale = value; });
}

Ref<Movement> tweenTurn(SceneObject& object, float to, float seconds) {
  return runMovement(
      object,
      {0, 0, to},
      seconds,
      [](const SceneObject& o) {
        const Quaternion& q = o.place.rotation;
        // Undoes `turnedBy`, also beyond half a turn: 270 degrees read as 270. The way to the end
        // is by number, not the shorter one, and turns around other axes are lost when the
        // rotation is written.
        return Vector3{0, 0, 2 * std::atan2(q.z, q.w) / degree};
      },
      [](SceneObject& o, Vector3 value, float) { o.place.rotation = turnedBy(value.z); });
}

Ref<Movement> tweenWorldMove(SceneObject& object, Vector3 to, float seconds) {
  return runMovement(
      object, to, seconds, &SceneObject::worldPosition, [](SceneObject& o, Vector3 value, float) {
        o.setWorldPosition(value);
      });
}

Ref<Movement> tweenWorldJump(SceneObject& object, Vector3 to, float height, int jumps, float seconds) {
  return runMovement(object,
                     to,
                     seconds,
                     &SceneObject::worldPosition,
                     [height, jumps](SceneObject& o, Vector3 value, float at) {
                       // The whole part counts the jumps, the rest is the way through one. 4 ·
                       // part · (1 - part) is 0 at both ends and 1 in the middle, so each arc
                       // peaks at `height`: with 3 jumps, 0.5 gives 1.5, the top of the second.
                       const float jump = at * float(std::max(jumps, 1));
                       const float part = jump - std::floor(jump);
                       value.y += height * 4 * part * (1 - part);
                       o.setWorldPosition(value);
                     });
}

// Needs at least one point. Each stretch between two points gets the same share of `at`, however
// long it is.
Vector3 pointOnCurve(const std::vector<Vector3>& points, float at) {
  const auto last = int(points.size()) - 1;
  const float place = std::clamp(at, 0.f, 1.f) * float(last);
  // The last stretch also takes the very end: with 4 points, 0.5 is halfway along the second
  // stretch, and 1 gives stretch 2 with t = 1 instead of a stretch behind the last point.
  const int i = std::clamp(int(place), 0, std::max(last - 1, 0));
  const float t = place - float(i);
  const auto point = [&](int index) { return points[size_t(std::clamp(index, 0, last))]; };
  // A Catmull-Rom curve; the ends count twice.
  const Vector3 a = point(i - 1), b = point(i), c = point(i + 1), d = point(i + 2);
  return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) +
          (b * 3 - a - c * 3 + d) * (t * t * t)) *
         0.5f;
}

Ref<Tween> tweenWorldPath(SceneObject& object, std::vector<Vector3> points, float seconds) {
  struct Path final : Tween {
    Path(SceneObject& object, std::vector<Vector3> points, float seconds)
        : Tween(object, seconds), object(object), points(std::move(points)) {}
    // The curve sets out from where the object stands once the delay is over. This adds a point,
    // so it relies on being called only once.
    void begin() override { points.insert(points.begin(), object.worldPosition()); }
    void show(float at) override { object.setWorldPosition(pointOnCurve(points, at)); }
    SceneObject& object;
    std::vector<Vector3> points;
  };
  return run(object.world(), make<Path>(object, std::move(points), seconds));
}

Ref<Tween> tweenPunchScale(
    SceneObject& object, Vector3 strength, float seconds, int swings, float elasticity) {
  struct Punch final : Tween {
    Punch(SceneObject& object, Vector3 strength, float seconds, int swings, float elasticity)
        : Tween(object, seconds),
          object(object),
          strength(strength),
          swings(std::max(swings, 1)),
          elasticity(elasticity) {
      // The sine and its fading already shape the motion; the default easing would distort them.
      ease(Ease::Linear);
    }
    void begin() override { start = object.place.scale; }
    void show(float at) override {
      // Each swing is half a wave, and they alternate between outwards and inwards. With 10
      // swings, 0.05 is the first peak, at 0.95 of `strength`.
      float swing = std::sin(at * float(swings) * std::numbers::pi_v<float>) * (1 - at);
      if (swing < 0) swing *= elasticity;
      // From 1 on exactly the start is shown, even if a chosen curve goes beyond 1.
      object.place.scale = start + strength * (at < 1 ? swing : 0);
    }
    SceneObject& object;
    Vector3 strength, start;
    int swings;
    float elasticity;
  };
  return run(object.world(), make<Punch>(object, strength, seconds, swings, elasticity));
}

Ref<Tween> tweenWait(World& world, const Object& target, float seconds) {
  struct Wait final : Tween {
    Wait(const Object& target, float seconds) : Tween(target, seconds) {}
    // Nothing to show: the time kept by the base class is all that is needed.
    void show(float) override {}
  };
  return run(world, make<Wait>(target, seconds));
}

}  // namespace engine
