/*
 * Checks how the cycles of a schedule are counted from the server's time and the device's offset
 * from UTC, and when no count is given. The fixture maps fake services and a settable clock, which
 * each test adjusts before it asks. How often the server was asked for its time is counted too,
 * since a time that is too old must lead to a new request.
 */
#include <gtest/gtest.h>

#include "content/data/currency/DailyScheduleDatabase.h"
#include "engine/Clock.h"
#include "state/DailyUtil.h"
#include "state/TimeUtil.h"
#include "support/FakeServices.h"

namespace mirrowen {
namespace {

struct AskedServices final : FakeServices {
  Request<std::optional<DateTime>> RefreshServerTime() override {
    ++asked;
    return FakeServices::RefreshServerTime();
  }
  int asked = 0;
};

class DailyUtilTest : public testing::Test {
 protected:
  DailyUtilTest() {
    Injection::Map<IServiceManager>(services);
    Injection::Map<Clock>(clock);
    schedule.m_refreshType = RefreshType::Time;
    schedule.m_dailyScheduleRefreshSetting = make<DailyScheduleRefreshSettings>();
    schedule.m_dailyScheduleRefreshSetting->m_cycleTime = TimeSpan::fromHours(24);
  }
  // The mappings are made through static calls and would otherwise outlast the test that made
  // them.
  ~DailyUtilTest() override { Injection::DestroyProvider(InjectionContext::Shell); }

  const Ref<AskedServices> services = make<AskedServices>();
  const Ref<SettableClock> clock = make<SettableClock>();
  DailyScheduleDefinition schedule;
  TimeSpan remaining;
};

TEST_F(DailyUtilTest, CyclesBeginAtThePlayersMidnight) {
  struct Case {
    double cycleHours, offsetHours, localHours;
    DateTime serverTime;
    int32_t cycles;
  };
  // Counting starts at 0 on 1 January 2020 and rounds down: with an offset of five hours, 04:00 on
  // that day is still -1. At two hours from UTC, 21:59:50 is 23:59:50 for the player and already
  // counts as 19 December 2026, day 2544. In the last two cases ten hours act as minus two, so
  // 13:00 becomes 11:00 in cycle 0 and 14:00 becomes 12:00 in cycle 1.
  for (const Case& c : {Case{24, 5, 0, {2020, 1, 2, 4, 59}, 0},
                        Case{24, 5, 0, {2020, 1, 2, 5}, 1},
                        Case{24, 5, 0, {2020, 1, 1, 4}, -1},
                        // By now, days change some ten seconds early.
                        Case{24, 0, 2, {2026, 12, 18, 21, 59, 49}, 2543},
                        Case{24, 0, 2, {2026, 12, 18, 21, 59, 50}, 2544},
                        Case{24, 0, 14, {2020, 1, 1, 10}, 1},
                        // Ten hours of twelve are two hours less than the next cycle.
                        Case{12, 0, 9, {2020, 1, 1, 3}, 1},
                        Case{12, 0, 10, {2020, 1, 1, 13}, 0},
                        Case{12, 0, 10, {2020, 1, 1, 14}, 1}}) {
    schedule.m_dailyScheduleRefreshSetting->m_cycleTime = TimeSpan::fromHours(c.cycleHours);
    schedule.m_dailyScheduleRefreshSetting->m_offsetTime = TimeSpan::fromHours(c.offsetHours);
    clock->offset = TimeSpan::fromHours(c.localHours);
    services->serverTime = c.serverTime;
    EXPECT_EQ(DailyUtil::CalculateCyclesSinceOrigin(&schedule), c.cycles)
        << c.localHours << " and " << c.serverTime.timeOfDay().totalHours();
  }

  // The schedule and clock keep the values of the last case: cycles of twelve hours, ten hours
  // from UTC.
  services->serverTime = DateTime(2020, 1, 1, 13);
  EXPECT_TRUE(DailyUtil::GetTimeUntilNextCycle(&schedule, remaining));
  EXPECT_EQ(remaining, TimeSpan::fromHours(1));
  EXPECT_EQ(DailyUtil::GetNextCycleStartTime(&schedule), DateTime(2020, 1, 1, 14));
  const TimeSpan zone = TimeSpan::fromHours(-2);
  // The start is read as midnight in the given zone, here 02:00 UTC. Two cycles of twelve hours
  // later it is 02:00 on the next day.
  const DateTime start(2026, 5, 1), third = DailyUtil::GetTimeForCycles(&schedule, 2, start, zone);
  EXPECT_EQ(third, DateTime(2026, 5, 2, 2));
  EXPECT_EQ(DailyUtil::CalculateCyclesSince(&schedule, start, third, zone), 2);
  EXPECT_EQ(DailyUtil::CalculateCyclesSince(&schedule, start, third - TimeSpan::fromSeconds(1), zone), 1);
  EXPECT_EQ(services->asked, 0);
}

// Whoever plays for long would see no other day, unless the server was asked again.
TEST_F(DailyUtilTest, NobodyGainsADayOffline) {
  services->serverTime = DateTime(2020, 1, 1, 13);
  // A quarter of an hour is enough for the server's time to be too old. The count is then -1 and
  // one new request goes out.
  services->sinceRefresh = TimeSpan::fromMinutes(15);
  EXPECT_EQ(DailyUtil::CalculateCyclesSinceOrigin(&schedule), -1);
  EXPECT_EQ(services->asked, 1);
  EXPECT_FALSE(DailyUtil::HasBegunSince(2543, -1));
  EXPECT_FALSE(DailyUtil::GetTimeUntilNextCycle(&schedule, remaining));
  // With the same old time, a manual schedule gets 0 instead of -1.
  schedule.m_refreshType = RefreshType::Manual;
  EXPECT_EQ(DailyUtil::CalculateCyclesSinceOrigin(&schedule), 0);
}

// The server's time counts on, so only those who never heard of it live by a clock that can be set.
TEST_F(DailyUtilTest, WhoPlaysOnOfflineStaysInTheServersTime) {
  services->serverTime = DateTime(2020, 1, 1, 13);
  services->sinceRefresh = TimeSpan::fromHours(5);
  // After five hours the server's time is still used here, though the cycle count gives up much
  // sooner.
  EXPECT_EQ(TimeUtil::now(), services->serverTime);
}

}  // namespace
}  // namespace mirrowen
