#pragma once

#include "engine/Math.h"

namespace engine {

// What a component is to hear of the mouse's wheel where no finger would do the same: on a computer.
class WheelListener {
 public:
  // Positive turns are to the right and away from the player.
  virtual void wheelTurned(Vector2 position, Vector2 turns) = 0;

 protected:
  ~WheelListener() = default;
};

}  // namespace engine
