#pragma once

#include "engine/Component.h"
#include "engine/Event.h"
#include "foundation/Engine.h"

namespace mirrowen {

// What players see in the place of an ad, as long as nobody places ads with us: a card that asks for a moment
// of patience. Whoever closes it early gets no reward.
class StandInAd final : public Component {
 public:
  static const ComponentType Type;

  Weak<ProgressBar> m_time;
  Weak<Button> m_close;
  // Stand there once the time is over, in place of the words that ask for patience.
  Weak<SceneObject> m_patience, m_arrived;
  Weak<Button> m_take;
  float m_seconds = 5;

  // Whether it was watched to the end.
  Event<bool> closed;

  // Null where there is no screen.
  static StandInAd* open();

 protected:
  void onCreated() override;
  void update() override;

 private:
  float m_passed = 0;
};

}  // namespace mirrowen
