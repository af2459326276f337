#include "engine/assets/Template.h"
#include "engine/canvas/ProgressBar.h"
#include "liveops/features/GoalListFeatures.h"
#include "liveops/screens/GoalScreens.h"
#include "support/EventGame.h"

namespace mirrowen {
namespace {

// Greet's workshop: eight goals, for 10, 20, 30 points and more.
class EventViewsTest : public EventGame {
 protected:
  void SetUp() override {
    deliver("toys", "toyWorkshop", clock->utc - TimeSpan::fromHours(1), clock->utc + TimeSpan::fromDays(5));
    EventGame::SetUp();
    play();
    ASSERT_EQ(phase(), LiveOpPhaseId::Running);
  }
};

TEST_F(EventViewsTest, TheBarReachesEachGoalWithItsLastPoint) {
  SceneObject& track = world->root().createChild("track");
  auto& goalsInARow = track.add<LiveOpMultipleGoalsProgressBarBase>();
  goalsInARow.m_goalParent = &track.createChild("goals");
  goalsInARow.m_barFill = &track.createChild("bar").add<ProgressBar>();
  goalsInARow.m_goalCell = TemplateOf<LiveOpGoalTierIcon>(make<Template>(
      R"({ "LiveOpGoalTierIcon": { "prize": null, "isMiniGrandPrize": null, "isGrandPrize": null, "current": null,
                                   "completed": null, "targetNumberText": null } })",
      "assets"));
  goalsInARow.SetLiveOp(*event());
  ASSERT_EQ(goals().Goals().size(), 16u);

  // The first place is half as far from the beginning as the others are from each other. The last is the
  // bonus.
  const std::pair<int64_t, float> steps[] = {
      {0, 0.f}, {5, 0.5f}, {5, 1.f}, {10, 2.f}, {10, 3.f}, {10000, 33.f}};
  for (const auto& [points, halves] : steps) {
    goals().AddProgress(points);
    EXPECT_FLOAT_EQ(goalsInARow.m_barFill->m_value, halves / 33) << "after another " << points;
  }
}

// Its popup may close because of what has just changed.
TEST_F(EventViewsTest, WhatHasLeftHearsNothingMore) {
  SceneObject& popup = world->root().createChild("popup");
  event()->onChange.add(*world, [&popup](ILiveOpEvent&) { LiveOpView::leave(popup); });
  popup.add<LiveOpMultipleGoalsProgressBarBase>().SetLiveOp(*event());
  goals().AddProgress(1);
}

// 10, 20 and 30 points for the first three.
TEST_F(EventViewsTest, TheSumOfAllPointsGoesOnFromGoalToGoal) {
  const auto& list = *event()->TryGetFeatureProcessor<CollectionGoalListLiveOpFeature>();
  EXPECT_EQ(list.TotalScore(), 0);
  goals().AddProgress(34);
  while (goals().GetCompleteUnacknowledgedGoal()) goals().AcknowledgeCompleteGoal();
  EXPECT_EQ(list.TotalScore(), 34);
}

}  // namespace
}  // namespace mirrowen
