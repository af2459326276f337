#pragma once

#include "ui/effects/FlyTargets.h"

namespace mirrowen {

// A target that is a layer element itself: it shows while something flies to it, and its animator gets the
// trigger "Flash" with every arrival. What is no such element comes back by itself once the popup closes that
// hides it: it is a target from the first time that it is seen.
class UIFlyTargetComponent : public Component, public IFlyTarget {
 public:
  static const ComponentType Type;

  bool m_startHidden = false;
  // This object when not set.
  Weak<SceneObject> m_target;
  // Seconds after the last arrival.
  float m_stay = 0;

  SceneObject& GetTarget() override { return m_target ? *m_target : object(); }
  void OnItemComplete() override;
  void OnSequenceStart() override;
  void OnRewardFlyQueueItemComplete() override;

 protected:
  void onEnabled() override;
  void onDestroyed() override { follow(false); }
  // The element comes into sight, and leaves it.
  virtual void OnShow() {}
  virtual void OnHide() {}

 private:
  void follow(bool shown);

  bool m_isShown = false;
  Ref<Tween> m_leaving;
};

}  // namespace mirrowen
