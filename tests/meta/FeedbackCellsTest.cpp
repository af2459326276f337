#include "engine/canvas/Label.h"
#include "engine/canvas/ProgressBar.h"
#include "meta/hud/EventShopFeedbackCell.h"
#include "meta/hud/ProgressBarReward.h"
#include "meta/popups/EGPEffectPopup.h"
#include "ui/ScreenFixture.h"

namespace mirrowen {
namespace {

struct Jar final : Object, IFeedbackCellNotifier {};

class FeedbackCellsTest : public ScreenTest {
 protected:
  size_t notes() const { return controller->object().children().size(); }

  EventShopFeedbackCellController* controller = nullptr;
};

TEST_F(FeedbackCellsTest, ANoteStaysForAsLongAsThereIsNews) {
  controller = &build<EventShopFeedbackCellController>(
      R"({ "EventShopFeedbackCellController": { "defaultCellTemplate": { "EventShopFeedbackCell": {} } } })");
  controller->Place(nullptr);
  controller->Show();
  Ref<Jar> jar = make<Jar>();
  controller->Notify(*jar);
  controller->Notify(*jar);
  ASSERT_EQ(notes(), 1u);
  static_cast<EventShopFeedbackCell*>(controller->CellOf(*jar))->hasAll = true;
  frames(60);  // 1.2 seconds
  controller->Notify(*jar);
  frames(60);
  EXPECT_EQ(notes(), 1u);
  frames(30);
  EXPECT_EQ(notes(), 0u);

  // Hearts fly for as long as they like.
  SceneObject& target = controller->GetTarget();
  frames(200);
  EXPECT_EQ(&controller->GetTarget(), &target);
  controller->OnRewardFlyQueueItemComplete();
  frames(60);
  EXPECT_EQ(notes(), 1u);
  frames(60);
  EXPECT_EQ(notes(), 0u);
}

TEST_F(FeedbackCellsTest, ABarCounts) {
  auto& bar = build<CountedProgressBar>(
      R"({ "Label": {}, "ProgressBar": {}, "CountedProgressBar": { "progressBarFill": "", "progressBarText": "" } })");
  const auto text = [&](float target, float progress) {
    bar.SetProgress(target, progress);
    return bar.m_progressBarText->m_text;
  };
  EXPECT_EQ(text(10, 3), "3/10");
  EXPECT_EQ(text(4, 2.9f), "2/4");
  EXPECT_EQ(text(0, 0), "0/0");
  EXPECT_EQ(bar.m_progressBarFill->m_value, 1);
}

TEST_F(FeedbackCellsTest, ExtraMovesAreAnnouncedForAMoment) {
  auto& popup = build<EGPEffectPopup>(R"({
    "EGPEffectPopup": { "effectTimeline": "moves", "movesCountText": "count", "movesCountText2": null },
    "children": [ { "name": "count", "Label": {} }, { "name": "moves", "PlayableDirector": { "duration": 1 } } ]
  })");
  popup.Place(nullptr);
  popup.SetMoveCount(5);
  popup.Show();
  frames(20);
  EXPECT_EQ(popup.m_movesCountText->m_text, "+5");
  EXPECT_TRUE(popup.isShown());
  frames(60);
  EXPECT_FALSE(popup.isShown());
}

}  // namespace
}  // namespace mirrowen
