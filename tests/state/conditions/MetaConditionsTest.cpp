/*
 * Checks the condition on the length of a daily quest streak. The test hangs a schedule with a
 * cycle of one day into the settings, gives a fake player a first day, and then moves the server
 * time, from which the current day is worked out.
 */
#include "ConditionTest.h"
#include "content/CMSService.h"
#include "content/data/conditions/MetaConditions.h"
#include "content/data/currency/DailyScheduleDatabase.h"
#include "content/data/settings/DailyQuestSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "support/FakePlayer.h"
#include "support/FakeServices.h"

namespace mirrowen {
namespace {

class MetaConditionsTest : public ConditionTest {
 protected:
  MetaConditionsTest() { CMSService::Initialize(); }
  ~MetaConditionsTest() override { CMSService::Dispose(); }
};

TEST_F(MetaConditionsTest, AStreakIsAsLongAsTheServerSays) {
  const auto schedule = make<DailyScheduleDefinition>();
  schedule->m_refreshType = RefreshType::Time;
  schedule->m_dailyScheduleRefreshSetting = make<DailyScheduleRefreshSettings>();
  schedule->m_dailyScheduleRefreshSetting->m_cycleTime = TimeSpan::fromDays(1);
  const auto settings = make<DailyQuestSettingsDefinition>();
  settings->m_refreshSchedule.setValue(schedule.get());
  CMS::settings()->m_dailyQuestSettings.setValue(settings.get());
  FakePlayer& player = put<IPlayerModel>(InjectionContext::Shell, make<FakePlayer>());
  player.streakStartDay = 2;
  FakeServices& services = put<IServiceManager>(InjectionContext::Shell, make<FakeServices>());

  DailyQuestStreakLengthCondition condition;
  EXPECT_TRUE(holds(condition)) << "no streak is asked for";
  condition.m_targetStreakLength = 3;
  // There is no server time yet, so no length can be told.
  EXPECT_FALSE(holds(condition));
  services.serverTime = DateTime(2020, 1, 5, 12);  // day 4
  // Day 4 less day 2 is a length of 2, short of 3; on the 7th it is day 6, a length of 4.
  EXPECT_FALSE(holds(condition));
  services.serverTime = DateTime(2020, 1, 7, 12);
  EXPECT_TRUE(holds(condition)) << "a longer one will do";
  // A start day of 0 means no streak; it is not counted as six days.
  player.streakStartDay = 0;
  EXPECT_FALSE(holds(condition)) << "there was never one";
}

}  // namespace
}  // namespace mirrowen
