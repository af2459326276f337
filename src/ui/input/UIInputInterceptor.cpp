/*
 * Decides in takesTouch whether a touch ends here or goes on to what lies behind. Evaluators are
 * asked in the order in which they were added, and the first with an opinion settles it; after
 * them the restriction counts. A target and a screen area replace each other, so there is one
 * restriction at most. The evaluator that blocked is remembered by takesTouch, and the pointer
 * methods pass the event on to it.
 */
#include "ui/input/UIInputInterceptor.h"

#include <algorithm>

#include "engine/SceneObject.h"
#include "ui/input/UILayerUtil.h"

namespace mirrowen {

void UIInputInterceptor::InterceptInputExcept(SceneObject& target) {
  m_trackedSceneObject = &target;
  m_screenRectInterception = false;
}

void UIInputInterceptor::InterceptInputExcept(Rect screenArea) {
  m_screenRect = screenArea;
  m_screenRectInterception = true;
  m_trackedSceneObject.reset();
}

void UIInputInterceptor::InterceptNothing() {
  m_screenRectInterception = false;
  m_trackedSceneObject.reset();
}

Rect UIInputInterceptor::TrackedScreenRect() const {
  // The target is measured anew at each call, so the open area follows it when it moves.
  return m_trackedSceneObject ? UILayerUtil::CalculateScreenRect(*m_trackedSceneObject) : m_screenRect;
}

void UIInputInterceptor::AddInterceptEvaluator(IInputInterceptEvaluator& evaluator) {
  // Taken out first, so that it is in the list once and is asked last. This also clears away
  // evaluators that are gone.
  RemoveInterceptEvaluator(evaluator);
  m_interceptEvaluators.emplace_back(&evaluator);
}

void UIInputInterceptor::RemoveInterceptEvaluator(IInputInterceptEvaluator& evaluator) {
  std::erase_if(m_interceptEvaluators, [&](const auto& known) { return !known || known == &evaluator; });
}

bool UIInputInterceptor::HasInterceptEvaluators() const {
  return std::ranges::any_of(m_interceptEvaluators, [](const auto& evaluator) { return bool(evaluator); });
}

UiShowHideState UIInputInterceptor::state() const {
  return object().activeInHierarchy() ? UiShowHideState::Shown : UiShowHideState::Hidden;
}

void UIInputInterceptor::Show() {
  if (object().activeSelf()) return;
  onShow.raise(*this);
  object().setActive(true);
  raiseShown();
}

void UIInputInterceptor::Hide() {
  // Before the check, so that the restriction is dropped even when the interceptor is already
  // hidden.
  InterceptNothing();
  if (!object().activeSelf()) return;
  onHide.raise(*this);
  object().setActive(false);
  raiseHidden();
}

bool UIInputInterceptor::takesTouch(Vector2 screenPoint) {
  m_blocker.reset();
  // Goes through a copy, since an evaluator may add or remove some while it is being asked.
  for (const Weak<IInputInterceptEvaluator>& evaluator : std::vector(m_interceptEvaluators)) {
    const auto result = evaluator ? evaluator->ShouldIntercept(screenPoint) : InputInterceptResult::Ignore;
    if (result == InputInterceptResult::Allow) return false;
    if (result == InputInterceptResult::Ignore) continue;
    m_blocker = evaluator;
    return true;
  }
  // With an open area at (100, 100) of 50 by 50, a touch at (120, 130) passes and one at (200,
  // 130) is taken.
  return isRestricting() && !TrackedScreenRect().contains(screenPoint);
}

void UIInputInterceptor::pointerClick(const Pointer& pointer) {
  if (auto* listener = dynamic_cast<ClickListener*>(m_blocker.get())) listener->pointerClick(pointer);
}

void UIInputInterceptor::pointerDown(const Pointer& pointer) {
  // Kept apart from m_blocker, which the next takesTouch resets, so that the finger's release
  // reaches the one that heard of its press.
  m_pressBlocker = m_blocker;
  if (auto* listener = dynamic_cast<PressListener*>(m_pressBlocker.get())) listener->pointerDown(pointer);
}

void UIInputInterceptor::pointerUp(const Pointer& pointer) {
  if (auto* listener = dynamic_cast<PressListener*>(m_pressBlocker.get())) listener->pointerUp(pointer);
}

}  // namespace mirrowen
