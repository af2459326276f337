#pragma once

#include <vector>

#include "engine/canvas/Graphic.h"
#include "engine/canvas/Stage.h"
#include "ui/framework/IUiShowHide.h"

namespace mirrowen {

enum class InputInterceptResult : int32_t {
  Ignore,  // has no opinion
  Block,
  Allow,
};

// Has the first say in who gets a touch. One that is a ClickListener too hears of the taps that it blocks,
// and a PressListener of all fingers.
class IInputInterceptEvaluator {
 public:
  virtual InputInterceptResult ShouldIntercept(Vector2 screenPoint) = 0;

 protected:
  ~IInputInterceptEvaluator() = default;
};

// Lies unseen in front of the whole screen and takes touches away from it: all of them, or all but those on
// one target.
class UIInputInterceptor final : public Graphic,
                                 public ClickListener,
                                 public PressListener,
                                 public IUiShowHide {
 public:
  // The target may move. Once it is gone, nothing is intercepted any more.
  void InterceptInputExcept(SceneObject& target);
  // In pixels.
  void InterceptInputExcept(Rect screenArea);
  void InterceptEverything() { InterceptInputExcept(Rect()); }
  void InterceptNothing();
  bool isRestricting() const { return isRestrictingScreen() || isTrackingObject(); }
  // To one target.
  bool isTrackingObject() const { return bool(m_trackedSceneObject); }
  SceneObject* trackedSceneObject() const { return m_trackedSceneObject.get(); }
  // To an area of the screen, which may be empty.
  bool isRestrictingScreen() const { return m_screenRectInterception; }
  // What is left open, in pixels.
  Rect TrackedScreenRect() const;

  void AddInterceptEvaluator(IInputInterceptEvaluator& evaluator);
  void RemoveInterceptEvaluator(IInputInterceptEvaluator& evaluator);
  bool HasInterceptEvaluators() const;

  UiShowHideState state() const override;
  void Show() override;
  void Hide() override;

  bool takesTouch(Vector2 screenPoint) override;
  void pointerClick(const Pointer& pointer) override;
  void pointerDown(const Pointer& pointer) override;
  void pointerUp(const Pointer& pointer) override;
  void draw(Painter&, Vector2) override {}

 private:
  Rect m_screenRect;
  bool m_screenRectInterception = false;
  Weak<SceneObject> m_trackedSceneObject;
  std::vector<Weak<IInputInterceptEvaluator>> m_interceptEvaluators;
  // Blocked the last touch.
  Weak<IInputInterceptEvaluator> m_blocker, m_pressBlocker;
};

}  // namespace mirrowen
