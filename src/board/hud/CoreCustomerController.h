#pragma once

#include "engine/animation/Animator.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Someone who waits at the counter. Their animator knows how they come, wait, look forward to what they get,
// and thank for it; this only tells them how things stand.
class CoreCustomerController : public Component {
 public:
  static const ComponentType Type;

  Weak<Animator> m_animator;

  RectTransform& rectTransform() const;

  void AnimateShow() { trigger("Show"); }
  void AnimateOrderComplete() { trigger("OrderComplete"); }
  // Some of what they want is there.
  void SetPartialOrder(bool value) { set("PartialOrder", value); }
  // All of it.
  void SetReadyOrder(bool value) { set("ReadyOrder", value); }
  // Before somebody else gets the same customer.
  virtual void Reset();

 protected:
  void set(std::string_view parameter, bool value);
  void trigger(std::string_view parameter);
  void resetTrigger(std::string_view parameter);
};

// One who doesn't wait for ever.
class TimedCustomerController final : public CoreCustomerController {
 public:
  static const ComponentType Type;

  void AnimateOrderNotComplete() { trigger("OrderNotComplete"); }
  void SetLowOnTime(bool value) { set("LowOnTime", value); }
  void Reset() override;
};

// One who follows how far an event's goal has come.
class LiveOpCoreCustomerController final : public CoreCustomerController {
 public:
  static const ComponentType Type;

  // 1 is all that the goal asks for.
  void SetProgress(float progress);
};

}  // namespace mirrowen
