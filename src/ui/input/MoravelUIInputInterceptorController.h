#pragma once

#include "engine/Component.h"
#include "foundation/LockRefCounter.h"
#include "ui/framework/IUIControllerComponent.h"
#include "ui/input/UIInputInterceptor.h"

namespace mirrowen {

// Keeps touches from the screen, for all who have a reason to. "Everything" is intercepted for as long as one
// of those who asked for it holds on to it; whoever ceases to be lets go.
class MoravelUIInputInterceptorController final : public Component, public IUIControllerComponent {
 public:
  static const ComponentType Type;
  // In front of all layers.
  static constexpr int32_t SortingOrder = 3000;

  void Initialize(MoravelUIController& controller) override;
  UIInputInterceptor& interceptorInstance() const { return *m_interceptorInstance; }

  void InterceptInputExcept(SceneObject& target);
  // In pixels.
  void InterceptInputExcept(Rect screenArea);
  // Who has nothing to name itself by shares one hold with all others of the kind.
  void InterceptEverything(Object* requester = nullptr);
  void InterceptNothing(Object* requester = nullptr);
  void ForceInterceptNothing();

  void AddInterceptEvaluator(IInputInterceptEvaluator& evaluator);
  void RemoveInterceptEvaluator(IInputInterceptEvaluator& evaluator);

 protected:
  void update() override;

 private:
  void release();

  Weak<UIInputInterceptor> m_interceptorInstance;
  const Ref<LockRefCounter> m_everythingInterceptRefCounter = make<LockRefCounter>();
  bool m_isEverythingHeld = false;
};

}  // namespace mirrowen
