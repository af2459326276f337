/*
 * Plays a ranked weekend contest, and a race on the same machinery, against a test clock, server
 * time and connection. A test moves the clock into the event, enlists the player, scores through
 * the reward system and then passes the end, checking the phase, the gems and whether the event is
 * still there. Payment and ceremony are separate steps, so several tests check that the prize
 * comes exactly once, even if a restart, the market or a lost connection lies between the two.
 */
#include "board/managers/ItemQueueManager.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/rewards/RewardDefinition.h"
#include "engine/Preferences.h"
#include "liveops/features/LeaderboardFeatures.h"
#include "meta/notifications/LocalNotificationManager.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "support/EventGame.h"
#include "support/Phone.h"

namespace mirrowen {
namespace {

// The Long Queue, from Friday to Sunday.
class LeaderboardEventTest : public EventGame {
 protected:
  // Delivers the event before the fixture's SetUp runs. It may already use begin and end, though
  // they are declared further down, because member initializers run before the constructor's body.
  // The parameter lets a derived fixture play another event in the same three days.
  explicit LeaderboardEventTest(const char* event = "longQueue") { deliver("queue", event, begin, end); }

  // Looks the feature up anew at each call, so it can be used again after restartGame(). It
  // dereferences event() and may be called only while there is one.
  LocalLeaderboardLiveOpFeature& ranking() {
    return *event()->TryGetFeatureProcessor<LocalLeaderboardLiveOpFeature>();
  }
  // Without Enlist() the event stays in Starting, whatever the clock says.
  void join() {
    ranking().Enlist();
    play();
  }
  // Each customer brings 5 points, so serve(10) adds 50. The points go in as a reward, the way the
  // game grants them, and not straight into the leaderboard.
  void serve(int customers) {
    const auto points = make<RewardItemCustomerClashPoint>();
    points->m_rewardAmount = customers * 5;
    rewards->ApplyReward(ApplyRewardData({points}));
    play(3);
  }
  std::vector<Ref<AbstractLiveOpResultDto>> results() {
    return liveOps->GetResults(*CMS::liveOps()->m_eventIds->GetById("CustomerClash"));
  }

  // Midnight to midnight: the 9th is a Friday, and the end on the 12th is the first moment after
  // Sunday.
  const DateTime begin{2026, 1, 9}, end{2026, 1, 12};
};

// Restarts twice: during the contest, where board and score must survive, and after the payment,
// which must not be repeated.
TEST_F(LeaderboardEventTest, ThePlayerJoinsClimbsAndIsPaidOnce) {
  goTo(begin + TimeSpan::fromHours(8));
  ASSERT_EQ(phase(), LiveOpPhaseId::Starting) << "it doesn't begin without the player";
  EXPECT_TRUE(ranking().Load()->isError());
  EXPECT_TRUE(liveOps->GetRewardModifiers().empty()) << "nor does anybody bring points";
  const auto first = ranking().Enlist(), second = ranking().Enlist();
  EXPECT_EQ(first, second) << "two taps are one player";
  play();
  ASSERT_EQ(phase(), LiveOpPhaseId::Running);
  ASSERT_TRUE(ranking().playerRank());
  // Kept as a copy, since the board itself must be gone by the time it is looked up by this id at
  // the end.
  const std::string id = ranking().leaderboard()->leaderboardId();

  serve(10);
  EXPECT_EQ(ranking().leaderboard()->GetPlayerEntry().score, 50);
  restartGame();
  play();
  EXPECT_EQ(ranking().leaderboard()->leaderboardId(), id);
  EXPECT_EQ(ranking().leaderboard()->GetPlayerEntry().score, 50);

  // 5000 points on top of the 50, enough for first place and its 25 gems.
  serve(1000);
  EXPECT_EQ(ranking().playerRank(), 1);
  const float gems = balance(CurrencyId::Gems);
  goTo(end + TimeSpan::fromHours(1));
  EXPECT_EQ(balance(CurrencyId::Gems), gems + 25);
  restartGame();
  play();
  EXPECT_FALSE(event());
  EXPECT_EQ(balance(CurrencyId::Gems), gems + 25);
  EXPECT_EQ(balance(CurrencyId::LiveOpCustomerClashPoints), 0) << "the next one begins at nothing";
  EXPECT_FALSE(leaderboards->Find(id));
  ASSERT_EQ(results().size(), 1u);
  const auto& result = dynamic_cast<const LiveOpResultLeaderboardDto&>(*results()[0]);
  EXPECT_EQ(result.m_rankReached, 1);
  EXPECT_EQ(result.m_leaderboardLeague, "Bronze") << "the next one is in a higher league";
  EXPECT_EQ(result.m_topPlayers.size(), 5u);
}

TEST_F(LeaderboardEventTest, WhoIsPaidWhileTheTownIsLeftIsPaidOnce) {
  goTo(begin + TimeSpan::fromHours(8));
  join();
  serve(1000);
  const float gems = balance(CurrencyId::Gems);
  goToMarket();
  goTo(end + TimeSpan::fromHours(1));
  (void)ranking().Complete();
  // The prize is paid within this second, away from town. What remains for after the restart is
  // the ceremony, which must not pay again.
  pass(TimeSpan::fromSeconds(1));
  EXPECT_EQ(balance(CurrencyId::Gems), gems + 25);
  endMeta();
  restartGame();
  EXPECT_TRUE(event()->GetCurrentPhase()->hasMoreToShow()) << "the ceremony is still to come";
  quiet->flags = MetaIdleFlags::Idle;
  play(40);
  EXPECT_FALSE(event());
  EXPECT_EQ(balance(CurrencyId::Gems), gems + 25);
}

// The duel counts the same points, and these are only set back once the player was in town.
TEST_F(LeaderboardEventTest, TheNextOneWaitsForItsEnd) {
  goTo(begin + TimeSpan::fromHours(8));
  join();
  // 600 points, more than the 500 that win the duel. If they weren't set back between the two
  // events, the duel would begin with them.
  serve(120);
  deliver("duel", "stallOpposite", end + TimeSpan::fromDays(4), end + TimeSpan::fromDays(6));
  restartGame();
  goToMarket();
  goTo(end + TimeSpan::fromDays(5));
  // The time is inside the duel, which began a day ago, yet just one event runs: the old one keeps
  // its place until it has been shown in town.
  ASSERT_EQ(liveOps->runningEvents().size(), 1u);
  quiet->flags = MetaIdleFlags::Idle;
  Injection::Need<MetaPriorityManager>().Update();
  play(40);
  ASSERT_TRUE(event());
  EXPECT_EQ(event()->LiveOpId()->m_Id, "Duel");
  EXPECT_EQ(balance(CurrencyId::LiveOpCustomerClashPoints), 0);
}

TEST_F(LeaderboardEventTest, AtTheMarketTheEndComesToWhoAsksForIt) {
  goTo(begin + TimeSpan::fromHours(8));
  join();
  serve(1000);
  const float gems = balance(CurrencyId::Gems);
  goToMarket();
  goTo(end + TimeSpan::fromHours(1));
  ASSERT_TRUE(event());
  // The end has passed by an hour, but at the market that alone pays nothing. Opening the popup of
  // the phase is what brings the result.
  EXPECT_EQ(balance(CurrencyId::Gems), gems);
  event()->GetCurrentPhase()->ShowPhasePopup();
  play();
  EXPECT_EQ(balance(CurrencyId::Gems), gems + 25) << "with one tap";
}

// Others were to end with it, and the player has gone to the market since.
TEST_F(LeaderboardEventTest, AResultThatNobodyWaitsForIsToldInTown) {
  goTo(begin + TimeSpan::fromHours(8));
  join();
  serve(1000);
  const float gems = balance(CurrencyId::Gems);
  goToMarket();
  goTo(end + TimeSpan::fromHours(1));
  (void)ranking().Complete();
  play();
  EXPECT_EQ(balance(CurrencyId::Gems), gems + 25);
  // Paid, but the event stays until the player is idle in town and has been told.
  EXPECT_TRUE(event());
  quiet->flags = MetaIdleFlags::Idle;
  Injection::Need<MetaPriorityManager>().Update();
  play(40);
  EXPECT_FALSE(event());
}

TEST_F(LeaderboardEventTest, ThePrizeOfSuchAResultFliesWithItsCeremony) {
  goTo(begin + TimeSpan::fromHours(8));
  join();
  serve(1000);
  goToMarket();
  goTo(end + TimeSpan::fromHours(1));
  // Has to come before the result, so that the prize would have a flight to start.
  letPrizesFly();
  (void)ranking().Complete();
  play();
  EXPECT_FALSE(flights->HasSequences()) << "nothing of it at the market";
  EXPECT_FALSE(Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Gems)->IsLocked());
  // The flight is held by the feature until the ceremony takes it, and the gem counter isn't
  // locked in the meantime.
  EXPECT_TRUE(event()->TryGetFeatureProcessor<RankedRewardsLiveOpFeature>()->TakeFlight());
}

TEST_F(LeaderboardEventTest, ThePrizeComesWithAllElseOfTheMorning) {
  goTo(begin + TimeSpan::fromHours(8));
  join();
  serve(1000);
  const float gems = balance(CurrencyId::Gems);
  // pass() takes a span and not a time, hence the subtraction of the present.
  pass(end + TimeSpan::fromHours(8) - clock->utc);
  ASSERT_TRUE(Injection::Need<MetaPriorityManager>().TryTellAlone());
  play();
  EXPECT_EQ(balance(CurrencyId::Gems), gems + 25);
}

// Whatever the content says of its popup.
TEST_F(LeaderboardEventTest, TheEndIsPaidThoughNothingIsShownOfIt) {
  for (const auto& phase : CMS::liveOps()->m_eventDefinitions->GetById("contest")->m_phases)
    phase->m_showPhasePopupOnStart = false;
  goTo(begin + TimeSpan::fromHours(8));
  join();
  serve(1000);
  const float gems = balance(CurrencyId::Gems);
  goTo(end + TimeSpan::fromHours(1));
  EXPECT_EQ(balance(CurrencyId::Gems), gems + 25);
  EXPECT_FALSE(event());
}

TEST_F(LeaderboardEventTest, WhoNeverJoinedMayStillWhenTheEndIsMoved) {
  goTo(begin + TimeSpan::fromHours(8));
  ASSERT_EQ(phase(), LiveOpPhaseId::Starting);
  goTo(end + TimeSpan::fromHours(1));
  ASSERT_FALSE(event());
  // The same delivery with a later end. The clock stands an hour after the old end and so within
  // the new one.
  deliver("queue", "longQueue", begin, end + TimeSpan::fromDays(2));
  restartGame();
  play();
  EXPECT_EQ(phase(), LiveOpPhaseId::Starting);
}

TEST_F(LeaderboardEventTest, NobodyIsInvitedOnceItIsOver) {
  goTo(begin + TimeSpan::fromHours(8));
  ASSERT_EQ(phase(), LiveOpPhaseId::Starting);
  EXPECT_TRUE(event()->GetCurrentPhase()->CanShowEntrypoint());
  pass(end + TimeSpan::fromHours(1) - clock->utc);
  ASSERT_TRUE(event()) << "it goes once it is quiet";
  EXPECT_FALSE(event()->GetCurrentPhase()->CanShowEntrypoint());
}

// All of it passed while others had the player's attention, and the server can't be asked: it waits.
TEST_F(LeaderboardEventTest, WhoTookNoPartHasNoCeremony) {
  goTo(begin + TimeSpan::fromHours(8));
  services->sinceRefresh = TimeSpan::fromMinutes(10);
  const auto isLast = [](const auto& phase) { return phase->phaseId() == LiveOpPhaseId::Complete; };
  // Jumps straight to the last phase, without joining. The first star gives the list's element,
  // the second the phase it refers to.
  event()->SetPhase(**std::ranges::find_if(event()->phases(), isLast));
  const ConsoleRecorder console;
  event()->Open();
  EXPECT_TRUE(console.errors.empty()) << "it wants to show something, and there is no screen";
}

TEST_F(LeaderboardEventTest, WithoutAConnectionTheEndWaits) {
  goTo(begin + TimeSpan::fromHours(8));
  join();
  serve(1000);
  goTo(end - TimeSpan::fromMinutes(1));
  const float gems = balance(CurrencyId::Gems);
  services->sinceRefresh = TimeSpan::fromMinutes(10);
  goTo(end + TimeSpan::fromHours(5));
  restartGame();
  play();
  EXPECT_TRUE(event());
  EXPECT_EQ(balance(CurrencyId::Gems), gems);
  services->sinceRefresh = {};
  play();
  EXPECT_FALSE(event());
  EXPECT_EQ(balance(CurrencyId::Gems), gems + 25);
}

// The connection breaks off just before the ceremony: it comes later, and pays once.
TEST_F(LeaderboardEventTest, TheCeremonyWaitsForTheResult) {
  goTo(begin + TimeSpan::fromHours(8));
  join();
  serve(1000);
  const float gems = balance(CurrencyId::Gems);
  // Two minutes without a refresh still let the phase reach Complete, but the prize isn't paid
  // until the connection is back.
  services->sinceRefresh = TimeSpan::fromMinutes(2);
  goTo(end + TimeSpan::fromHours(1));
  ASSERT_EQ(phase(), LiveOpPhaseId::Complete);
  restartGame();
  EXPECT_EQ(ranking().playerRank(), 1);
  play();
  EXPECT_EQ(balance(CurrencyId::Gems), gems);
  services->sinceRefresh = {};
  services->onServerTimeReceived.raise(*services->serverTime);
  play();
  EXPECT_FALSE(event());
  EXPECT_EQ(balance(CurrencyId::Gems), gems + 25);
}

// The save of the boards was lost, or is older than that of the event.
TEST_F(LeaderboardEventTest, ALostRankingIsSetUpAnew) {
  goTo(begin + TimeSpan::fromHours(8));
  join();
  serve(20);
  goTo(begin + TimeSpan::fromHours(40));
  // Cleared in the save before the restart, so that the game loads without any board. The player's
  // 100 points must therefore come from elsewhere than the board.
  gameplay->localLeaderboards().edit().m_leaderboards.clear();
  restartGame();
  play();
  ASSERT_TRUE(ranking().leaderboard());
  EXPECT_EQ(ranking().leaderboard()->GetPlayerEntry().score, 100);
  EXPECT_GT(ranking().leaderboard()->GetEntries()[0].score, 200) << "the others have played for two days";
}

TEST_F(LeaderboardEventTest, EveryPlaceHasItsPrize) {
  goTo(begin + TimeSpan::fromHours(8));
  auto& prizes = *event()->TryGetFeatureProcessor<RankedRewardsLiveOpFeature>();
  // Zero stands for a place without a reward, such as rank 0, which is nobody's.
  const auto gems = [&prizes](int32_t rank) {
    const Ref<RewardDefinition> reward = prizes.GetReward(rank);
    return reward ? reward->m_rewardItems[0]->m_rewardAmount : 0;
  };
  // Tests both edges of the shared places: 4 to 7 bring 5 gems, 8 to 15 bring 2.
  const std::pair<int32_t, int32_t> places[] = {
      {0, 0}, {1, 25}, {2, 15}, {3, 10}, {4, 5}, {7, 5}, {8, 2}, {15, 2}};
  for (const auto& [rank, amount] : places) EXPECT_EQ(gems(rank), amount) << rank;
  EXPECT_TRUE(prizes.GetRewardContainerIcon(4));
  EXPECT_FALSE(prizes.GetRewardContainerIcon(5));
}

// The first to 500 wins.
struct RaceTest : LeaderboardEventTest {
  RaceTest() : LeaderboardEventTest("stallOpposite") {}
};

TEST_F(RaceTest, IsOverAsSoonAsSomebodyHasWon) {
  goTo(begin + TimeSpan::fromHours(8));
  join();
  // 450 points, just short of the 500. The 11 customers below bring 55 more, which makes 505 and
  // ends the race days before its time.
  serve(90);
  ASSERT_EQ(phase(), LiveOpPhaseId::Running);
  const float gems = balance(CurrencyId::Gems);
  serve(11);
  play(25);  // it has only just begun
  // The ceremony may or may not be through by now. The order matters, as the phase can be asked
  // only while there is an event.
  EXPECT_TRUE(!event() || phase() == LiveOpPhaseId::Complete);
  EXPECT_EQ(balance(CurrencyId::Gems), gems + 15);
}

TEST_F(RaceTest, NobodyIsCalledForTheEndOfOneThatIsOver) {
  Phone phone;
  services->notifications = &phone.notifications();
  Injection::Map<Preferences>(make<Preferences>(phone.folder.path / "preferences.json"));
  Injection::Map<LocalNotificationManager>();
  goTo(begin + TimeSpan::fromHours(8));
  join();
  EXPECT_FALSE(phone.booked().empty());
  serve(101);
  play(40);
  ASSERT_FALSE(event());
  EXPECT_TRUE(phone.booked().empty());
  // The phone lives on this test's stack, so the services must let go of it before it is
  // destroyed.
  services->notifications = nullptr;
}

// The phone's clock is days ahead, and there is no connection to say so.
TEST_F(RaceTest, GoesOnWhenAWrongClockHasEndedIt) {
  goTo(begin + TimeSpan::fromHours(8));
  join();
  // Once with the game left running and once restarted under the wrong clock. The points add up
  // over both rounds: 5 after the first, 10 after the second.
  for (const bool isKilled : {false, true}) {
    services->serverTime.reset();
    services->sinceRefresh = TimeSpan::fromHours(1);
    goTo(end + TimeSpan::fromDays(1));
    if (isKilled) restartGame();
    // The clock goes back to the ninth hour and the server confirms it, after which the race must
    // be Running again.
    clock->utc = begin + TimeSpan::fromHours(9);
    services->serverTime = clock->utc;
    services->sinceRefresh = {};
    serve(1);
    ASSERT_EQ(phase(), LiveOpPhaseId::Running);
    EXPECT_EQ(ranking().leaderboard()->GetPlayerEntry().score, isKilled ? 10 : 5);
  }
}

TEST_F(RaceTest, PaysNobodyWhoTookNoPart) {
  const auto& waiting = *boards->defaultBoardManager()->itemQueue();
  goTo(begin + TimeSpan::fromHours(8));
  ASSERT_EQ(phase(), LiveOpPhaseId::Starting);
  // Goes past the end from Starting, without join(), so nothing may have been put into the item
  // queue.
  goTo(end + TimeSpan::fromHours(1));
  EXPECT_TRUE(waiting.GetAllItems().empty());
}

}  // namespace
}  // namespace mirrowen
