#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Math.h"
#include "engine/Random.h"
#include "foundation/Engine.h"

namespace mirrowen {

class CharacterAnimator;

// What customers do while they wait in town: something by chance, once each time that they come into view,
// and something else when they are spoken to. Whoever gives them a pose switches it off until they are next
// seen.
class CustomerBehavior final : public Component {
 public:
  static const ComponentType Type;

  // The first on its object when there is none.
  Weak<CharacterAnimator> m_animator;
  std::vector<std::string> m_idleActions;
  // Seconds before it.
  Vector2 m_actionTimeMinMax{3, 12};
  std::string m_reactionAnimation;

  void PlayReaction();

 protected:
  void onEnabled() override;
  void update() override;

 private:
  enum class InternalState { IdleLoop, Action, ReactionRequested, Rest };

  void play(const std::string& pose);

  InternalState m_state = InternalState::IdleLoop;
  float m_timer = 0;
  Random m_random = Random::unpredictable();
};

}  // namespace mirrowen
