#pragma once

#include "engine/ComponentType.h"
#include "engine/Easing.h"
#include "engine/timeline/PlayableDirector.h"

namespace engine {

enum class AnimatedValue : int32_t { Position, Scale, Angle, Alpha };

// Takes a value of its target from one end to the other. Angle and alpha are the first of the three numbers.
class AnimateClip final : public TimelineClip {
 public:
  static const ComponentType Type;

  AnimatedValue m_value = AnimatedValue::Scale;
  Vector3 m_start, m_end;
  Ease m_ease = Ease::InOutSine;

 protected:
  void clipUpdated() override { show(eased(m_ease, progress())); }
  void clipEnded() override;
  void clipPassed() override { show(1); }

 private:
  void show(float at);
};

// The children that its target arranges pop up, one after the other.
class CascadeClip final : public TimelineClip {
 public:
  static const ComponentType Type;

  // In seconds: how long none of them is there, from one to the next, and how long each takes.
  float m_wait = 0, m_apart = 0.05f, m_each = 0.25f;

 protected:
  void clipUpdated() override { show(float(director().time()) - m_from - m_wait); }
  void clipEnded() override { show(1e6f); }
  void clipPassed() override { show(1e6f); }

 private:
  void show(float seconds);
};

// Its target is there while the clip runs.
class ActivateClip final : public TimelineClip {
 public:
  static const ComponentType Type;

 protected:
  void clipStarted() override { setActive(true); }
  void clipEnded() override { setActive(false); }
  void clipPassed() override { setActive(false); }

 private:
  void setActive(bool active);
};

// Plays the director of its target, as long as the clip lasts.
class DirectorClip final : public TimelineClip {
 public:
  static const ComponentType Type;

 protected:
  void clipStarted() override;
  void clipEnded() override;
  void clipPassed() override;

 private:
  PlayableDirector* nested() const;
};

// Calls methods of the template's components when it starts.
class CallClip final : public TimelineClip {
 public:
  static const ComponentType Type;

  std::vector<ComponentCall> m_calls;

 protected:
  void clipStarted() override;
};

// Takes the director over a part of its time, or back to play that part again.
class TimeControlClip final : public TimelineClip {
 public:
  static const ComponentType Type;

  enum class Action : int32_t { SkipToEnd, Loop };
  Action m_action = Action::SkipToEnd;

 protected:
  void clipStarted() override;
  void clipEnded() override;
};

}  // namespace engine
