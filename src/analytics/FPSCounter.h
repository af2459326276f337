#pragma once

#include <deque>
#include <optional>

#include "engine/Clock.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace engine {
class App;
}

namespace mirrowen {

// How long the last frames took. Tells of one that held the player up, unless analytics have just heard how
// fast the game is.
class FPSCounter final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Shell;

  explicit FPSCounter(App& app);

  // -1 before the first frame, as below. An event that tells it makes one about a stall needless.
  float GetRollingFPS(bool isForEvent = false) const;
  float GetLongestFrameDurationSeconds() const;

 private:
  void onFrame();

  const Ref<const Clock> m_clock;
  std::deque<TimeSpan> m_lastFrames;
  std::optional<TimeSpan> m_lastKnownTime;
  mutable std::optional<TimeSpan> m_timeWhenLastAsked;
};

}  // namespace mirrowen
