#pragma once

#include "engine/Component.h"
#include "engine/Easing.h"
#include "engine/Event.h"
#include "foundation/Engine.h"

namespace mirrowen {

// A motion that a template describes and that somebody else sets off: code, a clip of a timeline, or a
// sequencer that launches several one after the other.
class AbstractTweener : public Component {
 public:
  static const ComponentType Type;

  // In seconds.
  float m_duration = 1, m_delay = 0;
  Ease m_ease = Ease::InOutSine;

  // Once a flight each: when its delay is over, and at its end.
  Event<AbstractTweener&> onStart, onComplete;

  virtual bool isPlaying() const;
  // Switches the object on, and begins at the start. Does nothing while it still plays.
  void StartFly();
  // The rest of this flight goes so many times as fast.
  void Hurry(float times);
  // Shows the motion as it is after this part of its time, from 0 to 1, and stays there.
  virtual void SetProgress(float part);

 protected:
  virtual void DoStartFly();
  // Puts the object to the start, then tells where it goes from there in m_duration.
  virtual Ref<Tween> ConstructTween() = 0;

 private:
  Ref<Tween> m_tween;
};

}  // namespace mirrowen
