/*
 * Keeps the durations of up to 299 frames and works out the frame rate and the longest frame from
 * them. The world's animate signal drives onFrame; a change of the paused state empties
 * everything, so that the break is not measured as a frame.
 */
#include "analytics/FPSCounter.h"

#include <algorithm>
#include <numeric>

#include "engine/App.h"
#include "services/AnalyticsEvents.h"

namespace mirrowen {

FPSCounter::FPSCounter(App& app) : m_clock(app.clock()) {
  app.world().animate.add(*this, [this] { onFrame(); });
  // Nobody looked meanwhile.
  app.paused.add(*this, [this](bool) {
    m_lastFrames.clear();
    m_lastKnownTime.reset();
    m_timeWhenLastAsked.reset();
  });
}

void FPSCounter::onFrame() {
  constexpr size_t rememberedFrames = 299;
  const TimeSpan now = m_clock->steadyNow();
  const std::optional<TimeSpan> last = std::exchange(m_lastKnownTime, now);
  // The first frame only sets the starting time.
  if (!last) return;
  m_lastFrames.push_back(now - *last);
  if (m_lastFrames.size() > rememberedFrames) m_lastFrames.pop_front();
  // Needs an earlier question on behalf of an event. A frame of 4 seconds is told if that was 12
  // seconds ago, but not if it was 5.
  if (m_lastFrames.back() > TimeSpan::fromSeconds(3) && m_timeWhenLastAsked &&
      now - *m_timeWhenLastAsked > TimeSpan::fromSeconds(10)) {
    track(FPSLowEvent{});
  }
}

float FPSCounter::GetRollingFPS(bool isForEvent) const {
  if (m_lastFrames.empty()) return -1;
  if (isForEvent) m_timeWhenLastAsked = m_clock->steadyNow();
  const TimeSpan sum = std::accumulate(m_lastFrames.begin(), m_lastFrames.end(), TimeSpan());
  return sum > TimeSpan() ? float(double(m_lastFrames.size()) / sum.totalSeconds()) : -1;
}

float FPSCounter::GetLongestFrameDurationSeconds() const {
  return m_lastFrames.empty() ? -1 : float(std::ranges::max(m_lastFrames).totalSeconds());
}

}  // namespace mirrowen
