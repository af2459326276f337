/*
 * Checks when queued analytics events leave the install and under whose name they arrive. submit()
 * queues copies of one event, pass() moves the clock and runs frames so that the service can send,
 * and pending() counts what is still waiting. The tests build on batches of at most ten events,
 * two seconds apart, and on a queue that outlives the run.
 */
#include "engine/Database.h"
#include "services/Analytics.h"
#include "services/BackendTest.h"
#include "services/IEventTrackingService.h"
#include "services/backend/Backend_EventTrackingService.h"

namespace mirrowen {
namespace {

struct Storm {
  ANALYTICS_EVENT("Storm", Session)
};

class EventTrackingTest : public BackendTest {
 protected:
  // The count is not part of the interface, so the cast holds only while the install gets this
  // service from the backend.
  static int64_t pending(Install& install) {
    return static_cast<Backend_EventTrackingService&>(install.get<IEventTrackingService>())
        .GetPendingEventCount();
  }
  static void pass(Install& install, double seconds) {
    install.services.clock->advance(TimeSpan::fromSeconds(seconds));
    install.services.runFrames(5);
  }
  static void submit(Install& install, int count) {
    const AnalyticsEventData storm(Storm{});
    for (; count > 0; --count) install.get<IEventTrackingService>().SubmitEvent(storm);
  }
};

TEST_F(EventTrackingTest, LeaveInTensTwoSecondsApartAlsoAfterARestart) {
  {
    Install install = start();
    install.login();
    // Signing in queues events of its own. They have to be gone before submit(), or the counts
    // below would include them.
    pass(install, 2);  // the first install
    pass(install, 2);
    EXPECT_EQ(pending(install), 0);
    // Ten of the eleven leave in the first batch. One second later the last is still there,
    // because the next batch is due only after two.
    submit(install, 11);
    pass(install, 2);
    EXPECT_EQ(pending(install), 1);
    pass(install, 1);
    EXPECT_EQ(pending(install), 1);
  }
  // The scope above has ended the first run. This one finds the eleventh event again and sends it
  // after its own sign-in.
  Install install = start();
  install.services.runFrames();
  EXPECT_EQ(pending(install), 1);
  install.login();
  pass(install, 2);
  EXPECT_EQ(pending(install), 0);
}

TEST_F(EventTrackingTest, WaitOutABadConnection) {
  Install install = start();
  install.login();
  pass(install, 2);
  pass(install, 2);
  submit(install, 3);
  for (const auto state : {BackendConnection::State::Offline, BackendConnection::State::Failing}) {
    install.backend.client().connection.state = state;
    pass(install, 2);
    // Neither state may cost an event: all three stay queued until the connection is back.
    EXPECT_EQ(pending(install), 3);
  }
  install.backend.client().connection.state = BackendConnection::State::Online;
  pass(install, 2);
  EXPECT_EQ(pending(install), 0);
}

TEST_F(EventTrackingTest, TellWhoDidItAlsoOnceSomebodyElseHasSignedIn) {
  Install install = start();
  install.login();
  const std::string player = install.backend.loggedInUser()->masterAccountId;
  submit(install, 1);
  // Two seconds pass only after the next player has signed in, so the event has to carry the id
  // from the time of submit().
  install.services.runFrames();
  install.changeAccount();
  install.login();
  pass(install, 2);
  Database backend(folder.path / "backend.db");
  Rows storm = backend.ask("select player from event where name = 'Storm'");
  ASSERT_TRUE(storm.next());
  EXPECT_EQ(storm.text(0), player);
}

}  // namespace
}  // namespace mirrowen
