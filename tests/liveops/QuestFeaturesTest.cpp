/*
 * Plays one season event by a clock that the tests set and follows its two lists of quests, the
 * daily and the seasonal one. Quests are finished by adding progress and paid through
 * ClaimCompleteQuests(), Refresh() or the priorities of the town, which shows in the balance of
 * season pass points. Finishing and paying are separate steps, and several tests change the day or
 * restart the game between them. daily() and seasonal() look the feature up at each call, so they
 * can be used again after restartGame().
 */
#include "board/GameEvents.h"
#include "board/RandomNumberGenerators.h"
#include "content/data/quests/QuestContent.h"
#include "liveops/features/QuestFeatures.h"
#include "liveops/features/SeasonPassLiveOpFeature.h"
#include "meta/MetaPriorityManager.h"
#include "meta/quests/Quest.h"
#include "support/EventGame.h"

namespace mirrowen {
namespace {

// Lantern Season runs for two weeks from the tenth on. It has three quests a day, and three more that stay
// until they are done; one of these belongs to the pass.
class QuestFeaturesTest : public EventGame {
 protected:
  // The constructor runs before SetUp(), so the generators and the event are in place when
  // EventGame sets the game up.
  QuestFeaturesTest() {
    Injection::Map<RandomNumberGenerators>(make<RandomNumberGenerators>(1));
    deliver("season", "lanternSeason", DateTime(2026, 1, 10), DateTime(2026, 1, 24));
  }
  ~QuestFeaturesTest() override { Injection::DestroyProvider(InjectionContext::Gameplay); }
  void SetUp() override {
    EventGame::SetUp();
    // One hour into the first day. If the event isn't running, the fatal check keeps the test body
    // from being run at all.
    goTo(DateTime(2026, 1, 10, 1));
    ASSERT_EQ(phase(), LiveOpPhaseId::Running);
  }

  QuestsLiveOpFeature& daily() { return *event()->TryGetFeatureProcessor<DailyQuestsLiveOpFeature>(); }
  QuestsLiveOpFeature& seasonal() { return *event()->TryGetFeatureProcessor<SeasonalQuestsLiveOpFeature>(); }
  // A space follows each id, the last one too, so the expected texts end with a space.
  static std::string list(const std::vector<Ref<Quest>>& quests) {
    std::string names;
    for (const Ref<Quest>& quest : quests) names += quest->definition().id() + " ";
    return names;
  }
  // Adds the whole target, which is enough from any progress made so far.
  static void finish(const Ref<Quest>& quest) { quest->AddProgress(quest->target()); }
  float points() const { return balance(CurrencyId::SeasonPassPoint); }
  void spendEnergy() { metaBus->Dispatch(GameEvents::EnergyUsed{{}, 1, CurrencyId::Energy}); }
};

TEST_F(QuestFeaturesTest, EachDayHasItsOwn) {
  EXPECT_EQ(list(daily().quests()), "lanternMerges lanternCustomers lanternTaps ");
  finish(daily().quests()[1]);
  daily().quests()[0]->AddProgress(5);
  // Read after finishing: the difference below is only what the change of day pays for the quest
  // that was done but not claimed.
  const float before = points();
  goTo(DateTime(2026, 1, 11, 1));
  const QuestRefresh changes = daily().Refresh();
  const std::string now = list(daily().quests());
  EXPECT_EQ(now, "lanternGarden lanternEnergy lanternDaisies ");
  EXPECT_EQ(points() - before, 15) << "what was done is paid";
  // The day may have changed within goTo() already, and then Refresh() has nothing to report. If
  // it did the change itself, it has to name the finished quest.
  EXPECT_TRUE(changes.started.empty() || list(changes.completed) == "lanternCustomers ");

  // One before the restart and one after it make the 2 below: the progress was saved, and the
  // loaded quest listens again.
  spendEnergy();
  restartGame();
  EXPECT_EQ(list(daily().quests()), now);
  spendEnergy();
  EXPECT_EQ(daily().quests()[1]->progress(), 2) << "they count at once, and still";
  services->sinceRefresh = TimeSpan::fromHours(1);  // no day begins without the server
  goTo(DateTime(2026, 1, 13));
  daily().Refresh();
  EXPECT_EQ(list(daily().quests()), now);
}

TEST_F(QuestFeaturesTest, SomethingElseFollowsWhatIsDone) {
  // More rounds than the list has places, so those that follow get finished and replaced too.
  for (int i = 0; i < 12; ++i) {
    const Ref<Quest> done = daily().quests()[0];
    finish(done);
    daily().ClaimCompleteQuests();
    ASSERT_EQ(daily().quests().size(), 3u);
    // Definitions are compared by address: the newcomer at the end must not be the very quest that
    // was just done.
    EXPECT_NE(&daily().quests().back()->definition(), &done->definition());
  }
}

TEST_F(QuestFeaturesTest, WhatFollowsComesOnceTheServerTellsTheDay) {
  services->sinceRefresh = TimeSpan::fromHours(1);
  // Loops over a copy, since finishing a quest may change the list itself.
  for (const Ref<Quest>& quest : std::vector(daily().quests())) finish(quest);
  EXPECT_EQ(daily().ClaimCompleteQuests().size(), 3u);
  services->sinceRefresh = {};
  play();
  EXPECT_EQ(list(daily().quests()), "lanternEnergy lanternMackerels lanternMerges ");
}

TEST_F(QuestFeaturesTest, WhatWasDoneBeforeTheDayChangedOnABoardIsPaidAndToldInTown) {
  for (const int day : {11, 12}) {
    finish(daily().quests()[1]);
    goToMarket();
    goTo(DateTime(2026, 1, day, 1));
    // Three of the new day and the finished one, which waits for its pay until the player is back
    // in town.
    EXPECT_EQ(daily().quests().size(), 4u) << "the new ones are there already";
    if (day == 12) restartGame();  // it was closed there
    const float before = points();
    quiet->flags = MetaIdleFlags::Idle;
    auto& priorities = Injection::Need<MetaPriorityManager>();
    priorities.Update();
    ASSERT_TRUE(priorities.TryTellAlone());
    auto& season = *event()->TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
    EXPECT_TRUE(season.TakePendingAction()) << "however much there was to tell";
    EXPECT_EQ(points() - before, 15);
    // TakePendingAction() hands the action out once, so a second call right after finds none.
    EXPECT_FALSE(season.TakePendingAction()) << "twice";
  }
}

// An error in what they bring takes it from nobody, on their day or on the next.
TEST_F(QuestFeaturesTest, ThoseThatCantBePaidWait) {
  // Held by reference count, since the daily list moves on to another day while these two still
  // wait.
  const Ref<Quest> done[] = {seasonal().quests()[0], daily().quests()[1]};
  Rewards broken;
  failToGive(broken, [&] {
    for (const Ref<Quest>& quest : done) finish(quest), quest->SetOverwriteRewards(broken);
    EXPECT_TRUE(seasonal().ClaimCompleteQuests().empty());
    goTo(DateTime(2026, 1, 11, 1));
    EXPECT_FALSE(currencies->GetCurrency(CurrencyId::Experience)->IsLocked()) << "no level would come";
  });
  // Without overwritten rewards they bring their own again: 100 for the seasonal one and 15 for
  // the daily one, 115 together.
  for (const Ref<Quest>& quest : done) quest->SetOverwriteRewards({});
  const float before = points();
  seasonal().ClaimCompleteQuests();
  daily().Refresh();
  EXPECT_EQ(points() - before, 115);
}

TEST_F(QuestFeaturesTest, AnEventsOwnListTakesThePlaceOfItsBases) {
  const auto own = make<LiveOpEventDefinition>();
  // The base has a daily list already. The event's own must replace it: one daily list, and as
  // many features as before.
  own->m_baseDefinition.setValue(CMS::liveOps()->m_eventDefinitions->GetById("lanternSeason"));
  own->m_featureComponents = {make<DailyQuestsLiveOpFeatureDefinition>()};
  const FeatureProcessorWrapper features(*event(), *own);
  const auto lists = [](const auto& feature) {
    return dynamic_cast<const DailyQuestsLiveOpFeature*>(feature.get());
  };
  EXPECT_EQ(std::ranges::count_if(features.all(), lists), 1);
  EXPECT_EQ(features.all().size(), event()->features().all().size());
}

TEST_F(QuestFeaturesTest, TestersSayWhatDayItIs) {
  auto& quests = *event()->TryGetFeatureProcessor<DailyQuestsLiveOpFeature>();
  quests.dayForTesting = quests.today() + 1;
  quests.Refresh();
  const std::string tomorrow = "lanternGarden lanternEnergy lanternDaisies ";
  EXPECT_EQ(list(quests.quests()), tomorrow);
  // With -1 there is no day to go by, so the list stays although the clock moves on to the
  // thirteenth.
  quests.dayForTesting = -1;
  goTo(DateTime(2026, 1, 13));
  quests.Refresh();
  EXPECT_EQ(list(quests.quests()), tomorrow) << "no day begins without a date";
}

TEST_F(QuestFeaturesTest, ThoseOfTheSeasonStayUntilTheyAreDone) {
  EXPECT_EQ(list(seasonal().quests()), "lanternRoses lanternCrabs ");
  event()->TryGetFeatureProcessor<SeasonPassLiveOpFeature>()->SetPremiumPassBought();
  EXPECT_EQ(list(seasonal().quests()), "lanternRoses lanternCrabs lanternBouquet ")
      << "the pass brings one more, at once";
  // Twice, so that what the first restart saved is loaded once more.
  for (int i = 0; i < 2; ++i) restartGame();
  EXPECT_EQ(seasonal().quests().size(), 3u) << "none of them comes twice by a restart";
  goTo(DateTime(2026, 1, 13));
  EXPECT_EQ(seasonal().quests().size(), 3u);

  const Ref<Quest> roses = seasonal().quests()[0];
  finish(roses);
  // A finished quest keeps its place until it is claimed, so there are four for a while.
  EXPECT_EQ(list(seasonal().quests()), "lanternRoses lanternCrabs lanternBouquet lanternRegulars ")
      << "the next one is there at once, and none twice";
  const float before = points();
  EXPECT_EQ(list(seasonal().ClaimCompleteQuests()), "lanternRoses ");
  EXPECT_TRUE(seasonal().ClaimCompleteQuests().empty());
  EXPECT_EQ(points() - before, 100);
  play();
  restartGame();
  EXPECT_EQ(seasonal().quests().size(), 3u);
  EXPECT_EQ(list(seasonal().quests()).find("Roses"), std::string::npos);

  finish(seasonal().quests()[0]);
  EXPECT_EQ(list(seasonal().quests()).find("Roses"), std::string::npos) << "nor does it come again";
  // Taking them empties the store, so the second call has nothing left to give.
  const Rewards missed = seasonal().TakeMissedRewards();
  EXPECT_EQ(missed.size(), 2u);
  EXPECT_TRUE(seasonal().TakeMissedRewards().empty());
}

TEST_F(QuestFeaturesTest, OneThatComesTwiceComesTwice) {
  const QuestDefinition& roses = seasonal().quests()[0]->definition();
  // Changes the shared definition itself, which the feature reads when it decides what may come
  // again.
  const_cast<QuestDefinition&>(roses).m_repeatCount = 2;
  int times = 0;
  // Six rounds give a third one ample time to turn up.
  for (int round = 0; round < 6; ++round) {
    const std::vector<Ref<Quest>> open = seasonal().quests();
    std::for_each(open.rbegin(), open.rend(), finish);  // while the first goes on, it begins again
    for (const Ref<Quest>& quest : seasonal().ClaimCompleteQuests()) times += &quest->definition() == &roses;
  }
  EXPECT_EQ(times, 2);
}

TEST_F(QuestFeaturesTest, WhatAsksForLessSinceIsDoneAllTheSame) {
  const Ref<Quest> roses = seasonal().quests()[0];
  roses->AddProgress(1);
  // The target drops to what is already reached. No further progress comes that could finish the
  // quest, so loading has to notice it.
  const_cast<QuestDefinition&>(roses->definition()).m_targetAmount = 1;
  restartGame();
  EXPECT_EQ(list(seasonal().ClaimCompleteQuests()), "lanternRoses ");
  EXPECT_EQ(list(seasonal().quests()).find("Roses"), std::string::npos) << "and doesn't begin again";
}

}  // namespace
}  // namespace mirrowen
