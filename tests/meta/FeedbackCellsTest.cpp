/*
 * Builds feedback notes, a counting bar and a timed popup from small JSON scenes and checks what
 * is on the screen as frames go by. The tests for notes call Notify on the controller for some
 * object, find that object's cell with CellOf, and set hasAll on it by hand to let it go. Time is
 * stepped with frames(), 50 to a second, so the frame counts are bounds on how long something
 * stays.
 */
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
  // A second call for the same jar adds no second note.
  controller->Notify(*jar);
  ASSERT_EQ(notes(), 1u);
  static_cast<EventShopFeedbackCell*>(controller->CellOf(*jar))->hasAll = true;
  frames(60);  // 1.2 seconds
  // News starts the wait anew: the note is still there 60 frames later, 120 after hasAll was set,
  // and gone after 90.
  controller->Notify(*jar);
  frames(60);
  EXPECT_EQ(notes(), 1u);
  frames(30);
  EXPECT_EQ(notes(), 0u);

  // Hearts fly for as long as they like.
  SceneObject& target = controller->GetTarget();
  // Far longer than a finished note stays. Only after the completion call below does the wait
  // begin that ends between 60 and 120 frames later.
  frames(200);
  EXPECT_EQ(&controller->GetTarget(), &target);
  controller->OnRewardFlyQueueItemComplete();
  frames(60);
  EXPECT_EQ(notes(), 1u);
  frames(60);
  EXPECT_EQ(notes(), 0u);
}

struct Errand final : Object, IFeedbackCellNotifier {
  Errand(const char* picture, int32_t progress) : look{picture, progress, 9} {}
  FeedbackLook GetLook() const override { return look; }
  const FeedbackLook look;
};

TEST_F(FeedbackCellsTest, NotesThatCanWaitComeTwoAtATimeAndNeverLookTheSame) {
  controller = &build<EventShopFeedbackCellController>(
      R"({ "EventShopFeedbackCellController": { "defaultCellTemplate": { "EventShopFeedbackCell": {} } } })");
  controller->Place(nullptr);
  controller->Show();
  const char *fish = "fish", *bread = "bread", *milk = "milk";
  const std::vector<Ref<Errand>> errands{make<Errand>(fish, 1),
                                         make<Errand>(fish, 1),
                                         make<Errand>(fish, 2),
                                         make<Errand>(bread, 1),
                                         make<Errand>(milk, 1)};
  // One sign for each errand in list order, so "+--+-" means that 0 and 3 have a cell.
  const auto shown = [&] {
    std::string all;
    for (const Ref<Errand>& errand : errands) all += controller->CellOf(*errand) ? '+' : '-';
    return all;
  };
  const auto letGo = [&](size_t errand) {
    static_cast<EventShopFeedbackCell*>(controller->CellOf(*errands[errand]))->hasAll = true;
    frames(90);
  };
  for (const Ref<Errand>& errand : errands) controller->Notify(*errand);
  frames(1);
  // Errand 1 looks just like 0, and 2 shares its picture, so bread comes second. When 3 goes, milk
  // overtakes both fish; when 0 goes, 2 follows and 1 stays out.
  EXPECT_EQ(shown(), "+--+-");
  letGo(3);
  EXPECT_EQ(shown(), "+---+");
  letGo(0);
  EXPECT_EQ(shown(), "--+-+");
  // One that can't wait takes the place of the oldest.
  for (const size_t errand : {2, 4})
    static_cast<EventShopFeedbackCell*>(controller->CellOf(*errands[errand]))->hasAll = true;
  const auto jar = make<Jar>();
  controller->Notify(*jar);
  // Fewer than the 60 frames that the first test sees a note outlast, so 2 has made room for the
  // jar, while 4, which came later, stays.
  frames(40);
  EXPECT_EQ(shown(), "----+");
  EXPECT_TRUE(controller->CellOf(*jar));
}

TEST_F(FeedbackCellsTest, ABarCounts) {
  auto& bar = build<CountedProgressBar>(
      R"({ "Label": {}, "ProgressBar": {}, "CountedProgressBar": { "progressBarFill": "", "progressBarText": "" } })");
  const auto text = [&](float target, float progress) {
    bar.SetProgress(target, progress);
    return bar.m_progressBarText->m_text;
  };
  EXPECT_EQ(text(10, 3), "3/10");
  // Progress is cut off, not rounded, and below it is capped at the target: 168 of 150 reads
  // 150/150.
  EXPECT_EQ(text(4, 2.9f), "2/4");
  EXPECT_EQ(text(150, 168), "150/150");
  EXPECT_EQ(text(0, 0), "0/0");
  // A target of zero counts as full, with no division by it.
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
  // 0.4 seconds into a timeline of one second; the 60 frames below bring it to 1.6, past its end.
  frames(20);
  EXPECT_EQ(popup.m_movesCountText->m_text, "+5");
  EXPECT_TRUE(popup.isShown());
  frames(60);
  EXPECT_FALSE(popup.isShown());
}

}  // namespace
}  // namespace mirrowen
