/*
 * Checks the times at which notification triggers fire, counted from an event's start or end or
 * from the next cycle of a schedule. Resolve takes a source and a clock and answers with a time,
 * or with DateTime::min() for no notification. The stubs set the clock to 3 and the event from 10
 * to 18, so each expected hour can be worked out by hand.
 */
#include <gtest/gtest.h>

#include "content/data/currency/DailyScheduleDatabase.h"
#include "content/data/liveops/INotificationSource.h"
#include "content/data/liveops/LiveOpNotifications.h"

namespace mirrowen {
namespace {

const DateTime day(2026, 5, 4);

// Hours past 24 run into the next day: at(27) is 3 o'clock on the day after.
DateTime at(double hour) { return day + TimeSpan::fromHours(hour); }

struct DailyQuests : INotificationSource {
  std::string NotificationSourceId() const override { return "quests"; }
};

struct QuestEvent : DailyQuests, IScheduledObject {
  DateTime StartTime() const override { return at(10); }
  DateTime EndTime() const override { return at(18); }
};

struct AtThree : INotificationClock {
  DateTime Now() const override { return at(3); }
  TimeSpan GetTimeUntilNextCycle(const DailyScheduleDefinition&) const override {
    return TimeSpan::fromHours(5);
  }
};

// Tries the trigger on a source without times, where it must give nothing, and returns its answer
// for the event. The type is a plain int so that a case can pass an unknown one.
template <class Trigger>
DateTime offsetBy(TimeSpan offset, float share, int type) {
  Trigger trigger;
  trigger.m_type = NotificationTriggerOffsetType(type);
  trigger.m_EventTimeOffset = offset;
  trigger.m_EventDurationPercentageOffset = share;
  EXPECT_EQ(trigger.Resolve(DailyQuests(), AtThree()), DateTime::min()) << "quests neither start nor end";
  return trigger.Resolve(QuestEvent(), AtThree());
}

}  // namespace

TEST(NotificationTrigger, CountsFromTheStartOrTheEndOfAnEvent) {
  const auto none = DateTime::min();
  // Type 0 adds the hours and type 1 a share of the event's 8 hours, so 0.5 moves 10 to 14. A
  // start trigger is void after the end: 19 is too late, but 18 still counts. An end trigger is
  // void before the start, as 18 - 10 = 8 is. The clock plays no part, so at(0) stands.
  const struct {
    double hours;
    float share;
    int type;
    DateTime fromStart, fromEnd;
  } cases[] = {
      {-1, 0, 0, at(9), at(17)},
      {-10, 0, 0, at(0), none},
      {9, 0, 0, none, at(27)},
      {0, 0.5f, 1, at(14), at(22)},
      {0, 1, 1, at(18), at(26)},
      {0, 1.5f, 1, none, at(30)},
      {0, -0.25f, 1, at(8), at(16)},
      {5, 5, 2, at(10), at(18)},  // an unknown type moves nothing
      {1e12, 0, 0, none, DateTime::max()},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(testing::Message() << c.hours << " hours, " << c.share << " of the duration, type "
                                    << c.type);
    // The huge offset of the last case must stop at the latest date and not wrap round.
    const TimeSpan offset = TimeSpan::fromHours(c.hours);
    EXPECT_EQ(offsetBy<EventStartNotificationTrigger>(offset, c.share, c.type), c.fromStart);
    EXPECT_EQ(offsetBy<EventEndNotificationTrigger>(offset, c.share, c.type), c.fromEnd);
  }
}

TEST(NotificationTrigger, AnnouncesTheNextCycleOfATimedSchedule) {
  ScheduleTimeNotificationTrigger trigger;
  trigger.m_offset = TimeSpan::fromHours(0.5);
  EXPECT_EQ(trigger.Resolve(DailyQuests(), AtThree()), DateTime::min()) << "no schedule";
  auto schedule = make<DailyScheduleDefinition>();
  trigger.m_refreshSchedule.setValue(schedule.get());
  EXPECT_EQ(trigger.Resolve(DailyQuests(), AtThree()), DateTime::min()) << "refreshed by hand";
  schedule->m_refreshType = RefreshType::Time;
  // From 3 o'clock it is 5 hours to the next cycle at 8, and the offset is taken off, not added,
  // which gives 7.5.
  EXPECT_EQ(trigger.Resolve(DailyQuests(), AtThree()), at(7.5));
}

}  // namespace mirrowen
