#pragma once

#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

class GameEntity;

// Shows, to somebody who can't pay for a generator's time, how much of it has gone by.
class TimerNotEnoughGemsContext final : public Component {
 public:
  static const ComponentType Type;

  Weak<ProgressBar> m_timerImage;

  void SetContext(const GameEntity& target);
};

}  // namespace mirrowen
