#pragma once

#include <chrono>
#include <optional>

namespace engine {

// The time that a frame has for work which may as well go on in the next one:
//
//   for (const FrameBudget budget(std::chrono::milliseconds(4)); !waiting.empty() && budget.lasts();) …
class FrameBudget {
 public:
  struct Clock : std::chrono::steady_clock {
    static time_point now() { return stoppedAt ? *stoppedAt : std::chrono::steady_clock::now(); }
    // For tests that say how long a frame takes.
    static inline std::optional<time_point> stoppedAt;
  };

  explicit FrameBudget(std::chrono::milliseconds time, Clock::time_point began = Clock::now())
      : m_end(began + time) {}
  bool lasts() const { return isUnlimited || Clock::now() < m_end; }

  // For runs that nobody watches: there the same always happens in the same frame, however busy the machine.
  // Frames also wait for what other threads do for them.
  static inline bool isUnlimited = false;

 private:
  const Clock::time_point m_end;
};

}  // namespace engine
