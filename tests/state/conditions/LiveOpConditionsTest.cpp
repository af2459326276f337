/*
 * Checks conditions on live events: whether one runs, how far it has come, its season pass, its
 * leaderboard and how it ended before. The fixture registers a fake manager with one event that
 * carries one Features object, and about builds a condition that asks for the fixture's event id.
 * Tests then change the event, the features or the stored results and ask again. Past results come
 * from the manager while it is registered, and from the registry once the Meta provider is gone.
 */
#include "ConditionTest.h"
#include "content/CMSService.h"
#include "content/data/conditions/LeaderboardConditions.h"
#include "content/data/conditions/LiveOpConditions.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "save/IRegistryModel.h"
#include "support/ConsoleRecorder.h"
#include "support/FakeLiveOps.h"

namespace mirrowen {
namespace {

using Results = std::vector<Ref<AbstractLiveOpResultDto>>;

// The player is third, and has the season's pass.
struct Features : FakeGoals, ILeaderboardLiveOpFeature, ISeasonPassLiveOpFeature {
  std::optional<int32_t> playerRank() const override { return 3; }
  bool hasPremiumPass() const override { return true; }
  bool hasPremiumPassPlus() const override { return false; }
};

// Gives the same results for whatever event is asked for.
class Registry : public Object, public IRegistryModel {
 public:
  Results GetLiveOpEventResults(const LiveOpEventId&) const override { return results; }
  Results results;
};

class LiveOpConditionsTest : public ConditionTest {
 protected:
  // Runs after the members below are initialised, so event and features can be used although they
  // are declared later.
  LiveOpConditionsTest() { event.itsFeatures = {features}; }

  template <class T>
  T about() {
    T condition;
    condition.m_eventId.setValue(eventId.get());
    return condition;
  }

  Ref<LiveOpEventId> eventId = make<LiveOpEventId>();
  FakeLiveOps& manager = put<ILiveOpsManager>(InjectionContext::Meta, make<FakeLiveOps>());
  FakeEvent& event = *manager.event;
  const Ref<Features> features = make<Features>();
};

TEST_F(LiveOpConditionsTest, AnEventThatIsOnlyAnnouncedNeitherRunsNorRests) {
  // Copies the condition with its event id, so both ask about the same event.
  auto running = about<LiveOpRunningCondition>(), resting = running;
  resting.m_liveOpNotRunning = true;
  event.end = DateTime(2026, 2, 1);
  const auto endTime = [&] { return DataConditionalResolver::Instance().GetEndTime(running, std::nullopt); };
  EXPECT_TRUE(holds(running) && !holds(resting));
  EXPECT_EQ(endTime(), event.end);
  event.phase->id = LiveOpPhaseId::Foreshadowing;
  EXPECT_FALSE(holds(running) || holds(resting));
  manager.isRunning = false;
  EXPECT_TRUE(!holds(running) && holds(resting));
  // With no running event, its end date is ignored and the latest possible date is given.
  EXPECT_EQ(endTime(), DateTime::max());
}

TEST_F(LiveOpConditionsTest, ReadTheProgressOnTheLeft) {
  auto early = about<LiveOpProgressCondition>();
  early.m_compare = ConditionComparison::Lower;
  // The event's milestone is the left side: 1 < 2 holds, 2 < 2 does not. Without a goal even Lower
  // fails.
  early.m_liveOpMilestone = 2;
  EXPECT_FALSE(holds(early)) << "there is no goal";
  features->goal = make<FakeGoal>(1);
  EXPECT_TRUE(holds(early));
  features->goal = make<FakeGoal>(2);
  EXPECT_FALSE(holds(early));

  auto half = about<LiveOpCompletionRateCondition>();
  half.m_compare = ConditionComparison::HigherOrEqual;
  half.m_completionRate = 0.3f;
  features->progress = 0.3f;
  EXPECT_TRUE(holds(half));
  features->progress = 0.29f;
  EXPECT_FALSE(holds(half));
  event.itsFeatures.clear();
  EXPECT_TRUE(holds(half)) << "nothing is left to do";
  manager.isRunning = false;
  EXPECT_FALSE(holds(half));
}

TEST_F(LiveOpConditionsTest, MeasureFromBothEndsOfTheEvent) {
  event.start = clock->utc;
  event.end = clock->utc + TimeSpan::fromHours(10);
  auto condition = about<LiveOpDurationCondition>();
  condition.m_timeSpan = TimeSpan::fromHours(1);
  // Each comparison's answers before, at and after the date it speaks of.
  struct Case {
    LiveOpDurationConditionComparison comparison;
    double hours;
    bool before, after;
  };
  using enum LiveOpDurationConditionComparison;
  // The date spoken of is start + 1 h or end - 1 h, which is start + 9 h in an event of ten hours.
  // At that very moment both After and Before hold.
  for (const Case& c : {Case{FromStartDate_After, 1, false, true},
                        Case{FromStartDate_Before, 1, true, false},
                        Case{FromEndDate_After, 9, false, true},
                        Case{FromEndDate_Before, 9, true, false}}) {
    SCOPED_TRACE(int(c.comparison));
    condition.m_liveOpComparison = c.comparison;
    clock->utc = event.start + TimeSpan::fromHours(c.hours);
    EXPECT_TRUE(holds(condition));
    clock->utc = clock->utc - TimeSpan(1);
    EXPECT_EQ(holds(condition), c.before);
    // Two units on from one before the date is one after it.
    clock->advance(TimeSpan(2));
    EXPECT_EQ(holds(condition), c.after);
  }
}

TEST_F(LiveOpConditionsTest, OnlyWhoHasASeasonCanHaveItsPass) {
  HasSeasonPassPremiumCondition premium, none;
  HasSeasonPassPlusPremiumCondition plus;
  none.m_negateLogic = true;
  EXPECT_TRUE(!holds(premium) && holds(none)) << "without content there is no season";

  CMSService::Initialize();
  const auto season = make<LiveOpEventId>();
  // Takes over the id and guid of the known SeasonPass, so that the new content entry is found as
  // the season.
  season->m_Id = LiveOpEventId::SeasonPass.m_Id;
  season->m_Guid = LiveOpEventId::SeasonPass.m_Guid;
  CMS::liveOps()->m_eventIds->Add(season);
  EXPECT_TRUE(holds(premium) && !holds(none) && !holds(plus));

  ConsoleRecorder console;
  event.itsFeatures.clear();
  // Both sides are asked because the first is false, hence the two errors below.
  EXPECT_FALSE(holds(premium) || holds(none));
  EXPECT_EQ(console.errors.size(), 2u);
  CMSService::Dispose();
}

Ref<LiveOpResultLeaderboardDto> result(int32_t rank, const char* league, const LiveOpThemeId* theme) {
  const auto result = make<LiveOpResultLeaderboardDto>();
  result->m_rankReached = rank;
  result->m_leaderboardLeague = league;
  if (theme) result->m_themeId = CmsId(*theme);
  return result;
}

TEST_F(LiveOpConditionsTest, RememberHowPastEventsEnded) {
  const Ref<LiveOpThemeId> winter = make<LiveOpThemeId>();
  winter->m_Guid = LiveOpEventId::WinterEvent.m_Guid;
  auto played = about<HasPlayedLiveOpCondition>();
  EXPECT_FALSE(holds(played)) << "it runs, but it has never ended";
  const Results results = {result(1, "Gold", nullptr), result(2, "gold", winter.get())};
  manager.results = results;
  EXPECT_TRUE(holds(played));
  // Only the second result has this theme, so the manager's list is searched beyond its first
  // entry.
  played.m_themeId.setValue(winter.get());
  EXPECT_TRUE(holds(played));

  // Only the last time counts, and "lower than third" is better here.
  auto rank = about<PreviousLeaderboardRankCondition>();
  // The last rank reached is on the left: 2 < 3.
  rank.m_rank = 3;
  rank.m_compare = ConditionComparison::Lower;
  EXPECT_TRUE(holds(rank));
  auto league = about<PreviousLeaderboardLeagueCondition>();
  // The last result's "gold" differs in case from Gold, and the matching first result is not
  // consulted.
  league.m_league = LeaderboardLeague::Gold;
  EXPECT_FALSE(holds(league));
  manager.results[1] = result(2, "Gold", nullptr);
  EXPECT_TRUE(holds(league));
  // A goal result in last place has neither rank nor league, and older results are not searched
  // for one.
  manager.results.push_back(make<LiveOpResultGoalDto>());
  EXPECT_FALSE(holds(rank) || holds(league));

  // Before the events are there, the saved results answer, and only the first tells its theme.
  Injection::DestroyProvider(InjectionContext::Meta);
  put<IRegistryModel>(InjectionContext::Shell, make<Registry>()).results = results;
  EXPECT_FALSE(holds(played));
  played.m_themeId.setValue(nullptr);
  EXPECT_TRUE(holds(played));
}

TEST_F(LiveOpConditionsTest, TheRunningRankReadsTheOtherWayRound) {
  auto rank = about<LeaderboardRankCondition>();  // the player is third
  rank.m_rank = 4;
  // Here the asked rank is on the left: 4 > 3 holds. PreviousLeaderboardRankCondition puts the
  // rank reached there.
  rank.m_compare = ConditionComparison::Higher;
  EXPECT_TRUE(holds(rank));
  rank.m_compare = ConditionComparison::Lower;
  EXPECT_FALSE(holds(rank));
}

}  // namespace
}  // namespace mirrowen
