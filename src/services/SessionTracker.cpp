/*
 * Decides on return from the background whether the old session goes on or a new one begins, and
 * tells listeners. UnpauseSession() measures the time away and, past the timeout, announces the
 * expiry before start() replaces the session's data.
 */
#include "services/SessionTracker.h"

#include "engine/Guid.h"
#include "foundation/Log.h"
#include "services/ILocalNotificationService.h"
#include "services/IServiceManager.h"

namespace mirrowen {

static int32_t wholeSeconds(TimeSpan span) { return int32_t(span.totalSeconds()); }

void SessionTracker::start(const std::string& previousId, std::optional<TimeSpan> background) {
  const DateTime now = m_clock->utcNow();
  SessionStartedDelegateArgs started{};
  // Read before the fields are overwritten below. The length ends at the pause, so time away is
  // not counted.
  if (m_sessionStartTime && m_sessionPausedAtTime) {
    started.previousSessionLengthSeconds = wholeSeconds(*m_sessionPausedAtTime - *m_sessionStartTime);
  }
  m_sessionStartTime = now;
  m_sessionId = Guid::unique().toString();
  m_sessionPausedAtTime.reset();
  if (auto* notifications = IServiceManager::Find<ILocalNotificationService>()) {
    started.context = notifications->GetDeepLinkInfoForLaunchNotification();
  }
  Log::MessageRelease("Session starting with context: " + started.context);
  if (background) {
    started.backgroundTimeBeforeReturningSeconds = wholeSeconds(*background);
    // Only ever sets the flag, so an earlier request stays until it is reset. With the default
    // timeouts, 600 seconds away begin a new session without a refresh, and 3600 ask for one.
    m_pendingGameRefresh |= wholeSeconds(*background) >= m_gameRefreshTimeout.totalSeconds();
  }
  started.sessionId = m_sessionId;
  started.sessionStartedAt = now;
  started.previousSessionId = previousId;
  started.language = language;
  started.pendingGameRefresh = m_pendingGameRefresh;
  onSessionStarted.tell(started);
}

bool SessionTracker::UnpauseSession() {
  const DateTime now = m_clock->utcNow();
  if (!m_sessionStartTime) m_sessionStartTime = now;
  if (!m_sessionPausedAtTime) return false;
  const TimeSpan background = now - *m_sessionPausedAtTime;
  // A clock that went back says nothing of how long the player was away.
  if (background >= TimeSpan() && background <= m_sessionTimeout) {
    m_sessionPausedAtTime.reset();  // else a pause that nobody tells of would count from here
    return false;
  }
  // Told while m_sessionId still names the old session.
  onSessionExpired.tell({m_sessionId, GetSessionLengthSeconds()});
  // The copy is needed: start() takes the id by reference and assigns m_sessionId before it reads
  // previousId.
  start(std::string(m_sessionId), background);
  return true;
}

}  // namespace mirrowen
