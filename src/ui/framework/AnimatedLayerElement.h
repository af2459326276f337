#pragma once

#include "engine/animation/Animator.h"
#include "ui/framework/BaseLayerElement.h"

namespace mirrowen {

// A layer element that moves as the animator on its object says: the animator's bool "Show" sends it in and
// out, and its states marked "shown" and "hidden" tell that it has arrived. Without such an animator it comes
// and goes at once. Either begins one frame after it was asked for.
class AnimatedLayerElement : public BaseLayerElement, public AnimatorListener {
 public:
  static const ComponentType Type;

  // False for one whose animator is told by others when to move: its "Show" is left alone, and the element
  // doesn't wait for it.
  bool m_useDefaultShowTrigger = true;

  void animatorEntered(const AnimatorState& state) override;

 protected:
  void DoShow() override;
  void DoHide() override;
  virtual void OnBeforeHideWait() {}
  // Asked in each frame until it is: then it begins to come.
  virtual bool isReady() { return true; }

  void beginShow() override;
  void beginHide() override;
  void onDisabled() override;

 private:
  Async<> showNextFrame();
  Async<> hideNextFrame();
  // True when the animator is on its way, and will tell when it has arrived.
  bool animate(bool show);
};

}  // namespace mirrowen
