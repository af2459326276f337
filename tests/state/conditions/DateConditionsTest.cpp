/*
 * Checks conditions on dates, durations and repeats by moving a settable clock right up to and
 * just past their boundaries. Durations and repeats are measured from an object that a
 * ConditionContextObject makes known for its scope, here a Source with a date of its own. The last
 * test adds a server time, which takes the place of the device's clock when present.
 */
#include "ConditionTest.h"
#include "content/data/conditions/DateConditions.h"
#include "state/conditions/ConditionContextObject.h"
#include "state/conditions/IDurationSourceTarget.h"
#include "support/FakeServices.h"

namespace mirrowen {
namespace {

// One unit of TimeSpan, to land just beside a boundary.
constexpr TimeSpan tick(1);

class Source : public IDurationSourceTarget, public IRepeatingTimeSpanSourceTarget {
 public:
  bool HasDurationSinceDate() const override { return true; }
  DateTime GetDurationSinceDate() const override { return date; }
  int32_t GetOccurrenceCount() const override { return 1; }
  DateTime GetLastOccurrenceDate() const override { return date; }

  DateTime date;
};

class DateConditionsTest : public ConditionTest {};

TEST_F(DateConditionsTest, ADateBeginsTheTimeAfterIt) {
  CurrentDateCondition after, before;
  CurrentDateRangeCondition range;
  after.m_date = before.m_date = range.m_startDate = clock->utc;
  before.m_compare = DateConditionComparison::BeforeDate;
  range.m_endDate = clock->utc + TimeSpan::fromHours(1);
  EXPECT_TRUE(holds(after) && !holds(before) && holds(range));
  // A start date is part of the time after it: one tick earlier all three answers flip.
  clock->utc = clock->utc - tick;
  EXPECT_TRUE(!holds(after) && holds(before) && !holds(range));
  clock->utc = range.m_endDate;
  EXPECT_FALSE(holds(range));

  const auto endTime = [](const DataCondition& condition) {
    return DataConditionalResolver::Instance().GetEndTime(condition, std::nullopt);
  };
  // The clock is an hour past m_date now: after still gives its own date, while before, already
  // over, gives the present.
  EXPECT_EQ(endTime(after), after.m_date);
  EXPECT_EQ(endTime(before), clock->utc);
  EXPECT_EQ(endTime(range), range.m_endDate);
}

TEST_F(DateConditionsTest, DurationsAreMeasuredFromWhoeverAsks) {
  DurationCondition after, before;
  after.m_timeSpan = before.m_timeSpan = TimeSpan::fromHours(2);
  before.m_compare = DurationConditionComparison::BeforeTimeSpan;
  EXPECT_FALSE(holds(after) || holds(before)) << "nobody asks";

  Source event;
  event.date = clock->utc;
  // Refers to event instead of copying it, so the later change of date is seen.
  const ConditionContextObject<IDurationSourceTarget> context(event);
  EXPECT_TRUE(!holds(after) && holds(before));
  clock->advance(TimeSpan::fromHours(2));
  EXPECT_TRUE(holds(after) && !holds(before));
  event.date = clock->utc + tick;
  EXPECT_FALSE(holds(after) || holds(before)) << "it has not begun";
}

TEST_F(DateConditionsTest, WhatRepeatsWaitsLongerThanItsPause) {
  RepeatingTimeSpanCondition condition;
  condition.m_timeSpan = TimeSpan::fromDays(1);
  condition.m_maxOccurrences = 2;
  Source survey;
  survey.date = clock->utc;
  const ConditionContextObject<IRepeatingTimeSpanSourceTarget> context(survey);
  clock->advance(TimeSpan::fromDays(1));
  EXPECT_FALSE(holds(condition));
  clock->advance(tick);
  EXPECT_TRUE(holds(condition));
  // Source reports one occurrence, which is below 2 but not below 1.
  condition.m_maxOccurrences = 1;
  EXPECT_FALSE(holds(condition));
}

// Nobody opens an event early by changing the device's date.
TEST_F(DateConditionsTest, OnlyAFreshServerTimeCanBeRequired) {
  FakeServices& services = put<IServiceManager>(InjectionContext::Shell, make<FakeServices>());
  CurrentDateCondition condition;
  condition.m_date = clock->utc;
  EXPECT_TRUE(holds(condition));
  // Without a server time the device's clock is enough for holds, but not for holdsByServerTime.
  EXPECT_FALSE(holdsByServerTime(condition));
  services.serverTime = clock->utc;
  EXPECT_TRUE(holdsByServerTime(condition));
  // The server time still matches the date; its age alone makes the condition fail.
  services.sinceRefresh = TimeSpan::fromMinutes(11);
  EXPECT_FALSE(holdsByServerTime(condition));
  services.sinceRefresh = TimeSpan();
  services.serverTime = clock->utc - tick;
  EXPECT_FALSE(holds(condition)) << "the server's time holds over the device's";
}

}  // namespace
}  // namespace mirrowen
