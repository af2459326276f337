/*
 * Checks small rules of the settings data, each on its own: counting recharge periods, streak
 * milestones, choosing experiment variants, survey days, ids in backend keys and merging saved
 * inbox states. Clock, random numbers and console recorder are local to each test, so none depends
 * on another.
 */
#include <gtest/gtest.h>

#include "content/data/quests/DailyQuestContent.h"
#include "content/data/settings/ABTestDefinition.h"
#include "content/data/settings/BackendDataKey.h"
#include "content/data/settings/DailyQuestSettings.h"
#include "content/data/settings/InboxMessageStatus.h"
#include "content/data/settings/SurveyDefinition.h"
#include "content/data/settings/TimerDefinitions.h"
#include "foundation/RandomNumberGenerator.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {
TEST(RechargeTimer, CountsWholePeriodsAndNeverDividesByNone) {
  EnergyRechargeTimerDefinition timer;
  const ConsoleRecorder console;
  EXPECT_EQ(timer.CountPeriods(TimeSpan::fromDays(1)), 0);
  // The second call gives 0 again but no second error: a timer without a period complains once.
  EXPECT_EQ(timer.CountPeriods(TimeSpan::fromDays(1)), 0);
  EXPECT_EQ(console.errors.size(), 1u);
  timer.m_time.m_value = TimeSpan::fromMinutes(2);
  // 359 seconds are 2.99 periods of 120 seconds, and only whole ones count. Time that runs
  // backwards gives 0, not -2.
  EXPECT_EQ(timer.CountPeriods(TimeSpan::fromSeconds(359)), 2);
  EXPECT_EQ(timer.CountPeriods(TimeSpan::fromSeconds(-359)), 0);
}

TEST(DailyQuestSettings, MilestonesBeginAnewAfterTheLast) {
  DailyQuestSettingsDefinition settings;
  EXPECT_EQ(settings.GetNextMilestone(0), nullptr);
  EXPECT_EQ(settings.GetLoopDays(), 0);
  settings.m_streakMilestones = {
      make<DailyQuestMilestoneDefinition>(), nullptr, make<DailyQuestMilestoneDefinition>()};
  settings.m_streakMilestones[0]->m_daysRequired = 3;
  settings.m_streakMilestones[2]->m_daysRequired = 7;
  EXPECT_EQ(settings.GetNextMilestone(0)->m_daysRequired, 3);
  EXPECT_EQ(settings.GetNextMilestone(3)->m_daysRequired, 7);
  // A milestone that has been reached leads to the next one, and after day 7, the last, the first
  // comes round again. The empty entry is passed over.
  EXPECT_EQ(settings.GetNextMilestone(7)->m_daysRequired, 3);
  EXPECT_EQ(settings.GetLoopDays(), 7);
}

TEST(ABTest, ForcesTheFirstOfTwoForcedVariantsAndSaysSoOnce) {
  ABTestDefinition test;
  for (bool forced : {false, true, true}) {
    test.m_variantList.push_back(make<ABTestVariantConfiguration>());
    test.m_variantList.back()->m_forcedResolvedVariant = forced;
  }
  // The empty entry in front moves the others by one, so the first forced variant stands at 2 and
  // the other at 3.
  test.m_variantList.insert(test.m_variantList.begin(), nullptr);
  const ConsoleRecorder console;
  EXPECT_TRUE(test.CanAssign());
  EXPECT_EQ(test.GetForcedResolvedVariant(), test.m_variantList[2].get());
  EXPECT_EQ(console.errors.size(), 1u);
}

TEST(ABTest, DrawsOnlyVariantsWithAWeight) {
  RandomNumberGenerator random(3);
  std::vector<Ref<ABTestVariantConfiguration>> variants;
  std::vector<AbstractABTestVariantDefinition*> eligible;
  for (int32_t weight : {-9, 1, 0, 3}) {
    variants.push_back(make<ABTestVariantConfiguration>());
    variants.back()->m_weight = weight;
    eligible.push_back(variants.back().get());
  }
  int drawn[2] = {};
  for (int i = 0; i < 400; ++i) {
    const auto* variant = ABTestDefinition::DrawVariant(eligible, random);
    ASSERT_TRUE(variant == eligible[1] || variant == eligible[3]);
    ++drawn[variant == eligible[3]];
  }
  // About 100 against 300 draws are expected; asking only for more than double leaves room for
  // chance.
  EXPECT_GT(drawn[1], 2 * drawn[0]);
  variants[1]->m_weight = variants[3]->m_weight = 0;
  EXPECT_EQ(ABTestDefinition::DrawVariant(eligible, random), nullptr);
}

TEST(Survey, OfferDaysBeginAtEightWhereThePlayerIs) {
  const auto at = [](int day, int hour, int minute) { return DateTime(2026, 3, day, hour, minute, 0); };
  struct Case {
    DateTime last, now;
    double days;
    bool due;
  };
  // A day runs from 8:00 to 8:00. 7:30 still belongs to the day before, so an hour later a new day
  // has begun, while 8:00 and 7:59 the next morning are on the same day. With 1.5 days between
  // offers one day is too few and two are enough.
  for (const Case& c : {Case{at(5, 7, 30), at(5, 8, 30), 1, true},
                        Case{at(5, 8, 0), at(6, 7, 59), 1, false},
                        Case{at(5, 8, 0), at(6, 8, 0), 1.5, false},
                        Case{at(5, 8, 0), at(7, 8, 0), 1.5, true}}) {
    TimedSurveyOfferBehaviour behaviour;
    behaviour.m_timeBetweenOffers = TimeSpan::fromDays(c.days);
    SettableClock clock;
    clock.offset = TimeSpan::fromHours(11);
    // The cases are in the player's time, 11 hours ahead of UTC. Days counted in UTC would put
    // 7:30 and 8:30 on the same day and fail the first case.
    clock.utc = c.now - clock.offset;
    EXPECT_EQ(behaviour.IsDue(c.last - clock.offset, clock), c.due) << c.days;
  }
}

TEST(BackendDataKey, NeedsAnIdBehindThePrefix) {
  // The prefix may follow another part of the key, and its case doesn't count.
  for (const char* key : {"inboxMessage:summer", "versionNumber:1.2.3_InboxMessage:summer"}) {
    EXPECT_EQ(GetIdFromDataKey(key, "inboxMessage"), "summer");
  }
  for (const char* key : {"inboxMessage", "inboxMessage:", "other:summer"}) {
    EXPECT_EQ(GetIdFromDataKey(key, "inboxMessage"), "") << key;
  }
}

TEST(InboxStatus, MergesWhatWasSavedTwice) {
  const auto status = [](const char* id, bool read, bool claimed, int day) {
    auto saved = make<InboxMessageStatus>();
    saved->m_id = id;
    saved->m_read = read;
    saved->m_claimed = claimed;
    if (day) saved->m_firstInteractionDate = DateTime(2026, 3, day);
    return saved;
  };
  PlayerInboxMessagesStatus saved;
  // What stands before the colon doesn't count, so three entries are about the same message. Their
  // flags add up, and the earliest date that is set wins: 1 March, rather than 3 March or the
  // unset date of the first entry.
  saved.m_messagesStatus = {status("x", false, false, 0),
                            nullptr,
                            status("sage:x", true, false, 3),
                            status("y", false, false, 0),
                            status("x", false, true, 1)};
  saved.Merge();
  ASSERT_EQ(saved.m_messagesStatus.size(), 2u);
  const InboxMessageStatus& merged = *saved.m_messagesStatus[0];
  EXPECT_TRUE(merged.m_read && merged.m_claimed);
  EXPECT_EQ(merged.m_firstInteractionDate, DateTime(2026, 3, 1));
  EXPECT_EQ(saved.m_messagesStatus[1]->m_firstInteractionDate, DateTime());
}

}  // namespace mirrowen
