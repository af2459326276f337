#pragma once

#include <utility>
#include <vector>

#include "engine/Async.h"
#include "engine/Component.h"
#include "engine/Event.h"

namespace engine {

struct ComponentType;

class PlayableDirector;

// Something that happens between two moments of a director's time. In the frame that brings the director
// there, a clip starts and is updated once; in the frame that takes it out again, it ends. It may run several
// times, when the director goes back.
class TimelineClip : public Component {
 public:
  static const ComponentType Type;

  // In seconds of the director's time.
  float m_from = 0, m_to = 0;
  // What the clip is about; the director's own object when not set.
  Weak<SceneObject> m_target;

  PlayableDirector& director() const { return *m_director; }
  // The target, or what the director has bound in its place.
  SceneObject* target() const;
  // How much of the clip is over, from 0 to 1.
  float progress() const;

 protected:
  virtual void clipStarted() {}
  virtual void clipUpdated() {}
  virtual void clipEnded() {}
  // The director jumped over the clip: whatever the clip leaves behind has to be there all the same.
  virtual void clipPassed() {}

 private:
  friend class PlayableDirector;

  Weak<PlayableDirector> m_director;
  bool m_clipRuns = false;
};

// Plays the clips that stand on the objects below it, in their order. Directors further down play their own.
// However long a frame takes, every clip on the way starts and ends, each in its turn.
class PlayableDirector final : public Component {
 public:
  static const ComponentType Type;

  // 0 ends with the last clip.
  float m_duration = 0;
  bool m_playOnAwake = false;
  // Begins again at its end.
  bool m_loop = false;
  // Goes on while the game's time is slowed down or stopped.
  bool m_unscaled = false;
  float m_speed = 1;

  Event<PlayableDirector&> played, stopped;

  bool playing() const { return m_playing; }
  double time() const { return m_time; }
  double duration() const;
  bool atEnd() const { return m_time >= duration(); }
  // Nothing more will come, unless it is played anew: it is over, was put back to its start, or is switched
  // off. One that was only stopped on the way may go on.
  bool finished() const { return !m_playing && (atEnd() || m_time <= 0 || !running()); }
  // Done as soon as the director has finished: co_await director.end();
  Async<> end() const { return m_end.async(); }

  // Goes on from its time, or from the start when it was at the end.
  void play();
  // Ends the clips that run. The time stays.
  void stop();
  // Jumps there, for the next frame to show. A time below 0 delays the start.
  void setTime(double time);
  // Leaves everything as it would be at the end, and stops.
  void skipToEnd();

  // Lets all clips that are about `part` be about another object instead, also in the directors below; null
  // undoes it. Timelines are made with stand-ins for what is only known when they play.
  void bind(SceneObject& part, SceneObject* actual);
  // Their own animators rest while it plays.
  bool m_clearUsedAnimators = false;
  SceneObject* bound(SceneObject* part) const;

 protected:
  void onEnabled() override;
  void onDisabled() override { stop(); }

 private:
  void takeClips();
  void setAnimatorsRest(bool rest) const;
  void advance();
  // Takes the time as far as the next clip's start or end on the way.
  void step(double to);
  void show();

  std::vector<Weak<TimelineClip>> m_clips;
  std::vector<std::pair<Weak<SceneObject>, Weak<SceneObject>>> m_bindings;
  AsyncSource<> m_end;
  double m_time = 0;
  bool m_playing = false;
  // The next frame shows the time as it is, before it moves on.
  bool m_hasJumped = false;
  // Since the last step.
  double m_passed = 0;
};

}  // namespace engine
