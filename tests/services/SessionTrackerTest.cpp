/*
 * Plays sessions on a clock that the tests set: start, pause, let time pass, unpause. The time
 * between pause and unpause decides whether the session goes on, a new one begins, or the game has
 * to be refreshed as well. The events of the tracker tell the lengths, which are compared in
 * seconds.
 */
#include <gtest/gtest.h>

#include "services/SessionTracker.h"

namespace mirrowen {
namespace {

TEST(SessionTrackerTest, BeginsANewSessionAfterFiveMinutesAndANewGameAfterAnHour) {
  const struct {
    double minutesAway;
    bool isNewSession, isNewGame;
  } cases[] = {{4, false, false}, {5, false, false}, {6, true, false}, {61, true, true}, {-3, true, false}};
  for (const auto& away : cases) {
    SCOPED_TRACE(away.minutesAway);
    const Ref<SettableClock> clock = make<SettableClock>();
    const Ref<SessionTracker> tracker = make<SessionTracker>(clock);
    tracker->StartSession();
    const std::string first = tracker->sessionId();
    int32_t expiredAfter = 0;
    SessionStartedDelegateArgs started{};
    tracker->onSessionExpired.add(*clock,
                                  [&](const auto& expired) { expiredAfter = expired.sessionLengthSeconds; });
    tracker->onSessionStarted.add(*clock, [&](const auto& session) { started = session; });

    clock->advance(TimeSpan::fromMinutes(10));
    tracker->PauseSession();
    clock->advance(TimeSpan::fromMinutes(away.minutesAway));
    EXPECT_EQ(tracker->UnpauseSession(), away.isNewSession);
    EXPECT_EQ(tracker->pendingGameRefresh(), away.isNewGame);
    if (!away.isNewSession) {
      EXPECT_EQ(tracker->sessionId(), first);
      continue;
    }
    EXPECT_EQ(started.previousSessionId, first);
    EXPECT_EQ(started.sessionId, tracker->sessionId());
    // The ten minutes played, without the time away. The expired event counts both: for 6 minutes
    // away it tells 600 + 360 = 960, and for -3 it is 600 - 180 = 420.
    EXPECT_EQ(started.previousSessionLengthSeconds, 600);
    EXPECT_EQ(started.backgroundTimeBeforeReturningSeconds, int32_t(away.minutesAway * 60));
    EXPECT_EQ(expiredAfter, 600 + int32_t(away.minutesAway * 60));
  }
}

// Who leaves again before the game has come to that still gets today's events.
TEST(SessionTrackerTest, AShortAbsenceTakesNoNewGameBack) {
  const Ref<SettableClock> clock = make<SettableClock>();
  const Ref<SessionTracker> tracker = make<SessionTracker>(clock);
  tracker->StartSession();
  // 61 minutes ask for a new game. The 6 that follow would not do so themselves, but must leave
  // the request standing.
  for (const double minutes : {61, 6}) {
    tracker->PauseSession();
    clock->advance(TimeSpan::fromMinutes(minutes));
    tracker->UnpauseSession();
    EXPECT_TRUE(tracker->pendingGameRefresh()) << minutes;
  }
}

// An ad was in front of the game when it was paused the last time, so nobody was told.
TEST(SessionTrackerTest, ForgetsAPauseThatIsOver) {
  const Ref<SettableClock> clock = make<SettableClock>();
  const Ref<SessionTracker> tracker = make<SessionTracker>(clock);
  tracker->StartSession();
  tracker->PauseSession();
  clock->advance(TimeSpan::fromMinutes(1));
  tracker->UnpauseSession();
  clock->advance(TimeSpan::fromMinutes(90));
  // No pause came before this one, so the 90 minutes were played and not spent away. Measured from
  // the old pause they would begin a new game.
  EXPECT_FALSE(tracker->UnpauseSession());
  EXPECT_FALSE(tracker->pendingGameRefresh());
}

}  // namespace
}  // namespace mirrowen
