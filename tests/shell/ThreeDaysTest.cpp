/*
 * Lets a simulated player play, then opens the database file in which the backend keeps its events
 * and questions it in SQL. Without DAYS there is one shorter session, and the test only checks
 * that three kinds of event arrived. With DAYS the player comes and goes for that many days, and
 * reports are printed for a person to read.
 */
#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>

#include "engine/Database.h"
#include "support/EverydayPlayer.h"

namespace mirrowen {
namespace {

// What becomes of a player is asked of the backend, where all events end up:
//
//   DAYS=3 build/dev/mirrowen_tests --gtest_filter=*ThreeDaysTest*
//
// tells that; DATABASE=FILE keeps the events for questions of your own.
class ThreeDaysTest : public EverydayPlayer {
 protected:
  // Prints the answer, a line for each row.
  static void tell(Database& backend, const char* what, const char* question) {
    // Only the first column is printed, so the questions join their values with ||. In SQL a
    // single null part makes the whole line null.
    std::printf("\n%s\n", what);
    for (Rows rows = backend.ask(question); rows.next();) std::printf("  %s\n", rows.text(0).c_str());
  }
};

TEST_F(ThreeDaysTest, TheBackendHearsHowPlayersGetOn) {
  const char* const days = std::getenv("DAYS");
  playSession(days ? 120 : 20);
  for (int day = 0; days && day < std::atoi(days) && !HasFailure(); ++day) {
    // The pauses add up to 24 hours. The last night is not followed by a session, so DAYS=3 gives
    // 1 + 3 * 4 - 1 = 12 sessions.
    for (const double hours : {4., 5., 4., 11.}) {
      goAway(hours);
      if (hours < 11 || day + 1 < std::atoi(days)) playSession(120);
    }
  }
  frame(3000);  // what was told last is sent, too

  const std::filesystem::path file = folder.path / "mirrowen" / "backend.db";
  Database backend(file);
  {
    // Names are counted once however often they occur, so 3 means that each of them arrived. The
    // block ends these rows before the later statements run.
    Rows rows = backend.ask(
        "select count(distinct name) from event where name in "
        "('SessionStarted', 'CoreOpened', 'CoreClosed')");
    ASSERT_TRUE(rows.next());
    EXPECT_EQ(rows.integer(0), 3);
  }
  if (!days) return;
  tell(backend, "Events", "select count(*) || ' ' || name from event group by name order by count(*) desc");
  // A session lasts from its first event to its last and belongs to the day it began. Julian days
  // are multiplied by 1440 to get minutes.
  tell(backend,
       "How long? Day, sessions, minutes",
       "select substr(began, 1, 10) || ': ' || count(*) || ', ' || "
       "round(sum((julianday(ended) - julianday(began)) * 1440), 1) from "
       "(select min(payload ->> 'ts') began, max(payload ->> 'ts') ended from event "
       "where payload ->> 'ssid' is not null group by payload ->> 'ssid') group by substr(began, 1, 10)");
  tell(backend,
       "How far? Day, level, tasks, customers, energy",
       "select substr(payload ->> 'ts', 1, 10) || ': level ' || max(payload ->> '$.prg.lvl') || ', ' || "
       "max(payload ->> '$.prg.ttc') || ', ' || max(payload ->> '$.prg.tcs') || ', ' || "
       "max(payload ->> '$.prg.teu') from event where payload ->> 'prg' is not null "
       "group by substr(payload ->> 'ts', 1, 10)");
  // Energy is the highest total seen during a task less the lowest, and the five largest
  // differences are shown.
  tell(backend,
       "Where stuck? Task, energy, sessions",
       "select (payload ->> '$.prg.goal') || '.' || (payload ->> '$.prg.tsk') || ': ' || "
       "(max(payload ->> '$.prg.teu') - min(payload ->> '$.prg.teu')) || ', ' || "
       "count(distinct payload ->> 'ssid') from event where payload ->> 'prg' is not null "
       "group by payload ->> '$.prg.goal', payload ->> '$.prg.tsk' "
       "order by max(payload ->> '$.prg.teu') - min(payload ->> '$.prg.teu') desc limit 5");
  tell(backend,
       "What bought? For what, how often, how much",
       "select (payload ->> 'ctx') || ': ' || count(*) || ', ' || sum(payload ->> '$.wltd[0].count') || ' ' "
       "|| "
       "(payload ->> '$.wltd[0].id') from event where name = 'CurrencySpent' group by payload ->> 'ctx'");
  tell(backend,
       "Who comes back? When, after how many hours",
       "select substr(payload ->> 'ts', 1, 16) || ', ' || (payload ->> 'taws') / 3600 from event "
       "where name = 'SessionStarted' and payload ->> 'taws' is not null");
  if (const char* const kept = std::getenv("DATABASE")) {
    // SQLite refuses to vacuum into a file that already has content, so an earlier copy must go
    // first.
    std::filesystem::remove(kept);
    backend.run("vacuum into ?", kept);
  }
}

}  // namespace
}  // namespace mirrowen
