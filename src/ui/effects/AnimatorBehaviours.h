#pragma once

#include <string>

#include "engine/animation/Animator.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Stops the next animator further down while the one beside it is in a state.
class SkeletonEnableDisableAnimatorBehaviour final : public Component, public AnimatorListener {
 public:
  static const ComponentType Type;

  std::string m_state;

  void animatorEntered(const AnimatorState& state) override;
  void animatorLeft(const AnimatorState& state) override;

 private:
  void setEnabled(const AnimatorState& state, bool enabled);

  Weak<Animator> m_cachedSkeletonAnimator;
};

// Whatever the animator beside it does, listeners on the targets hear as if they stood there, too.
class AnimatorStateNotificationForwarder final : public Component, public AnimatorListener {
 public:
  static const ComponentType Type;

  std::vector<Weak<SceneObject>> m_targets;

  void animatorEntered(const AnimatorState& state) override;
  void animatorLeft(const AnimatorState& state) override;

 private:
  void forward(void (AnimatorListener::*event)(const AnimatorState& state), const AnimatorState& state);
};

struct AnimatorParameterSetItem {
  std::string m_propertyName;
  int32_t m_setValue = 1;
};

// Sets values of the animator beside it when that enters a state, and when it leaves it.
class AnimatorParameterSetBehaviour final : public Component, public AnimatorListener {
 public:
  static const ComponentType Type;

  std::string m_state;
  std::vector<AnimatorParameterSetItem> m_onEnter, m_onExit;

  void animatorEntered(const AnimatorState& state) override;
  void animatorLeft(const AnimatorState& state) override;

 private:
  void set(const std::vector<AnimatorParameterSetItem>& items) const;
};

}  // namespace mirrowen
