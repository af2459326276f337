#pragma once

#include <chrono>
#include <utility>

#include "engine/FrameBudget.h"

namespace engine {

// Frames have as little time as on a player's device, and take as long as a test says, however busy this
// machine is.
class TimedFrames {
 public:
  TimedFrames() { FrameBudget::Clock::stoppedAt = FrameBudget::Clock::now(); }
  ~TimedFrames() {
    FrameBudget::Clock::stoppedAt.reset();
    FrameBudget::isUnlimited = m_wasUnlimited;
  }
  void pass(int milliseconds) const {
    *FrameBudget::Clock::stoppedAt += std::chrono::milliseconds(milliseconds);
  }

 private:
  const bool m_wasUnlimited = std::exchange(FrameBudget::isUnlimited, false);
};

}  // namespace engine
