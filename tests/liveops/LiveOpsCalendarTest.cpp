/*
 * Plays each delivered event from its first hour to days after its end, with random visits, and
 * then compares what was paid with what was reached. Two listeners fill a ledger while the visits
 * earn points, finish quests, take some prizes and suffer mishaps. After the end, checkPayments
 * walks the goals, milestones and ranks of the last run that was seen and looks up each one's
 * reward id in the ledger. The random numbers start from a fixed seed, so a failing event fails in
 * the same way when it is run again.
 */
#include <map>

#include "content/data/quests/GameplayTrackerDefinitions.h"
#include "content/data/rewards/RewardDefinition.h"
#include "economy/RewardEvents.h"
#include "engine/Random.h"
#include "liveops/features/CommunityGoalFeatures.h"
#include "liveops/features/GoalListFeatures.h"
#include "liveops/features/LeaderboardFeatures.h"
#include "liveops/features/LiveOpFeatures.h"
#include "liveops/features/QuestFeatures.h"
#include "liveops/features/SeasonPassLiveOpFeature.h"
#include "meta/quests/Quest.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "support/EventGame.h"

namespace mirrowen {
namespace {

// Somebody plays an event from the calendar through, some times a day, and is careless with the phone: it is
// switched off in the middle of things, has no connection, and a clock that jumps. He takes what he has
// earned when he feels like it.
class LiveOpsCalendarTest : public EventGame, public testing::WithParamInterface<std::string> {
 protected:
  // The two listeners work as a pair. The first notes the source of the reward just applied, and
  // the second reads that note to tell a season's quest from a season's prize, so the applied
  // event has to arrive before the claimed one. The ledger is the owner of both subscriptions and
  // not the game's objects, which are replaced at a restart.
  LiveOpsCalendarTest() {
    shellBus->Add<RewardAppliedEvent>(*paid, [this](const RewardAppliedEvent& event) {
      if (event.context.value.starts_with("lop_") || event.context == RewardContext::Gift()) ++paid->items;
      paid->source = event.source;
    });
    shellBus->Add<GameEvents::RewardsClaimed>(*paid, [this](const GameEvents::RewardsClaimed& event) {
      // Of what was missed, each quest of a season is paid by itself.
      const bool isQuest =
          paid->source == RewardSource::SeasonPass && event.rewardId.ends_with("_autoclaimed");
      if (!isQuest) ++paid->times[event.rewardId];
    });
  }

  bool chances(float share) { return chance.unit() < share; }

  // Gives the same number of points to each tracker of the event, by way of the currency it counts
  // where there is one. The list of features is copied first, because a payment may change what
  // the event holds while the loop runs.
  void earnPoints() {
    const int32_t points = chance.between(1, 60);
    earned += points;
    for (const Ref<AbstractLiveOpFeature>& feature : std::vector(event()->features().all())) {
      auto* tracker = dynamic_cast<TrackerLiveOpFeature*>(feature.get());
      if (!tracker) continue;
      const auto& counted = tracker->definition().m_trackers;
      const auto* currency =
          counted.empty() ? nullptr : dynamic_cast<const CurrencyTrackerDefinition*>(counted[0].get());
      const auto* balance =
          counted.empty() ? nullptr : dynamic_cast<const CurrentCurrencyTrackerDefinition*>(counted[0].get());
      // If giving the currency made the tracker report, the points have been counted already. Only
      // when the number of reports is unchanged are they raised by hand, otherwise they would
      // count twice.
      const int64_t reports = tracker->reports();
      if (currency) give(currency->m_currencies[0]->m_id, points);
      if (balance) give(balance->m_id, points);
      // What doesn't come from rewards.
      if (tracker->reports() == reports) tracker->onTrackerUpdate.raise(points);
    }
  }

  // He takes part where he has to say so, though not at once.
  void join() {
    auto* ranking = event()->TryGetFeatureProcessor<LocalLeaderboardLiveOpFeature>();
    if (ranking && chances(0.5f)) ranking->Enlist();
  }

  void doQuests() {
    for (const Ref<AbstractLiveOpFeature>& feature : std::vector(event()->features().all())) {
      auto* quests = dynamic_cast<QuestsLiveOpFeature*>(feature.get());
      if (!quests) continue;
      for (const Ref<Quest>& quest : std::vector(quests->quests()))
        quest->AddProgress(chance.between(0, quest->target()));
      if (chances(0.5f)) quests->ClaimCompleteQuests();
    }
  }

  void takePrizes() {
    if (auto* gift = event()->TryGetFeatureProcessor<GiftOpLiveOpFeature>()) gift->Claim();
    auto* season = event()->TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
    // Without a season the loop runs over an empty list, so the event's other features are dealt
    // with below.
    for (RewardTierGoal* tier : season ? season->AllGoals() : std::vector<RewardTierGoal*>()) {
      for (const SeasonPassSide side : {SeasonPassSide::Free, SeasonPassSide::Premium}) {
        if (chances(0.5f)) season->Collect(*tier, side, *world->root().children()[0]);
      }
    }
    // A season's prizes are taken above for each side by itself. Going on would take them a second
    // way, through the common goal interface.
    if (season) return;
    for (const Ref<AbstractLiveOpFeature>& feature : std::vector(event()->features().all())) {
      auto* goals = dynamic_cast<ILiveOpFeatureGoalProvider*>(feature.get());
      // Each further prize is taken with a chance of 0.6, and the loop also stops when there is
      // nothing to award. What remains is left for a later visit or for the payment at the end.
      while (goals && chances(0.6f) && goals->AwardCompleteGoal()) {
      }
    }
  }

  void sufferMishap() {
    // A number without a branch, such as 4, leaves the visit undisturbed. The two rounds played
    // below let a mishap take effect before the connection is set right again.
    const int32_t mishap = chance.between(0, 5);
    if (mishap == 0) restartGame();
    if (mishap == 1) services->sinceRefresh = TimeSpan::fromMinutes(30);  // offline
    // This moves the device's clock only. The server's time stays as it was, and the event should
    // follow that one.
    if (mishap == 2) clock->advance(TimeSpan::fromDays(chance.between(-9, 9)));
    if (mishap == 3) {
      GameFeature& feature = *FeatureModel::GetFeature(GameFeature::LiveOps_Feature);
      feature.SetRemoteActivationOverride(false);
      play(2);
      feature.SetRemoteActivationOverride(true);
    }
    play(2);
    services->sinceRefresh = {};
  }

  struct Ledger : Object {
    int32_t items = 0;
    RewardSource source = RewardSource::AllRewards;  // of the last one
    std::map<std::string, int32_t> times;            // that each part of the event has paid
  };

  // What he has reached is his, and each part of the event has paid at most once.
  void checkPayments(const LiveOpEvent& event) {
    const std::string date = event.schedule().OccurrenceId();
    // What was not collected is paid in one go under a single id, so that one payment can stand
    // for many goals.
    const bool isMissedPaid = paid->times[date + "_autoclaimed"] == 1;
    for (const Ref<AbstractLiveOpFeature>& feature : event.features().all()) {
      const auto* goals = dynamic_cast<const AbstractGoalListLiveOpFeature*>(feature.get());
      if (!goals) continue;
      const bool isSeason = dynamic_cast<const RewardTiersLiveOpFeature*>(goals);
      for (const ILiveOpGoal* goal : goals->Goals()) {
        // The ids are built from the date's id and the goal's index: index 3 gives the date
        // followed by _3, and _3_premium for the golden side.
        const std::string part = date + "_" + std::to_string(goal->goalIndex());
        // The bonus bank begins with the number of the season's last tier.
        const int32_t most = isSeason && goal == goals->Goals().back() ? 2 : 1;
        EXPECT_LE(paid->times[part], most) << part;
        EXPECT_LE(paid->times[part + "_premium"], 1) << part;
        if (!goal->IsCompleted()) continue;
        EXPECT_TRUE(goal->HasRewardBeenCollected()) << part;
        EXPECT_TRUE(isMissedPaid || paid->times[part] > 0 || !goal->reward()) << part;
      }
    }
    const auto* together = event.TryGetFeatureProcessor<CommunityGoalLiveOpFeature>();
    for (const Ref<LiveOpGoal>& milestone :
         together ? together->milestones() : std::vector<Ref<LiveOpGoal>>()) {
      const std::string part = date + "_milestone" + std::to_string(milestone->goalIndex());
      EXPECT_TRUE(milestone->HasRewardBeenCollected()) << part;
      // Either the milestone was paid by itself or the payment for missed prizes covered it. That
      // gives 1 + 0 or 0 + 1, while a milestone paid by neither gives 0 and fails.
      EXPECT_EQ(paid->times[part] + int(isMissedPaid && paid->times[part] == 0), 1) << part;
    }
    checkPlace(event, date);
    EXPECT_LE(paid->times[date + "_autoclaimed"], 1);
    EXPECT_LE(paid->times[date + "_eventstart"], 1);
  }
  // Only the rank that was reached may have been paid, once, and only if that rank has a prize.
  // All fifteen ranks are looked at, so a payment for a neighbouring rank is noticed too.
  void checkPlace(const LiveOpEvent& event, const std::string& date) {
    const auto* prizes = event.TryGetFeatureProcessor<RankedRewardsLiveOpFeature>();
    const auto results = liveOps->GetResults(*event.LiveOpId());
    const auto* result =
        results.empty() ? nullptr : dynamic_cast<const LiveOpResultLeaderboardDto*>(results.back().get());
    if (!prizes) return;
    ASSERT_TRUE(result) << "the next league depends on it";
    place = result->m_rankReached;
    for (int32_t rank = 1; rank <= 15; ++rank) {
      const int expected = rank == place && prizes->GetReward(rank) ? 1 : 0;
      EXPECT_EQ(paid->times[date + "_rank" + std::to_string(rank)], expected) << rank;
    }
  }
  const Ref<Ledger> paid = make<Ledger>();
  Random chance{20261224};
  int32_t earned = 0, place = 0;
};

TEST_P(LiveOpsCalendarTest, NothingIsLostAndNothingIsPaidTwice) {
  world->root().createChild("screen");
  const DateTime start = deliverFromCalendar(GetParam());
  restartGame();
  pass(start + TimeSpan::fromHours(1) - *services->serverTime);
  play();
  ASSERT_TRUE(event()) << "it begins by itself";
  const std::string run = event()->instanceId();
  const DateTime end = event()->GetEndDate();
  Ref<LiveOpEvent> played;
  for (int visit = 0; event() && *services->serverTime < end; ++visit) {
    ASSERT_EQ(event()->instanceId(), run) << "one date is one run";
    // The reference keeps the run alive after the manager has dropped it, since its goals are
    // examined at the end. It is taken again after the mishap, because a restart builds the event
    // anew.
    played = liveOps->runningEvents()[0];
    if (phase() == LiveOpPhaseId::Starting) join();
    if (phase() == LiveOpPhaseId::Running) {
      earnPoints();
      doQuests();
      // Finishing quests may already have ended the event, so it is asked for again.
      if (event()) takePrizes();
      auto* season = event() ? event()->TryGetFeatureProcessor<SeasonPassLiveOpFeature>() : nullptr;
      // The pass is bought late on purpose: prizes reached on earlier visits then owe their golden
      // side as well.
      if (season && visit == 30) season->SetPremiumPassBought();
    }
    sufferMishap();
    if (event()) played = liveOps->runningEvents()[0];
    pass(TimeSpan::fromHours(chance.between(1, 9)));
    play(2);
  }
  // Playing time is counted to the end of the event at most, even if the last leap went past it.
  const double hours = (std::min(*services->serverTime, end) - start).totalSeconds() / 3600;
  pass(TimeSpan::fromDays(4));
  for (int i = 0; i < 5; ++i) play();
  EXPECT_FALSE(event()) << "it ends by itself";
  checkPayments(*played);
  restartGame();
  play();
  EXPECT_FALSE(event()) << "a date that was played is done with";

  EXPECT_GT(paid->items, 0);
  RecordProperty("hours", int(hours));
  RecordProperty("points", earned);
  RecordProperty("place", place);
  RecordProperty("rewards", paid->items);
}

// The event's name becomes the test's name, so delivered names have to be made of characters that
// GoogleTest accepts there.
INSTANTIATE_TEST_SUITE_P(Year,
                         LiveOpsCalendarTest,
                         testing::ValuesIn(deliveredEvents()),
                         [](const auto& event) { return event.param; });

}  // namespace
}  // namespace mirrowen
