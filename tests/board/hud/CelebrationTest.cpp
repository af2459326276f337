/*
 * Checks that celebrations run side by side, each with its own text and its own end, and that the
 * end of a contest is celebrated once. The contest is made of a fake event whose phase the test
 * changes by hand before raising the phase signal, and its shortcut must be gone afterwards.
 */
#include <gtest/gtest.h>

#include "board/hud/CelebrationController.h"
#include "board/hud/CoreDeeplinkController.h"
#include "content/data/shared/ContentDatabase.h"
#include "engine/canvas/Label.h"
#include "support/FakeLiveOps.h"
#include "support/OpenBoard.h"

using namespace mirrowen;

using CelebrationTest = OpenBoard;

TEST_F(CelebrationTest, EachHasItsOwnWordsAndEnd) {
  auto& celebrations = *screen->object().findBelow<CelebrationController>();
  // Joins the first title of each celebration still in the tree, so a finished one drops out of
  // the text.
  const auto words = [&] {
    std::string all;
    for (CelebrationElement* element : celebrations.object().findAllBelow<CelebrationElement>()) {
      all += element->m_titleFields[0]->m_text + " ";
    }
    return all;
  };
  celebrations.ShowCelebration(CelebrationType::Default, "Hurray");
  // Counted from the first celebration, both are there at frame 42, only the second at 102 and
  // neither at 162.
  frame(40);
  celebrations.ShowCelebration(CelebrationType::Booster, "Twins");
  frame(2);
  EXPECT_EQ(words(), "Hurray Twins ");
  frame(60);
  EXPECT_EQ(words(), "Twins ");
  frame(60);
  EXPECT_EQ(words(), "");
}

// Gives the player a fixed rank, so that they count as taking part in the contest.
struct Ranking final : Object, ILeaderboardLiveOpFeature {
  std::optional<int32_t> playerRank() const override { return 1; }
};

TEST_F(CelebrationTest, TellsWhoPlaysOnThatAContestIsOver) {
  const auto liveOps = make<FakeLiveOps>();
  FakeEvent& event = *liveOps->event;
  event.itsFeatures = {make<Ranking>()};
  event.end = clock->utc + TimeSpan::fromDays(1);
  // Mapped before the board is opened again, so that the new screen is built with the fake in
  // place.
  Injection::Map<ILiveOpsManager>(liveOps);
  reopen();
  CoreDeeplinkController& shortcuts = *goals().deeplinkController();
  shortcuts.AddDeeplink(event,
                        *CMS::content()->m_deeplinks->GetById("event"),
                        [this](AbstractCoreDeeplinkItem& item) { item.Place(screen.get()); });
  const auto celebrations = [this] { return screen->object().findAllBelow<CelebrationElement>().size(); };
  // The signal alone is not enough: the phase isn't the collecting of rewards yet.
  liveOps->onEventPhaseChange.raise(event);
  EXPECT_EQ(celebrations(), 0u);
  event.phase->id = LiveOpPhaseId::CollectRewards;
  liveOps->onEventPhaseChange.raise(event);
  // Raised a second time for the same phase, which must not bring a second celebration.
  liveOps->onEventPhaseChange.raise(event);
  EXPECT_EQ(celebrations(), 1u);
  EXPECT_FALSE(shortcuts.GetByTarget(event));
}
