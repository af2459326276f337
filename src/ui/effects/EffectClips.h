#pragma once

#include "engine/Easing.h"
#include "engine/Math.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Sets off the tweener on its target, which then takes as long as the clip.
class TweenerClip final : public TimelineClip {
 public:
  static const ComponentType Type;

  Ease m_tweenEase = Ease::InOutSine;
  // The tweener's own ease, not that of the clip.
  bool m_keepEase = false;
  // Waits until the tweener's object is switched on.
  bool m_ignoreWhenDisabled = false;

 protected:
  void clipStarted() override { m_executed = false; }
  void clipUpdated() override;
  void clipPassed() override;

 private:
  bool m_executed = false;
};

// Moves the content of the scroll view on its target sideways, until an object of it is in the middle.
class ScrollRectScrollClip final : public TimelineClip {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_targetTransform;
  Ease m_easing = Ease::InOutSine;

 protected:
  void clipStarted() override;
  void clipUpdated() override { show(eased(m_easing, progress())); }
  void clipEnded() override;
  void clipPassed() override;

 private:
  void show(float at);

  float m_sourcePosition = 0;
};

}  // namespace mirrowen
