#include <gtest/gtest.h>

#include <functional>
#include <stdexcept>

#include "engine/Clock.h"
#include "foundation/Injection.h"
#include "state/conditions/ConditionUpdater.h"

namespace mirrowen {
namespace {

template <class... Interfaces>
class TestUpdater : public Object, public Interfaces... {
 public:
  void EvaluateConditions() override {
    ++evaluated;
    if (then) then();
  }
  int evaluated = 0;
  std::function<void()> then;
};

class ConditionUpdaterTest : public testing::Test {
 protected:
  Ref<ConditionUpdater> updater = make<ConditionUpdater>();
};

TEST_F(ConditionUpdaterTest, EvaluatesThoseWhomAChangeConcerns) {
  TestUpdater<IProgressionConditionUpdater, ICurrencyConditionUpdater> area;
  TestUpdater<IAllEventConditionUpdater> offer;
  updater->AddConditionUpdater(&area);
  updater->AddConditionUpdater(&area);
  updater->AddConditionUpdater(&offer);
  EXPECT_EQ(area.evaluated, 1);  // at once, and known once

  updater->EvaluateCurrencyUpdaters();
  EXPECT_EQ(area.evaluated, 2);
  updater->EvaluateLiveOpUpdaters();
  EXPECT_EQ(area.evaluated, 2);
  EXPECT_EQ(offer.evaluated, 3);
  updater->EvaluateTimedUpdaters();
  EXPECT_EQ(offer.evaluated, 3);
  updater->EvaluateAll();
  EXPECT_EQ(area.evaluated, 3);

  updater->RemoveConditionUpdater(area);
  updater->EvaluateAll();
  EXPECT_EQ(area.evaluated, 3);
  EXPECT_EQ(offer.evaluated, 5);
}

TEST_F(ConditionUpdaterTest, ChangesDuringAPassComeAfterItOnceEach) {
  std::string order;
  TestUpdater<ICurrencyConditionUpdater> first, second;
  TestUpdater<IProgressionConditionUpdater> level;
  updater->AddConditionUpdater(&first);
  updater->AddConditionUpdater(&second);
  updater->AddConditionUpdater(&level);
  first.then = [&] {
    order += "1";
    if (order.size() > 1) return;
    updater->EvaluateProgressionChange();
    updater->EvaluateCurrencyUpdaters();
    updater->EvaluateProgressionChange();
  };
  second.then = [&] { order += "2"; };
  level.then = [&] { order += "L"; };
  updater->EvaluateCurrencyUpdaters();
  EXPECT_EQ(order, "12L12");
}

TEST_F(ConditionUpdaterTest, AnExceptionEndsOnlyItsPass) {
  TestUpdater<ICurrencyConditionUpdater> broken, next;
  updater->AddConditionUpdater(&broken);
  updater->AddConditionUpdater(&next);
  broken.then = [] { throw std::runtime_error("broken"); };
  updater->EvaluateCurrencyUpdaters();
  EXPECT_EQ(next.evaluated, 1);
  broken.then = nullptr;
  updater->EvaluateCurrencyUpdaters();
  EXPECT_EQ(next.evaluated, 2);
}

TEST_F(ConditionUpdaterTest, UpdatersAndTheUpdaterItselfMayGoDuringAPass) {
  TestUpdater<ICurrencyConditionUpdater> first;
  auto second = make<TestUpdater<ICurrencyConditionUpdater>>();
  TestUpdater<ICurrencyConditionUpdater> third;
  updater->AddConditionUpdater(&first);
  updater->AddConditionUpdater(second.get());
  updater->AddConditionUpdater(&third);
  first.then = [&] {
    second.reset();
    updater.reset();
  };
  updater->EvaluateCurrencyUpdaters();
  EXPECT_EQ(third.evaluated, 2);
}

TEST_F(ConditionUpdaterTest, AChangedDateEvaluatesUnlessTheIntervalMayWait) {
  class Schedule : public TestUpdater<ITimeScheduleConditionUpdater, ITimedConditionUpdater> {
   public:
    TimeSpan ConditionUpdateInterval() const override { return TimeSpan::fromMinutes(5); }
    std::optional<DateTime> NextScheduledDate() const override { return next; }
    std::optional<DateTime> next;
  };
  const Ref<SettableClock> clock = make<SettableClock>();
  Injection::Map<Clock>(clock);

  Schedule schedule;
  updater->AddConditionUpdater(&schedule);
  schedule.onScheduledDateChanged.raise();
  EXPECT_EQ(schedule.evaluated, 1);
  schedule.next = clock->utc;  // due
  schedule.onScheduledDateChanged.raise();
  EXPECT_EQ(schedule.evaluated, 2);
  schedule.next.reset();
  clock->advance(TimeSpan::fromMinutes(5));
  schedule.onScheduledDateChanged.raise();
  EXPECT_EQ(schedule.evaluated, 3);

  updater->RemoveAllConditionUpdaters();
  clock->advance(TimeSpan::fromMinutes(5));
  schedule.onScheduledDateChanged.raise();
  EXPECT_EQ(schedule.evaluated, 3);
  Injection::DestroyProvider(InjectionContext::Shell);
}

}  // namespace
}  // namespace mirrowen
