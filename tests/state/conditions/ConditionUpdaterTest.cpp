/*
 * Registers small listeners with a ConditionUpdater and counts how often each is evaluated.
 * Listeners are evaluated once when they are added, and that first call is part of every expected
 * count. Further tests cover what listeners may do during a pass: ask for more passes, throw, or
 * destroy each other and the updater.
 */
#include <gtest/gtest.h>

#include <functional>
#include <stdexcept>

#include "state/conditions/ConditionUpdater.h"

namespace mirrowen {
namespace {

class TestUpdater : public Object {
 public:
  void listen(ConditionUpdater& updater, ConditionUpdater::Types changes) {
    updater.AddConditionUpdater(*this, changes, [this] {
      // Counted before the hook runs, so an evaluation that throws is counted too.
      ++evaluated;
      if (then) then();
    });
  }
  int evaluated = 0;
  std::function<void()> then;
};

class ConditionUpdaterTest : public testing::Test {
 protected:
  Ref<ConditionUpdater> updater = make<ConditionUpdater>();
};

TEST_F(ConditionUpdaterTest, EvaluatesThoseWhomAChangeConcerns) {
  TestUpdater area, offer;
  area.listen(*updater, ConditionUpdater::Progression | ConditionUpdater::Currency);
  area.listen(*updater, ConditionUpdater::Progression | ConditionUpdater::Currency);
  offer.listen(*updater, ConditionUpdater::AllEvents);
  EXPECT_EQ(area.evaluated, 1);  // at once, and known once

  updater->EvaluateCurrencyUpdaters();
  EXPECT_EQ(area.evaluated, 2);
  updater->EvaluateLiveOpUpdaters();
  EXPECT_EQ(area.evaluated, 2);
  // Once when added, once for currency and once for live events. Timed evaluation is not among
  // AllEvents and leaves the count at 3.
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
  TestUpdater first, second, level;
  first.listen(*updater, ConditionUpdater::Currency);
  second.listen(*updater, ConditionUpdater::Currency);
  level.listen(*updater, ConditionUpdater::Progression);
  // The hooks are set only after listening, or the evaluation on adding would already write to the
  // order.
  first.then = [&] {
    order += "1";
    if (order.size() > 1) return;
    updater->EvaluateProgressionChange();
    updater->EvaluateCurrencyUpdaters();
    updater->EvaluateProgressionChange();
  };
  second.then = [&] { order += "2"; };
  level.then = [&] { order += "L"; };
  // The first pass writes 12 while three requests wait. The two for progression become one, so L
  // follows, and then currency runs again as 12. By then the order is longer than one, and nothing
  // more is requested.
  updater->EvaluateCurrencyUpdaters();
  EXPECT_EQ(order, "12L12");
}

TEST_F(ConditionUpdaterTest, AnExceptionEndsOnlyItsPass) {
  TestUpdater broken, next;
  broken.listen(*updater, ConditionUpdater::Currency);
  next.listen(*updater, ConditionUpdater::Currency);
  broken.then = [] { throw std::runtime_error("broken"); };
  updater->EvaluateCurrencyUpdaters();
  // Still the 1 from adding: the exception ended the pass before its turn, but did not leave the
  // call. The next pass reaches it as usual.
  EXPECT_EQ(next.evaluated, 1);
  broken.then = nullptr;
  updater->EvaluateCurrencyUpdaters();
  EXPECT_EQ(next.evaluated, 2);
}

// While all else is being torn down.
TEST_F(ConditionUpdaterTest, NobodyIsEvaluatedAfterItsEnd) {
  TestUpdater known, late;
  known.listen(*updater, ConditionUpdater::All);
  // After this, adding no longer evaluates either, so the late one stays at 0.
  updater->Dispose();
  late.listen(*updater, ConditionUpdater::All);
  updater->EvaluateAll();
  EXPECT_EQ(known.evaluated, 1);
  EXPECT_EQ(late.evaluated, 0);
}

TEST_F(ConditionUpdaterTest, UpdatersAndTheUpdaterItselfMayGoDuringAPass) {
  TestUpdater first;
  auto second = make<TestUpdater>();
  TestUpdater third;
  first.listen(*updater, ConditionUpdater::Currency);
  second->listen(*updater, ConditionUpdater::Currency);
  third.listen(*updater, ConditionUpdater::Currency);
  // The first listener drops the second before its turn and releases the fixture's reference to
  // the updater in the middle of its pass. The pass must still go on to the third, which was
  // evaluated once on adding and now once more.
  first.then = [&] {
    second.reset();
    updater.reset();
  };
  updater->EvaluateCurrencyUpdaters();
  EXPECT_EQ(third.evaluated, 2);
}

}  // namespace
}  // namespace mirrowen
