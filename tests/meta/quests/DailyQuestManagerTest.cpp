/*
 * Plays days of quests against a clock the tests control, and checks the list, the payments and
 * the streak. finish and claim work on one quest, doDay on the first few, while goOn and
 * killAndStart let time pass or start the game anew. Payments are noted in paid under reason and
 * reward id, so paying twice shows as a count of 2. Quests are looked up by index at each call:
 * after a new day the same index means another quest.
 */
#include <map>
#include <set>

#include "board/RandomNumberGenerators.h"
#include "content/data/quests/DailyQuestContent.h"
#include "content/data/rewards/CollectionRewards.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/settings/DailyQuestSettings.h"
#include "economy/RewardEvents.h"
#include "engine/Preferences.h"
#include "meta/notifications/LocalNotificationManager.h"
#include "meta/quests/DailyQuestChains.h"
#include "meta/quests/DailyQuestManager.h"
#include "meta/quests/Quest.h"
#include "save/records/economy/CustomerAndQuestRecords.h"
#include "shell/Conditions.h"
#include "support/FakeLiveOps.h"
#include "support/MetaGame.h"
#include "support/Phone.h"
#include "support/QuietTown.h"
#include "support/TemporaryFolder.h"

namespace mirrowen {
namespace {

// Four quests a day, of which three keep the streak. Its gifts come on the days 2, 4, 7 and so on until 28.
class DailyQuestManagerTest : public MetaGame {
 protected:
  DailyQuestManagerTest() {
    addConditionsOfAllRooms();
    Injection::Map<IPlayerModel>(player);
    Injection::Map<RandomNumberGenerators>(make<RandomNumberGenerators>(1));
    Injection::Map<Preferences>(make<Preferences>(folder.path / "preferences.json"));
    // No event runs unless a test starts one, so the lists are free of event quests at first.
    liveOps->isRunning = false;
    // With day set 7 the first quest claimed is noted as "Quest 7_1".
    shellBus->Add<GameEvents::RewardsClaimed>(*liveOps, [this](const GameEvents::RewardsClaimed& grant) {
      ++paid[grant.reason.value + " " + grant.rewardId];
    });
  }
  void makeManagers() override {
    MetaGame::makeManagers();
    Injection::Map<ILiveOpsManager>(liveOps);
    take<RewardItemCollectionPack>();
    take<RewardItemGameEntity>();
    // The feature is switched on before the manager is added, so that it starts with quests.
    setEnabled(true);
    quests = add<DailyQuestManager>();
  }
  // Runs before the members are destroyed, so what the provider holds goes while liveOps and the
  // folder still exist.
  ~DailyQuestManagerTest() override { Injection::DestroyProvider(InjectionContext::Gameplay); }
  void SetUp() override {
    MetaGame::SetUp();
    quests->Activate();
  }
  template <class T>
  void take() {
    // Accepts rewards of this kind and hands out nothing. That is enough here, as the tests look
    // at paid and at balances.
    rewards->AddKind<T>(nullptr, [](T&, const ApplyRewardData&, WalletEventData&) {});
  }
  static void setEnabled(bool isEnabled) {
    FeatureModel::GetFeature(GameFeature::Meta_DailyQuests)->SetActive(isEnabled);
  }

  Quest& quest(size_t index) { return *quests->quests()[index]; }
  // Adds the whole target whatever was done before, so the quest is complete from any progress.
  void finish(size_t index) { quest(index).AddProgress(quest(index).target()); }
  void claim(size_t index) { quests->Claim(quest(index), world->root()); }
  // Claims from index 0 upwards. Three are enough to keep the streak, four complete the day.
  void doDay(size_t count = 4) {
    for (size_t i = 0; i < count; ++i) finish(i), claim(i);
  }
  void goOn(int days = 1) { pass(TimeSpan::fromDays(days)); }
  // The restart makes a new manager, which has to be activated again just as in SetUp. Quests
  // fetched before it belong to the old one.
  void killAndStart(TimeSpan away = {}) {
    restart(away);
    quests->Activate();
  }
  int32_t days() const { return quests->streak().GetDays(quests->GetDaySet()); }
  std::string idOfDay(const std::string& what) const { return std::to_string(quests->GetDaySet()) + what; }

  const TemporaryFolder folder;
  const Ref<FakeLiveOps> liveOps = make<FakeLiveOps>();
  DailyQuestManager* quests = nullptr;
  std::map<std::string, int> paid;
};

TEST_F(DailyQuestManagerTest, TheListStaysForItsDay) {
  ASSERT_EQ(quests->quests().size(), 4u);
  std::set<std::string> different;
  for (const Ref<Quest>& each : quests->quests()) different.insert(each->GetDescription());
  EXPECT_EQ(different.size(), 4u) << "nobody is asked for the same thing twice";
  quest(0).AddProgress(1);
  finish(1);
  std::vector<std::string> list;
  for (const Ref<Quest>& each : quests->quests()) list.push_back(each->GetDescription());
  killAndStart(TimeSpan::fromHours(1));
  ASSERT_EQ(quests->quests().size(), 4u);
  for (size_t i = 0; i < 4; ++i) EXPECT_EQ(quest(i).GetDescription(), list[i]);
  EXPECT_EQ(quest(0).progress(), 1);
  // Only quest 1 waits to be claimed; quest 0 has merely begun.
  EXPECT_EQ(quests->GetBreadcrumbAmount(), 1);

  setEnabled(false);  // saved while they are switched off, they are there again afterwards
  killAndStart();
  setEnabled(false);
  killAndStart();
  EXPECT_EQ(quest(0).progress(), 1);

  // A quest whose definition can't be found is dropped on loading and not replaced, so three of
  // the four are left.
  quest(0).record<DailyQuestDto>()->m_questId = CmsId();  // newer content has lost it
  killAndStart();
  EXPECT_EQ(quests->quests().size(), 3u);
}

TEST_F(DailyQuestManagerTest, WhatAsksForLessSinceCountsAsDone) {
  finish(0);
  // With a target of 10 the progress is 9. Halving makes the target 5, and after the restart the
  // quest counts as done without another step.
  quest(1).AddProgress(quest(1).target() - 1);
  const_cast<QuestDefinition&>(quest(1).definition()).m_targetAmount /= 2;
  killAndStart();
  EXPECT_EQ(quests->GetBreadcrumbAmount(), 2);
  EXPECT_EQ(quests->GetNumberOfCompletedQuests(), 2);
}

TEST_F(DailyQuestManagerTest, NoDayBeginsWhileTheTownIsLeft) {
  const int32_t today = quests->GetDaySet();
  // The day that passes now is noticed only on activation, so that the list doesn't change while
  // the player is elsewhere.
  quests->Deactivate();
  goOn();
  EXPECT_EQ(quests->GetDaySet(), today);
  quests->Activate();
  EXPECT_EQ(quests->GetDaySet(), today + 1);
}

TEST_F(DailyQuestManagerTest, NobodyIsAskedToDoTheSameTwiceOnOneDayOrAgainOnTheNext) {
  std::vector<const QuestDefinition*> before;
  for (int day = 1; day <= 100; ++day, goOn()) {
    for (size_t i = 0; i < 4; ++i) {
      // before holds the definitions of the previous day and is empty on day 1. It is refilled
      // only after all four quests were compared with it.
      EXPECT_FALSE(std::ranges::count(before, &quest(i).definition())) << quest(i).GetDescription();
      for (size_t j = 0; j < i; ++j)
        EXPECT_FALSE(quest(i).CountsLike(quest(j)))
            << "day " << day << ": " << quest(i).GetDescription() << " and " << quest(j).GetDescription();
    }
    before.clear();
    for (size_t i = 0; i < 4; ++i) before.push_back(&quest(i).definition());
  }
}

TEST_F(DailyQuestManagerTest, NothingIsPaidTwiceAndNothingTooEarly) {
  // Claiming an unfinished quest pays nothing, and neither does the second claim of a finished
  // one.
  claim(0);
  EXPECT_TRUE(paid.empty());
  finish(0);
  claim(0), claim(0);
  EXPECT_EQ(paid, (std::map<std::string, int>{{"Quest " + idOfDay("_1"), 1}}));
  // Far too early on the first day. Had it paid, the count of entries at the end would be higher.
  quests->ClaimNextMilestone(world->root());
  finish(1), finish(2), finish(3);
  // The third claim of the day is the one that keeps the streak, and it is noted as "Streak"
  // instead of "Quest".
  claim(1), claim(2);
  EXPECT_EQ(paid["Streak " + idOfDay("_3")], 1);
  claim(3);
  EXPECT_EQ(paid["Quest " + idOfDay("_4")], 1);
  EXPECT_EQ(paid["DayCompletion " + idOfDay("")], 1) << "the morning's cards come again";
  // Three entries for Quest, one for Streak and one for DayCompletion.
  EXPECT_EQ(paid.size(), 5u);
}

TEST_F(DailyQuestManagerTest, WhatCantBeGivenStaysToBeTaken) {
  doDay(3), goOn();
  finish(1);
  // Without the saved rewards, the overwritten ones decide what the claim tries to give.
  quest(1).record<DailyQuestDto>()->m_rewards.clear();
  Rewards broken;
  failToGive(broken, [&] {
    quest(1).SetOverwriteRewards(broken);
    claim(1);
    EXPECT_EQ(quest(1).state(), QuestState::Complete);
    // Back to the usual rewards, so that quest 1 can be claimed after all and the second day in a
    // row counts. This makes the first milestone due, whose gifts are then broken in turn.
    quest(1).SetOverwriteRewards({});
    doDay(3);
    for (const Ref<RewardDefinition>& gift : DailyQuestManager::settings()->m_streakMilestones[0]->m_rewards)
      gift->m_rewardItems = broken;
    quests->ClaimNextMilestone(world->root());
  });
  // The failed claim hasn't used up the milestone.
  EXPECT_TRUE(quests->CanClaimNextMilestone());
}

TEST_F(DailyQuestManagerTest, WhatWasDoneAndNotTakenIsPaidTheNextDay) {
  // Leaves one quest claimed, one done but not claimed and one untouched.
  finish(0), finish(1), claim(0);
  // Taken before the day changes, as the payment carries the number of the day it was earned on.
  const std::string former = idOfDay("_autoclaimed");
  const int32_t coins = int32_t(balance(CurrencyId::Coins));
  // These references keep the old quests alive once the list has been replaced, so that they can
  // still be tapped below.
  const Ref<Quest> left = quests->quests()[1], open = quests->quests()[2];
  goOn();
  EXPECT_EQ(paid["Quest " + former], 1);
  EXPECT_EQ(balance(CurrencyId::Coins), coins + left->definition().m_defaultCurrencyReward);
  EXPECT_EQ(quest(0).state(), QuestState::Active);
  EXPECT_EQ(quests->GetNumberOfCompletedQuests(), 0);
  // Neither finishing a quest of yesterday nor claiming one already paid may bring anything, not
  // even with the next change of day.
  open->AddProgress(open->target());
  quests->Claim(*left, world->root());  // a list that is still on the screen
  const auto before = paid;
  goOn();
  EXPECT_EQ(paid, before);
}

TEST_F(DailyQuestManagerTest, WhoIsOwedSomethingIsPaidInAQuietMoment) {
  const auto town = make<QuietTown>();
  add<MetaPriorityManager>()->Activate(*town);
  // True if the day is held back while the town is busy and then begins within two seconds of
  // quiet. If the day begins at once, the answer is false. Either way the town is left idle for
  // the next call.
  const auto isNextDayLater = [&](MetaIdleFlags busy) {
    const int32_t today = quests->GetDaySet();
    town->flags = busy;
    goOn();
    const bool isLater = quests->GetDaySet() == today;
    town->flags = MetaIdleFlags::Idle;
    pass(TimeSpan::fromSeconds(2));
    return isLater && quests->GetDaySet() == today + 1;
  };
  finish(0);
  EXPECT_TRUE(isNextDayLater(MetaIdleFlags::ActiveTutorial));
  // Two days in a row make the first milestone due, and it isn't claimed. As nothing is done on
  // the third day, the streak ends with the next one and its gift is owed.
  doDay(3), goOn(), doDay(3), goOn();
  EXPECT_TRUE(isNextDayLater(MetaIdleFlags::Core)) << "the gift of a streak that is over";
  EXPECT_FALSE(isNextDayLater(MetaIdleFlags::Core)) << "nothing is owed";
}

// The days on which enough was done, counted from the first; how long the streak is after them.
TEST_F(DailyQuestManagerTest, OnlyDaysInARowMakeAStreak) {
  struct Case {
    const char* what;
    std::vector<std::pair<int, size_t>> daysAndClaims;  // days away before it; quests claimed
    size_t unclaimed;                                   // on the last of these days, and more days away
    int daysAway, streak;
  };
  // In the fourth case two quests are claimed and a third is only finished. It is paid as the day
  // changes and makes three, so that day counts and the streak is 2. In the fifth the same day is
  // followed by thirty days away, which end the streak all the same.
  const Case cases[] = {
      {"three are enough", {{0, 3}, {1, 3}, {1, 4}}, 0, 1, 3},
      {"two are not", {{0, 3}, {1, 2}}, 0, 1, 0},
      {"a day without any ends it", {{0, 3}, {1, 3}}, 0, 2, 0},
      {"what was left counts for its own day", {{0, 3}, {1, 2}}, 1, 1, 2},
      {"it doesn't bridge an absence", {{0, 3}, {1, 2}}, 2, 30, 0},
  };
  for (const Case& test : cases) {
    // Ten days away end the streak of the case before, so each starts from zero.
    killAndStart(TimeSpan::fromDays(10));
    for (const auto& [away, claims] : test.daysAndClaims) {
      if (away > 0) goOn(away);
      doDay(claims);
    }
    // Counts down from the last quest, because doDay has claimed from the front.
    for (size_t i = 0; i < test.unclaimed; ++i) finish(3 - i);
    goOn(test.daysAway);
    EXPECT_EQ(days(), test.streak) << test.what;
  }
}

TEST_F(DailyQuestManagerTest, GiftsOfTheStreakWaitAndAreNeverEarly) {
  doDay();
  // One day is no milestone yet, so the nine days away that follow mustn't pay a gift either.
  EXPECT_FALSE(quests->CanClaimNextMilestone()) << "the first waits on day 2";
  goOn(9);
  EXPECT_EQ(paid.count("Streak " + std::to_string(quests->GetDaySet() - 9) + "_autoclaimed"), 0u);
  doDay(3);
  goOn();
  doDay(3);
  EXPECT_TRUE(quests->CanClaimNextMilestone());
  goOn();
  EXPECT_FALSE(quests->CanClaimNextMilestone()) << "it can be taken again once this day counts";
  const float gems = balance(CurrencyId::Gems);
  // The payment is expected under the day that ends now, so its id is noted first.
  const std::string former = idOfDay("_autoclaimed");
  goOn();
  EXPECT_EQ(balance(CurrencyId::Gems), gems + 3) << "the streak is over, and what it had earned is paid";
  EXPECT_EQ(paid["Streak " + former], 1);

  // The streak has just ended, so day is also its length after doDay. The milestones start over
  // after 28, which makes the next one due on day 30, that is 28 + 2.
  for (int day = 1; day <= 30; ++day, goOn()) {
    doDay(3);
    const bool isDue = std::set{2, 4, 7, 10, 14, 18, 21, 25, 28, 30}.contains(day);
    EXPECT_EQ(quests->CanClaimNextMilestone(), isDue) << day;
    quests->ClaimNextMilestone(world->root());
    // The second call has to find nothing to claim. The count below would show it.
    quests->ClaimNextMilestone(world->root());
  }
  EXPECT_EQ(days(), 30) << "the gifts begin anew, the streak goes on";
  // Here the id is the milestone's day: the gift of day 2 was claimed on day 2 and on day 30.
  EXPECT_EQ(paid["DayCompletion 2"], 2);
  goOn(2), doDay(3), goOn(), doDay(3);
  EXPECT_TRUE(quests->CanClaimNextMilestone()) << "so do those of the next streak";
}

TEST_F(DailyQuestManagerTest, OnlyTheServerBeginsADay) {
  doDay(3);
  const int32_t today = quests->GetDaySet();
  // The server was last heard an hour ago, so the five days that pass on the device alone begin no
  // new list.
  services->sinceRefresh = TimeSpan::fromHours(1);
  goOn(5);
  EXPECT_EQ(quests->GetDaySet(), today);
  EXPECT_EQ(quests->GetTimeToRefresh(), TimeSpan()) << "the next list comes at any moment";
  EXPECT_EQ(days(), 1);
  services->sinceRefresh = {};
  // Five days on and six back put the server one day before the list. The list stays, and after
  // two more days the next one begins, with the streak of 1 intact.
  services->serverTime = *services->serverTime - TimeSpan::fromDays(6);  // it never goes back
  killAndStart();
  EXPECT_EQ(quests->GetDaySet(), today);
  EXPECT_EQ(days(), 1);
  goOn(2);
  EXPECT_EQ(quests->GetDaySet(), today + 1);
  EXPECT_EQ(days(), 1);
}

TEST_F(DailyQuestManagerTest, WhoDoesMoreOfflineIsStillCalledForTheNextList) {
  Phone phone;
  services->notifications = &phone.notifications();
  Injection::Map<LocalNotificationManager>();
  doDay(1);
  services->sinceRefresh = TimeSpan::fromHours(1);
  finish(1), claim(1);
  // One call is booked although the server's time is old by now, and the second claim doesn't add
  // another.
  EXPECT_EQ(phone.booked().size(), 1u);
  // The phone goes at the end of this test, before the fixture does, so the services mustn't point
  // to it any longer.
  services->notifications = nullptr;
}

TEST_F(DailyQuestManagerTest, AClockThatRanAheadCostsNothing) {
  for (int i = 0; i < 3; ++i, goOn()) doDay(3);
  const int32_t today = quests->GetDaySet();
  goOn(40);
  EXPECT_EQ(days(), 0);
  // Takes the forty days back. The list of that morning returns together with its streak of 3, and
  // the day played next makes it 4.
  services->serverTime = *services->serverTime - TimeSpan::fromDays(40);
  killAndStart();
  EXPECT_EQ(quests->GetDaySet(), today);
  EXPECT_EQ(days(), 3);
  doDay(3);
  goOn();
  EXPECT_EQ(quests->GetDaySet(), today + 1);
  EXPECT_EQ(days(), 4);
}

TEST_F(DailyQuestManagerTest, AStreakThatAWrongClockHasEndedIsNotForThoseWhoSignInLater) {
  player->behaviour.StartSession({}, clock->utc);
  doDay(3);
  goOn(40);
  // The install now lies later than the day that was played. In the test before, the same step
  // back brings the streak back; here it stays at 0.
  player->behaviour.DebugSetInstallTime(clock->utc);
  services->serverTime = *services->serverTime - TimeSpan::fromDays(40);
  killAndStart();
  EXPECT_EQ(days(), 0);
}

// From New York to Tokyo and back: a day there has ten hours, and one on the way home more than a day.
TEST_F(DailyQuestManagerTest, AJourneyIsNoDayMissed) {
  const auto travel = [this](int hoursAhead, int hoursLater) {
    clock->offset = TimeSpan::fromHours(hoursAhead);
    pass(TimeSpan::fromHours(hoursLater));
  };
  travel(-5, 24);
  doDay(3);
  const int32_t first = quests->GetDaySet();
  // Local time moves by 24 hours and the 14 between the zones, 38 in all, so the list jumps by two
  // days. The day skipped in between doesn't end the streak.
  travel(9, 24);
  EXPECT_EQ(quests->GetDaySet(), first + 2);
  EXPECT_EQ(days(), 1);
  doDay(3);
  // An hour later local time is 13 hours behind. The list doesn't go back but waits until its own
  // day is over.
  travel(-5, 1);
  EXPECT_EQ(quests->GetDaySet(), first + 2);
  EXPECT_GT(quests->GetTimeToRefresh(), TimeSpan::fromHours(24)) << "the list is that of tomorrow";
  pass(quests->GetTimeToRefresh());
  EXPECT_EQ(quests->GetDaySet(), first + 3);
  EXPECT_EQ(days(), 2);
}

TEST_F(DailyQuestManagerTest, AnEventsQuestIsThereAsLongAsTheEvent) {
  // The end is set before a day passes, so the event has the given hours left when the new list is
  // made: 23 are too few for a quest of a whole day, 30 are enough.
  const auto begin = [&](int hours) {
    liveOps->isRunning = true;
    liveOps->event->end = clock->utc + TimeSpan::fromDays(1) + TimeSpan::fromHours(hours);
    goOn();
  };
  const auto isOfEvent = [&] { return EventOf(quest(1).definition()) != nullptr; };
  begin(23);
  EXPECT_FALSE(isOfEvent()) << "it would be gone too soon";
  begin(30);
  ASSERT_TRUE(isOfEvent());
  // Not loaded means that nothing is known about the event yet, which is no reason to remove its
  // quest.
  liveOps->isRunning = liveOps->isLoaded = false;
  pass(TimeSpan::fromSeconds(2));
  EXPECT_TRUE(isOfEvent()) << "as the game starts, no event is there yet";
  liveOps->isLoaded = true;
  // Finished before the manager learns that the event is over, so the quest stays until it is
  // claimed.
  finish(1);
  pass(TimeSpan::fromSeconds(2));
  EXPECT_EQ(quest(1).state(), QuestState::Complete) << "what was done can still be taken";
  finish(0), finish(2), finish(3);
  for (size_t i = 0; i < 4; ++i) claim(i);
  // Once claimed, the event's quest gives way to an ordinary one in the same place. The list keeps
  // its four quests, and the day isn't counted again.
  pass(TimeSpan::fromSeconds(2));
  ASSERT_FALSE(isOfEvent());
  ASSERT_EQ(quests->quests().size(), 4u);
  EXPECT_EQ(days(), 1) << "the day counted already";

  quest(1).AddProgress(1);
  killAndStart();
  EXPECT_FALSE(isOfEvent());
  EXPECT_EQ(quest(1).progress(), 1);
  // Finishing the replacement completes all four for a second time, but the gift of the day was
  // already paid.
  finish(1), claim(1);
  EXPECT_EQ(paid["DayCompletion " + idOfDay("")], 1);
}

}  // namespace
}  // namespace mirrowen
