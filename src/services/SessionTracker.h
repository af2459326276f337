#pragma once

#include <optional>
#include <string>

#include "engine/Clock.h"
#include "engine/Event.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

struct SessionStartedDelegateArgs {
  std::string sessionId;
  DateTime sessionStartedAt;
  std::string previousSessionId;  // empty for the first session of the run
  std::optional<int32_t> backgroundTimeBeforeReturningSeconds;
  std::optional<int32_t> previousSessionLengthSeconds;
  std::string context;  // of the notification that opened the game
  std::string language;
  bool pendingGameRefresh;
};

struct SessionExpiredDelegateArgs {
  std::string sessionId;
  int32_t sessionLengthSeconds;
};

// Counts the times that the player plays. Who comes back after five minutes begins a new session; after an
// hour the meta game is built anew as well, since events, offers and the backend have moved on.
class SessionTracker final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Shell;

  explicit SessionTracker(Ref<const Clock> clock) : m_clock(std::move(clock)) {}

  Event<const SessionStartedDelegateArgs&> onSessionStarted;
  Event<const SessionExpiredDelegateArgs&> onSessionExpired;

  // The code of the one that the player reads.
  std::string language;

  void StartSession() { start({}, {}); }
  void PauseSession() { m_sessionPausedAtTime = m_clock->utcNow(); }
  // True when a new session has begun.
  bool UnpauseSession();

  const std::string& sessionId() const { return m_sessionId; }
  // Now, while no session has started.
  DateTime sessionStartTime() const { return m_sessionStartTime.value_or(m_clock->utcNow()); }
  TimeSpan GetSessionLength() const { return m_clock->utcNow() - sessionStartTime(); }
  int32_t GetSessionLengthSeconds() const { return int32_t(GetSessionLength().totalSeconds()); }

  // The meta game must be built anew before play goes on.
  bool pendingGameRefresh() const { return m_pendingGameRefresh; }
  void RequestGameRefresh() { m_pendingGameRefresh = true; }
  void ResetPendingGameRefresh() { m_pendingGameRefresh = false; }

  // The account is gone: from here on leaving the game and coming back do nothing.
  bool isGameBricked() const { return m_isGameBricked; }
  void RequestBrickedGame() { m_isGameBricked = true; }

  // Both timeouts.
  void SetTimeout(int32_t seconds) {
    m_sessionTimeout = m_gameRefreshTimeout = TimeSpan::fromSeconds(seconds);
  }

 private:
  void start(const std::string& previousId, std::optional<TimeSpan> background);

  const Ref<const Clock> m_clock;
  std::optional<DateTime> m_sessionStartTime, m_sessionPausedAtTime;
  std::string m_sessionId;
  TimeSpan m_sessionTimeout = TimeSpan::fromMinutes(5), m_gameRefreshTimeout = TimeSpan::fromMinutes(60);
  bool m_pendingGameRefresh = false;
  bool m_isGameBricked = false;
};

}  // namespace mirrowen
