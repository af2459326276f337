#pragma once

#include "content/ContentFields.h"
#include "engine/animation/Animator.h"

namespace mirrowen {

class SoundDefinition;

// Is heard once, when its object comes to life.
class PlaySound final : public Component {
 public:
  static const ComponentType Type;

  CmsItemReference<SoundDefinition> m_soundDefinition;

 protected:
  void onStarted() override;
};

// Plays a sound when the animator beside it enters a state.
class SoundTriggerAnimatorBehaviour final : public Component, public AnimatorListener {
 public:
  static const ComponentType Type;

  std::string m_state, m_sound;
  // Not again while it still plays.
  bool m_unique = false;

  void animatorEntered(const AnimatorState& state) override;
};

}  // namespace mirrowen
