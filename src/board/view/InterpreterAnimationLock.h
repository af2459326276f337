#pragma once

#include <string>

#include "engine/animation/Animator.h"
#include "foundation/Engine.h"

namespace mirrowen {

class GameEntity;

// Keeps an item on the board while the animator beside it is in a state, also when it is dead already: a rock
// crumbles before it goes.
class InterpreterAnimationLock final : public Component, public AnimatorListener {
 public:
  static const ComponentType Type;

  std::string m_state;

  void animatorEntered(const AnimatorState& state) override;
  void animatorLeft(const AnimatorState& state) override;

 protected:
  void onDisabled() override { unlock(); }
  void onDestroyed() override { unlock(); }

 private:
  void unlock();

  Weak<GameEntity> m_lockedEntity;
};

}  // namespace mirrowen
