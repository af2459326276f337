#pragma once

#include "engine/Component.h"
#include "engine/Event.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Calls again and again, in the first frame after each interval of game time. It never catches up: after a
// long frame it calls once. An object of its own, which survives every change of scenes, carries it.
class SimpleTimer final : public Component {
 public:
  static SimpleTimer& Create(World& world, double intervalSeconds);

  Event<> onIntervalElapsed;

  void Restart() { m_lastExecution = -1; }
  void Dispose();

 protected:
  void update() override;

 private:
  double m_interval = 1;
  double m_lastExecution = -1;  // none yet
};

}  // namespace mirrowen
