/*
 * Takes one end-of-content schedule through its own events, a server overwrite, and its own events
 * again once the overwrite is gone. The steps build on each other, so their order matters.
 */
#include <gtest/gtest.h>

#include "content/data/liveops/LiveOpSchedules.h"

namespace mirrowen {

TEST(LiveOpSchedules, FollowTheServerWhileItSpeaks) {
  LiveOpEndOfContentSchedule schedule;
  schedule.m_events = {make<EndOfContentLiveOpCalendarEvent>(), nullptr};
  schedule.m_events[0]->m_iterationId = "Spring";
  EXPECT_EQ(schedule.GetStartDate(), DateTime::max()) << "no event is current";
  EXPECT_EQ(schedule.GetEventDurationTime(), TimeSpan());
  EXPECT_EQ(schedule.StoryContentGate(), -1);

  const DateTime start(2026, 3, 1), end(2026, 3, 8);
  schedule.SetServerOverwrite(LiveOpsRemoteOverwrite{true, {{"summer", start, end, 12}}});
  EXPECT_TRUE(schedule.IsEnabled());
  // The overwrite replaces the whole list, so the schedule's own event can't be found until it is
  // gone.
  EXPECT_EQ(schedule.GetEventByIterationId("spring"), nullptr);
  LiveOpCalendarEvent* summer = schedule.GetEventByIterationId("SUMMER");
  ASSERT_NE(summer, nullptr);
  // The duration and the gate come from the current event, which the test has to set itself: 1 to
  // 8 March gives 7 days.
  schedule.m_currentCalendarEvent = Ref<LiveOpCalendarEvent>(summer);
  EXPECT_EQ(schedule.GetEventDurationTime(), TimeSpan::fromDays(7));
  EXPECT_EQ(schedule.StoryContentGate(), 12);
  schedule.m_ignoreServerEnable = true;
  EXPECT_FALSE(schedule.IsEnabled());

  schedule.SetServerOverwrite(std::nullopt);
  EXPECT_EQ(schedule.GetEventByIterationId("spring"), schedule.m_events[0].get());
}

}  // namespace mirrowen
