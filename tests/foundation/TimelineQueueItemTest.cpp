/*
 * Checks that a queue item made for a PlayableDirector ends once its timeline has been played,
 * skipped or destroyed. The tests start the item and then move the world's time on by hand.
 */
#include <gtest/gtest.h>

#include "engine/World.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/TimelineQueueItem.h"

namespace mirrowen {
namespace {

class TimelineQueueItemTests : public testing::Test {
 protected:
  TimelineQueueItemTests() { director.m_duration = 1; }
  void runFrame(double seconds) { world->runFrame(TimeSpan::fromSeconds(seconds)); }

  // Each of these is made from the one above it, so their order must stay.
  Ref<World> world = make<World>();
  SceneObject& object = world->root().createChild("pack");
  PlayableDirector& director = object.add<PlayableDirector>();
  Ref<TimelineQueueItem> item = make<TimelineQueueItem>(&director);
};

TEST_F(TimelineQueueItemTests, EndsWithItsTimeline) {
  item->Start();
  runFrame(0);
  // 0.6 of the one second set above, so the stop comes before the end.
  runFrame(0.6);
  // Stopped on the way, it waits for the rest.
  director.stop();
  EXPECT_TRUE(item->isRunning());
  director.play();
  runFrame(0);
  runFrame(0.6);
  EXPECT_EQ(item->result(), ExecutionQueueResult::Success);
}

TEST_F(TimelineQueueItemTests, EndsWhenItIsSkipped) {
  item->Start();
  EXPECT_TRUE(item->Skip());
  EXPECT_TRUE(director.atEnd());
  EXPECT_EQ(item->result(), ExecutionQueueResult::Success);
}

TEST_F(TimelineQueueItemTests, WaitsForNoTimelineThatIsGone) {
  item->Start();
  runFrame(0.5);
  object.destroy();
  EXPECT_EQ(item->result(), ExecutionQueueResult::Success);
  // With its director gone it must not run, or whoever waits for it would wait for ever.
  item->Start();
  EXPECT_FALSE(item->isRunning());
}

}  // namespace
}  // namespace mirrowen
