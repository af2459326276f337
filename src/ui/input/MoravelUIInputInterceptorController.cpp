/*
 * Sets up a single interceptor graphic in front of the interface and shows or hides it as requests
 * come and go. Initialize has to run first, since everything else reaches through the pointer that
 * it sets. A restriction, whether to one target or to nothing at all, lives in the interceptor,
 * while the holds on "everything" are counted here. The interceptor is shown as long as there is a
 * restriction or an evaluator left.
 */
#include "ui/input/MoravelUIInputInterceptorController.h"

#include "engine/ComponentType.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/RectTransform.h"
#include "ui/framework/MoravelUIController.h"

namespace mirrowen {

COMPONENT_TYPE(MoravelUIInputInterceptorController, Component, ())

void MoravelUIInputInterceptorController::Initialize(MoravelUIController& controller) {
  SceneObject& interceptor = controller.rootCanvas().object().createChild("UIInterceptor");
  // Inactive until the first request, so that Show() has something to switch on and announces it.
  interceptor.setActive(false);
  needRect(interceptor).fillParent();
  auto& canvas = interceptor.add<Canvas>();
  canvas.m_overrideSorting = true;
  canvas.m_sortingOrder = SortingOrder;
  m_interceptorInstance = &interceptor.add<UIInputInterceptor>();
}

void MoravelUIInputInterceptorController::InterceptInputExcept(SceneObject& target) {
  m_interceptorInstance->InterceptInputExcept(target);
  m_interceptorInstance->Show();
}

void MoravelUIInputInterceptorController::InterceptInputExcept(Rect screenArea) {
  m_interceptorInstance->InterceptInputExcept(screenArea);
  m_interceptorInstance->Show();
}

void MoravelUIInputInterceptorController::InterceptEverything(Object* requester) {
  // The controller stands in for a missing requester, here as in InterceptNothing, so that the two
  // calls find the same hold.
  m_everythingInterceptRefCounter->Retain(requester ? *requester : *this);
  m_isEverythingHeld = true;
  m_interceptorInstance->InterceptEverything();
  m_interceptorInstance->Show();
}

void MoravelUIInputInterceptorController::InterceptNothing(Object* requester) {
  m_everythingInterceptRefCounter->Release(requester ? *requester : *this);
  // With no hold left this ends a restriction to one target too, since the interceptor keeps both
  // in the same fields.
  if (m_everythingInterceptRefCounter->retainCount() == 0) release();
}

void MoravelUIInputInterceptorController::ForceInterceptNothing() {
  m_everythingInterceptRefCounter->ReleaseAll();
  release();
}

void MoravelUIInputInterceptorController::release() {
  m_isEverythingHeld = false;
  m_interceptorInstance->InterceptNothing();
  // Evaluators that are left must go on being asked, so the interceptor stays shown for them,
  // without a restriction of its own.
  if (!m_interceptorInstance->HasInterceptEvaluators()) m_interceptorInstance->Hide();
}

// The flag tells a hold that has vanished from one that never was: by the count alone, a
// restriction to one target would be lifted at the next update.
void MoravelUIInputInterceptorController::update() {
  // The last one was destroyed without a word.
  if (m_isEverythingHeld && m_everythingInterceptRefCounter->retainCount() == 0) release();
}

void MoravelUIInputInterceptorController::AddInterceptEvaluator(IInputInterceptEvaluator& evaluator) {
  m_interceptorInstance->AddInterceptEvaluator(evaluator);
  m_interceptorInstance->Show();
}

void MoravelUIInputInterceptorController::RemoveInterceptEvaluator(IInputInterceptEvaluator& evaluator) {
  m_interceptorInstance->RemoveInterceptEvaluator(evaluator);
  // Hide() also drops the restriction, so it must not be called while one is in force.
  if (!m_interceptorInstance->isRestricting() && !m_interceptorInstance->HasInterceptEvaluators()) {
    m_interceptorInstance->Hide();
  }
}

}  // namespace mirrowen
