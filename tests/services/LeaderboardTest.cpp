/*
 * Lets one or two installs play against the same backend and checks what players see of each
 * other: scores, community goals, segments and gift links. Scores are set locally and travel while
 * frames run; read() then fetches the board from the backend. Several tests move the clock or
 * disturb the connection between those steps, to show that points are neither lost nor given to
 * the wrong player. The last test needs no backend and works on PlayerTraits alone.
 */
#include "services/BackendTest.h"
#include "services/ICommunityGoalService.h"
#include "services/IGiftLinkService.h"
#include "services/ILeaderboardService.h"
#include "services/ISegmentationService.h"
#include "services/ISocialProfileService.h"
#include "services/Leaderboard.h"
#include "services/PlayerTraits.h"

namespace mirrowen {
namespace {

class LeaderboardTest : public BackendTest {
 protected:
  LeaderboardTest() {
    // The tests depend on these values: the board "race" with its target of 100, the goal
    // "lanterns" in iteration 1, and a segment that starts at a "usd" of 1.
    configuration = Json::parse(R"({
      "titleData": {"communityGoals": {"records": [{"eventId": "lanterns", "iteration": 1}]}},
      "leaderboards": {"race": {"TargetScore": 100, "League": "Harbour"}},
      "segments": [{"id": "s", "name": "Spenders", "statistic": "usd", "from": 1}]})");
  }
  // Goes through the remote service, so it shows what has arrived at the backend and not what the
  // install has merely set.
  static Ref<ILeaderboard> read(Install& install) {
    return install.services.finish(install.get<IRemoteLeaderboardService>().LoadLeaderboard("race"))
        ->GetResponseData();
  }
};

TEST_F(LeaderboardTest, TwoInstallsSeeEachOthersScore) {
  Install first = start("first"), second = start("second");
  first.login();
  second.login();
  first.services.finish(first.get<ISocialProfileService>().UpdateSocialProfile("Mara", "otter"));
  first.get<ILeaderboardService>().SetScore("race", 70);
  second.get<ILeaderboardService>().SetScore("race", 90);
  first.services.runFrames();
  second.services.runFrames();
  const auto board = read(second);
  ASSERT_EQ(board->GetEntries().size(), 2u);
  // The board is sorted from the highest score down: 90 of the asking player comes first, then
  // Mara's 70.
  EXPECT_EQ(board->GetEntries()[0], board->GetPlayerEntry());
  EXPECT_EQ(board->GetEntries()[1].playerName, "Mara");
  EXPECT_EQ(board->GetEntries()[1].score, 70);
  EXPECT_EQ(board->league(), "Harbour");
  // Neither 90 nor 70 reaches the target of 100, and the 160 of both together does not count.
  EXPECT_FALSE(board->IsTargetScoreReached());
}

TEST_F(LeaderboardTest, ScoresAddUpUntilTheyArrive) {
  {
    Install install = start();
    install.login();
    // It stays offline to the end of this run, so all points have to be kept on the device and
    // outlive the install.
    install.backend.client().connection.state = BackendConnection::State::Offline;
    // SetScore adds to what is there instead of replacing it: 2 + 3 + 7 + 3 + 1 make the 16
    // expected after the restart.
    install.get<ILeaderboardService>().SetScore("race", 2);
    install.get<ILeaderboardService>().SetScore("race", 3);
    install.services.runFrames();
    install.get<ILeaderboardService>().SetScore("race", 7);
    install.services.runFrames();
    install.services.clock->advance(TimeSpan::fromSeconds(31));
    install.get<ILeaderboardService>().SetScore("race", 3);
    // And the game ends while these are on their way.
    install.get<ILeaderboardService>().SetScore("race", 1);
  }
  Install install = start();
  install.login();
  // No new score is set in this run. Enlisting the board is enough for the points of the last run
  // to be sent.
  install.get<ILeaderboardService>().EnlistLeaderboard("race");
  install.services.runFrames();
  EXPECT_EQ(read(install)->GetPlayerEntry().score, 16);
}

TEST_F(LeaderboardTest, NobodyGetsThePointsOfAnother) {
  Install install = start();
  install.login();
  auto& connection = install.backend.client().connection;
  auto& leaderboards = install.get<ILeaderboardService>();
  // Some are on their way, and the line is stuck.
  connection.delay = TimeSpan::fromSeconds(11);
  leaderboards.SetScore("race", 5);
  leaderboards.SetScore("race", 7);
  // Taken back before the next sign-in, which must not be held up like the two scores.
  connection.delay = {};
  install.changeAccount();
  install.login();
  // Now the stuck calls can come to their end, while somebody else is signed in.
  install.services.clock->advance(TimeSpan::fromSeconds(11));
  install.services.runFrames();
  install.services.clock->advance(TimeSpan::fromSeconds(31));
  leaderboards.SetScore("race", 1);
  install.services.runFrames();
  // Only the point of the new player counts. Had the 5 and the 7 followed along, this would be 13.
  EXPECT_EQ(read(install)->GetPlayerEntry().score, 1);
}

TEST_F(LeaderboardTest, AllPlayersReachAGoalTogether) {
  Install first = start("first"), second = start("second");
  first.login();
  first.services.finish(first.get<ICommunityGoalService>().SendScore("lanterns", 1, 30));
  second.login();
  second.services.runFrames();
  auto& goals = second.get<ICommunityGoalService>();
  const auto progress =
      second.services.finish(goals.GetCommunityGoalProgress("lanterns", 1))->GetResponseData();
  EXPECT_EQ(progress->achievedTotalScore, 30);
  // More points can still come in, as the next step shows.
  EXPECT_FALSE(goals.IsScoreFinal("lanterns", 1));

  first.services.clock->advance(TimeSpan::fromMinutes(1));
  first.services.finish(first.get<ICommunityGoalService>().SendScore("lanterns", 1, 12));
  second.services.clock->advance(TimeSpan::fromMinutes(6));
  second.services.finish(goals.GetCommunityGoalProgress("lanterns", 1));
  // progress is still the object from the first request. The second request brings it up to date:
  // 30 + 12 = 42.
  EXPECT_EQ(progress->achievedTotalScore, 42);
}

// It was a day ahead at the sign-in.
TEST_F(LeaderboardTest, AClockThatIsPutRightHoldsNoGoalUp) {
  Install first = start("first"), second = start("second");
  first.login();
  second.login();
  first.services.finish(first.get<ICommunityGoalService>().SendScore("lanterns", 1, 30));
  SettableClock& clock = *second.services.clock;
  clock.advance(TimeSpan::fromMinutes(6));
  // Six minutes have passed, yet utc now lies almost a day before the sign-in. A wait that was
  // measured by utc would go on for another day, and the 30 points, sent after second had signed
  // in, would not be seen.
  clock.utc = clock.utc - TimeSpan::fromDays(1);
  EXPECT_EQ(
      second.services.finish(second.get<ICommunityGoalService>().GetCommunityGoalProgress("lanterns", 1))
          ->GetResponseData()
          ->achievedTotalScore,
      30);
}

TEST_F(LeaderboardTest, TraitsDecideTheSegments) {
  Install install = start();
  install.login();
  auto& segmentation = install.get<ISegmentationService>();
  PlayerTraits traits;
  // With "usd" and "ratio" this makes 62 traits that go out in a single update.
  for (int i = 0; i < 60; ++i) traits.SetInt("trait" + std::to_string(i), i, false);
  traits.SetInt("usd", 499, false);
  traits.SetFloat("ratio", 0.12345f);
  // Before the first refresh there is no list at all, which is not the same as an empty one.
  // Updating the traits does not fetch it either; RefreshSegments() does.
  EXPECT_FALSE(segmentation.GetSegments());
  EXPECT_TRUE(install.services.finish(segmentation.UpdateTraits(traits))->isSuccess());
  install.services.finish(segmentation.RefreshSegments());
  ASSERT_EQ(segmentation.GetSegments()->size(), 1u);
  EXPECT_EQ(segmentation.GetSegments()->front().name, "Spenders");
  // An update without traits is a success at once and needs no finish().
  EXPECT_TRUE(segmentation.UpdateTraits({})->isSuccess());
  install.changeAccount();
  install.login();
  EXPECT_FALSE(segmentation.GetSegments()) << "those are somebody else's";
}

TEST_F(LeaderboardTest, AGiftLinkPaysOnceAndNotForAll) {
  Install first = start("first"), second = start("second");
  first.login();
  second.login();
  const auto check = [](Install& install, const char* expiry) {
    return install.services.finish(install.get<IGiftLinkService>().CheckGiftLinkReward("spring", 1, expiry))
        ->GetResponseData();
  };
  // Dates are read in both spellings, with a time or without. A date in the past pays nothing and
  // uses nothing up, as the next call still gives the award.
  EXPECT_EQ(check(first, "12/31/2025 00:00:00"), IGiftLinkService::Expired);
  EXPECT_EQ(check(first, "2030-01-01"), IGiftLinkService::Award);
  EXPECT_EQ(check(first, "2030-01-01"), IGiftLinkService::AlreadyAwarded);
  // The same day gave Expired before the award was paid. A player who has the gift is told so
  // first, whatever the date says.
  EXPECT_EQ(check(first, "2025-12-31"), IGiftLinkService::AlreadyAwarded) << "the answer may have got lost";
  EXPECT_EQ(check(second, "2030-01-01"), IGiftLinkService::LimitExceeded);
}

TEST(PlayerTraitsTest, CalculateFromTheirHistory) {
  using Method = PlayerTraitHistoryCalculationMethod;
  PlayerTraits traits;
  traits.AddHistoryTracking("spent", "count", Method::Count);
  traits.AddHistoryTracking("spent", "total", Method::Total);
  traits.AddHistoryTracking("spent", "most", Method::Max);
  traits.AddHistoryTracking("spent", "usual", Method::MostCommon);
  // The running total of "spent" becomes 22 in four steps. 4 and 7 both occur twice, and the tie
  // goes to 4.
  for (int amount : {4, 7, 7, 4}) traits.AddInt("spent", amount);
  EXPECT_EQ(traits.GetInt("count"), 4);
  EXPECT_EQ(traits.GetInt("total"), 22);
  EXPECT_EQ(traits.GetInt("most"), 7);
  EXPECT_EQ(traits.GetInt("usual"), 4);

  // A ratio is worked out only in UpdateRatios(): 22 / 4 = 5.5. If one side is missing, no trait
  // is made, not even one of zero.
  traits.AddRatio("each", "spent", "count");
  traits.AddRatio("never", "spent", "missing");
  traits.UpdateRatios();
  EXPECT_EQ(traits.GetFloat("each"), 5.5f);
  EXPECT_FALSE(traits.floatTraits.contains("never"));

  traits.SetInt("full", INT32_MAX, false);
  // At the largest value the trait stays where it is instead of wrapping round to a negative
  // number.
  traits.IncrementInt("full");
  EXPECT_EQ(traits.GetInt("full"), INT32_MAX);

  auto& entries = traits.history.intHistory["spent"];
  // Of the four entries one becomes ten days old, which is past the limit of seven, so three
  // remain.
  entries[0].date = entries[0].date - TimeSpan::fromDays(10);
  traits.ClearOldHistory(7);
  EXPECT_EQ(entries.size(), 3u);
}

}  // namespace
}  // namespace mirrowen
