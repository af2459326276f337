/*
 * Runs tweens in a small world and compares the values they leave on an object with the order of
 * their started, completed and ended signals. The signals append words to one log, so a test reads
 * the order from a string. Time passes in fixed steps of runFrame, which makes the value at a
 * given frame predictable.
 */
#include <gtest/gtest.h>

#include "engine/SceneObject.h"
#include "engine/Tween.h"
#include "engine/World.h"

namespace engine {
namespace {

class TweenTest : public testing::Test {
 protected:
  // An eighth of a second has an exact binary form, so frames add up to durations such as 0.5
  // without rounding: 4 frames are exactly 0.5 s.
  void frames(int count) {
    for (int i = 0; i < count; ++i) m_world->runFrame(TimeSpan::fromSeconds(0.125));
  }
  void listen(Tween& tween) {
    tween.started.add(*m_world, [this] { m_log += "start "; });
    tween.completed.add(*m_world, [this] { m_log += "complete "; });
    tween.ended.add(*m_world, [this] { m_log += "end "; });
  }

  Ref<World> m_world = make<World>();
  SceneObject* m_object = &m_world->root().createChild("object");
  std::string m_log;
};

TEST_F(TweenTest, movesAfterItsDelayAndCompletesOnce) {
  const Ref<Movement> tween = tweenMove(*m_object, {8, 0, 0}, 1);
  tween->ease(Ease::Linear).delay(0.5f);
  listen(*tween);
  frames(3);
  EXPECT_EQ(m_log, "");
  // Three frames are 0.375 s, still within the delay. After five more, 1 s has passed, 0.5 s of it
  // in motion, and half way from 4 to 8 is 6.
  m_object->place.position.x = 4;
  frames(5);
  EXPECT_EQ(m_log, "start ");
  EXPECT_FLOAT_EQ(m_object->place.position.x, 6) << "it starts from where it finds the object";
  tween->setEnd({0, 0, 0});
  frames(20);
  EXPECT_FLOAT_EQ(m_object->place.position.x, 0);
  EXPECT_EQ(m_log, "start complete end ");
  // Once a tween has ended, both calls must stay silent, or listeners would do their work twice.
  tween->complete();
  tween->kill();
  EXPECT_EQ(m_log, "start complete end ");
}

TEST_F(TweenTest, endsWithItsTargetOrByHand) {
  const Ref<Tween> killed = tweenWait(*m_world, *m_object, 1), completed = tweenMove(*m_object, {1, 2, 3}, 1);
  listen(*killed);
  killed->kill();
  EXPECT_EQ(std::exchange(m_log, {}), "end ");
  listen(*completed);
  completed->complete();
  EXPECT_EQ(std::exchange(m_log, {}), "complete end ");
  EXPECT_EQ(m_object->place.position, (Vector3{1, 2, 3}));

  const Ref<Tween> orphan = tweenScale(*m_object, {2, 2, 2}, 1);
  listen(*orphan);
  m_object->destroy();
  frames(20);
  EXPECT_EQ(m_log, "end ");
  orphan->seek(0.5f);  // shows nothing: its target is gone
}

// As a list that a finger holds does.
TEST_F(TweenTest, endsOnceWhenItEndsItselfOnItsWay) {
  // Declared before it is assigned, because the callback captures this variable by reference and
  // kills the tween through it. The kill lands inside complete(), whose own completed signal must
  // then not follow.
  Ref<Tween> tween;
  tween = tweenValue(*m_world, *m_object, 0.f, 1.f, 1, [&](float) { tween->kill(); });
  listen(*tween);
  tween->complete();
  EXPECT_EQ(m_log, "end ");
}

TEST_F(TweenTest, repeatsAndMindsTheTimeScale) {
  std::vector<float> values;
  // One pass takes 4 frames. The 2 given to repeat includes the first pass, and the second runs
  // backwards: 1 to 4, then 3 to 0. Ten frames leave two over, which must add no value.
  tweenValue(*m_world, *m_object, 0.f, 4.f, 0.5f, [&](float value) { values.push_back(value); })
      ->ease(Ease::Linear)
      .repeat(2, true);
  frames(10);
  EXPECT_EQ(values, (std::vector<float>{1, 2, 3, 4, 3, 2, 1, 0}));

  m_world->time.scale = 0;
  const Ref<Tween> stopped = tweenWait(*m_world, *m_object, 1), unscaled = tweenWait(*m_world, *m_object, 1);
  unscaled->unscaled();
  frames(10);
  EXPECT_TRUE(stopped->running());
  EXPECT_FALSE(unscaled->running());
}

TEST_F(TweenTest, reachesTheEndOfEveryWay) {
  const Vector3 end{3, 4, 0};
  tweenWorldJump(*m_object, end, 10, 2, 0.5f);
  frames(1);
  EXPECT_GT(m_object->place.position.y, 4) << "it jumps over the straight way";
  frames(5);
  EXPECT_EQ(m_object->place.position, end);
  tweenWorldPath(*m_object, {{9, 9, 0}, {1, 1, 0}}, 0.5f);
  frames(6);
  EXPECT_NEAR(m_object->place.position.x, 1, 0.001f);
  tweenPunchScale(*m_object, {0.5f, 0.5f, 0}, 0.5f, 4);
  frames(6);
  EXPECT_EQ(m_object->place.scale, (Vector3{1, 1, 1}));
  tweenMember(*m_world, *m_object, m_object->place.position.z, 5.f, 0.5f);
  frames(6);
  EXPECT_EQ(m_object->place.position.z, 5);
}

TEST(Easing, goesFromZeroToOne) {
  // Walks the enum by number, so an ease with a value above InOutBounce would go untested.
  for (int i = 0; i <= int(Ease::InOutBounce); ++i) {
    EXPECT_NEAR(eased(Ease(i), 0), 0, 1e-5f) << i;
    EXPECT_NEAR(eased(Ease(i), 1), 1, 1e-5f) << i;
    // Nothing jumps on the way.
    for (float t = 0; t < 1; t += 0.001f) {
      ASSERT_LT(std::abs(eased(Ease(i), t + 0.001f) - eased(Ease(i), t)), 0.05f) << i << " at " << t;
    }
  }
  EXPECT_NEAR(eased(Ease::InOutSine, 0.5f), 0.5f, 1e-5f);
  EXPECT_LT(eased(Ease::InBack, 0.3f), 0);
  EXPECT_GT(eased(Ease::OutBack, 0.7f), 1);
}

}  // namespace
}  // namespace engine
