/*
 * Follows single events through announcement, start, play, payment and end, and disturbs them at
 * chosen moments. The fixture delivers schedules as text in the title data. A test then moves the
 * time with goTo, earns points with score, and reads the outcome from the running event, the
 * boards, the balances and the save. Changes to schedules or content are followed by restartGame
 * where the managers have to be built from them again. A restart also replaces the event's
 * objects, so features are fetched again afterwards, and tests that examine a run after its end
 * hold a Ref to it.
 */
#include "board/GameEntityDtoUtil.h"
#include "board/managers/GridManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/rules/EntityCleanupSolver.h"
#include "content/data/conditions/DateConditions.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/liveops/LeaderboardRewardSettings.h"
#include "content/data/liveops/LiveOpContentComponents.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/liveops/MilestonePoolDefinitions.h"
#include "content/data/liveops/SmallLiveOpFeatures.h"
#include "content/data/liveops/TrackerFeatureDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/orders/PlayerLevels.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/framework/VeskItemUtil.h"
#include "economy/RewardEvents.h"
#include "engine/Preferences.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "liveops/features/FeatureProcessorWrapper.h"
#include "liveops/features/GoalListFeatures.h"
#include "liveops/features/LiveOpFeatures.h"
#include "liveops/features/MilestonePoolLiveOpFeature.h"
#include "liveops/features/QuestFeatures.h"
#include "liveops/features/SeasonPassLiveOpFeature.h"
#include "meta/ITutorialManager.h"
#include "meta/notifications/LocalNotificationManager.h"
#include "meta/quests/Quest.h"
#include "save/ModelManager.h"
#include "save/records/board/BoardItemSaveRecords.h"
#include "save/records/economy/LiveOpEventRecord.h"
#include "save/records/economy/LiveOpFeatureSaveRecords.h"
#include "save/records/economy/LiveOpOccurrenceAndExecutionRecords.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "support/EventGame.h"
#include "support/NoFiles.h"
#include "support/Phone.h"
#include "support/StoreGame.h"
#include "support/TemporaryFolder.h"

namespace mirrowen {
namespace {

// The toy workshop is delivered for five days from the tenth on, and announced a day before.
class LiveOpsManagerTest : public EventGame {
 protected:
  LiveOpsManagerTest() { deliver("workshop", "toyWorkshop", DateTime(2026, 1, 10), DateTime(2026, 1, 15)); }

  // What is delivered by that name, with a change.
  void redeliver(const std::string& name, const std::function<void(ScheduleDeliveryData&)>& change) {
    // The text is a reference into the title data, so the write below changes the delivery itself.
    // The name must have been delivered before, or there would be an empty text to read. The
    // restart comes last so that the managers read the changed version.
    std::string& text = titleData->all["liveOpSchedule:" + name];
    ScheduleDeliveryData schedule;
    VeskJson::Read(schedule, text);
    change(schedule);
    text = VeskJson::Write(schedule);
    restartGame();
  }
};

TEST_F(LiveOpsManagerTest, AnEventIsAnnouncedPlayedPaidAndOver) {
  goTo(DateTime(2026, 1, 8, 23));
  EXPECT_FALSE(event());
  goTo(DateTime(2026, 1, 9, 1));
  ASSERT_EQ(phase(), LiveOpPhaseId::Foreshadowing);
  const std::string run = event()->instanceId();
  // Points scored during the announcement must not be saved up for the start.
  score(5);
  EXPECT_EQ(goals().GetTotalProgress(), 0) << "it hasn't begun";
  const auto mayClaimPoints = [&](const RewardItem& points) {
    return event()->TryGetFeatureProcessor<IBoardPointsLiveOpFeature>()->MayClaim(points);
  };
  EXPECT_FALSE(mayClaimPoints(*make<RewardItemLiveOpToyshopPoint>()));

  goTo(DateTime(2026, 1, 10, 1));
  ASSERT_EQ(phase(), LiveOpPhaseId::Running);
  EXPECT_TRUE(boards->GetBoard(run)) << "it is played on a board of its own";
  EXPECT_TRUE(mayClaimPoints(*make<RewardItemLiveOpToyshopPoint>()));
  EXPECT_FALSE(mayClaimPoints(*make<RewardItemLiveOpEventPoint>())) << "of another event";
  // Ten of the 25 points fill the first goal, and the other 15 go over into the second.
  score(25);  // the first goal wants 10, the second 20
  EXPECT_EQ(goals().CurrentGoal()->GetCompletedAmount(), 15);
  EXPECT_EQ(event()->GetBreadcrumbNotifications(), 1) << "its button tells of the prize";
  const float energy = balance(CurrencyId::Energy);
  // A prize that can't be given must stay due. The balance was read before this attempt, so the
  // check for 15 more below would also notice a part that was paid here.
  failToGive(goals().ActiveGoal()->reward()->m_rewardItems,
             [this] { EXPECT_FALSE(goals().AwardCompleteGoal()); });
  EXPECT_TRUE(goals().AwardCompleteGoal());
  EXPECT_EQ(balance(CurrencyId::Energy), energy + 15);
  EXPECT_FALSE(goals().AwardCompleteGoal());
  EXPECT_EQ(event()->GetBreadcrumbNotifications(), 0);
  // The second goal had 15 of 20. Ten more fill it and leave 5 for the third, which is the number
  // expected after the restart.
  score(10);  // reached, but never collected
  play();

  restartGame();
  ASSERT_EQ(phase(), LiveOpPhaseId::Running);
  EXPECT_EQ(event()->instanceId(), run);
  EXPECT_EQ(goals().CurrentGoal()->GetCompletedAmount(), 5);
  EXPECT_TRUE(boards->GetBoard(run)->boardOwner());
  score(2);
  EXPECT_EQ(goals().CurrentGoal()->GetCompletedAmount(), 7) << "it still counts";

  goTo(DateTime(2026, 1, 16));
  EXPECT_FALSE(event());
  EXPECT_FALSE(boards->GetBoard(run));
  // The second goal's prize was never collected, so the end pays it. It lands in the queue of the
  // ordinary board, because the event's own board is gone by then.
  EXPECT_EQ(boards->defaultBoardManager()->itemQueue()->GetAllItems().size(), 1u) << "a croissant was due";
  const auto results = liveOps->GetResults(*CMS::liveOps()->m_eventIds->GetById("Toyshop"));
  ASSERT_EQ(results.size(), 1u);
  // The result is filed under the day on which the date began, written as one number: 10 January
  // 2026 gives 20260110.
  EXPECT_EQ(results[0]->m_trackingId, 20260110);
  EXPECT_EQ(dynamic_cast<const LiveOpResultGoalDto&>(*results[0]).m_milestoneReached, 2);

  // The twelfth lies within the event's dates. Only the memory that this date was played keeps it
  // from coming up again.
  clock->utc = DateTime(2026, 1, 12);  // not even by a clock that was set back
  services->serverTime = clock->utc;
  restartGame();
  play();
  EXPECT_FALSE(event());
}

// A lesson that wants no event to come up.
struct Lesson : Object, ITutorialManager {
  bool IsTutorialCompleted(const CmsId&) const override { return false; }
  bool IsBlockingLiveOps() const override { return isRunning; }
  bool IsLiveOpAllowed(const LiveOpEventId*) const override { return !isRunning; }
  bool MayShowLiveOp(const LiveOpEventId*) const override { return !isAboutAnother; }
  // One switch holds events back altogether. The other only keeps them from being shown, so a test
  // can tell an event that may not go on from one that may not introduce itself.
  bool isRunning = true, isAboutAnother = false;
};

// Walks through the points at which a lesson can hold an event up. While the lesson runs, the
// event isn't announced, and once announced it doesn't go on although its date has come. A lesson
// about something else lets it reach the starting phase, but not the running one, since it has to
// introduce itself in between.
TEST_F(LiveOpsManagerTest, ItWaitsForLessons) {
  const auto lesson = make<Lesson>();
  Injection::Map<ITutorialManager>(lesson);
  goTo(DateTime(2026, 1, 9, 12));
  EXPECT_FALSE(event());
  lesson->isRunning = false;
  play();
  ASSERT_EQ(phase(), LiveOpPhaseId::Foreshadowing);
  lesson->isRunning = true;
  goTo(DateTime(2026, 1, 11));
  EXPECT_EQ(phase(), LiveOpPhaseId::Foreshadowing);
  lesson->isRunning = false;
  lesson->isAboutAnother = true;
  play();
  EXPECT_EQ(phase(), LiveOpPhaseId::Starting) << "nothing is shown in the middle of a lesson about another";
  lesson->isAboutAnother = false;
  play();
  EXPECT_EQ(phase(), LiveOpPhaseId::Running);
}

// Where nobody else orders anything, what customers pay leads to each goal, and to its end.
TEST_F(LiveOpsManagerTest, OrdersReachTheirGoals) {
  for (const LiveOpEventDefinition& event : *CMS::liveOps()->m_eventDefinitions) {
    const auto* list = event.TryGetLogicFeatureDefinition<CollectionGoalListLiveOpFeatureDefinition>();
    // An event without such a list gives an empty one to loop over. The decltype only names the
    // type and doesn't evaluate the null pointer.
    for (const Ref<CollectionGoalDefinition>& goal : list ? list->m_goals : decltype(list->m_goals)()) {
      // Where orders are also made up during play, the goal can be reached through those, so the
      // fixed orders need not add up.
      if (goal->m_board_proceduralOrdersMode != PlayerLevelProceduralOrderMode::Disabled) continue;
      int64_t pay = 0;
      for (const auto& order : goal->m_board_predefinedOrders)
        pay += dynamic_cast<const CustomerOrderDefinition&>(*order).m_coinReward;
      // The sum has to be equal and not just large enough: with less the goal couldn't be reached,
      // and with more there would be orders left over after it.
      EXPECT_EQ(pay, goal->m_targetAmount) << event.m_Id;
    }
  }
}

// As where the content or its conditions have changed.
TEST_F(LiveOpsManagerTest, FeaturesThatAreMadeAnewGoOn) {
  goTo(DateTime(2026, 1, 11));
  score(3);
  // The features that are replaced must stop listening. If they went on, the four points scored
  // next would count twice and give 11 in place of 7.
  liveOps->ReinitialiseEvents();
  EXPECT_EQ(goals().CurrentGoal()->GetCompletedAmount(), 3);
  score(4);
  EXPECT_EQ(goals().CurrentGoal()->GetCompletedAmount(), 7) << "counted once";

  score(3);
  // The points now stand at 3 + 4 + 3 = 10, just what the first goal wants. Doubling its target to
  // 20 afterwards mustn't take the prize away again.
  CMS::liveOps()
      ->m_eventDefinitions->GetById("toyWorkshop")
      ->TryGetLogicFeatureDefinition<CollectionGoalListLiveOpFeatureDefinition>()
      ->m_goals[0]
      ->m_targetAmount *= 2;
  liveOps->ReinitialiseEvents();
  EXPECT_TRUE(goals().AwardCompleteGoal()) << "what was reached stays reached";
}

// Such as one that a wrong clock had ended, or a fair on the day on which it only sells.
TEST_F(LiveOpsManagerTest, AnEventThatIsTakenUpAgainCountsOnce) {
  goTo(DateTime(2026, 1, 11));
  // Turning the phase off has to undo what turning it on has done. A listener left over from the
  // first time would make 6 of the 3 points.
  event()->GetCurrentPhase()->Deactivate();
  event()->GetCurrentPhase()->Activate();
  score(3);
  EXPECT_EQ(goals().CurrentGoal()->GetCompletedAmount(), 3);
}

TEST_F(LiveOpsManagerTest, WhatAnEventShowsIsSeenToItsEnd) {
  // Stands for a popup that the player hasn't closed. It does nothing when it is run, so it stays
  // open until End is called, which the using line makes reachable for the test.
  struct Page : AbstractQueueItem {
    void Execute() override {}
    void OnCancel() override { End(); }
    using AbstractQueueItem::End;
  };
  goTo(DateTime(2026, 1, 14, 23));
  const auto page = make<Page>();
  // The page belongs to the phase's own control, so the phase knows that something is still being
  // shown. The date passes with the page open, and only after it is closed does the next round
  // finish the event.
  event()->GetCurrentPhase()->actionControl.SetPendingAction(page);
  play();
  goTo(DateTime(2026, 1, 15, 1));
  EXPECT_TRUE(page->isRunning());
  page->End();
  play();
  EXPECT_FALSE(event());
}

TEST_F(LiveOpsManagerTest, ABoardThatGotLostIsSetUpAnew) {
  goTo(DateTime(2026, 1, 11));
  const std::string run = event()->instanceId();
  // Only the board of the running game is removed, while the event itself goes on. The restart
  // then has to notice that the event has none, and make one under the same id.
  boards->RemoveBoard(run);
  restartGame();
  EXPECT_TRUE(boards->GetBoard(run));
}

TEST_F(LiveOpsManagerTest, ThePhoneTellsOfItsTwoEnds) {
  // The phone, the preferences and the notification manager have to be in place before time moves,
  // since bookings are made as the event changes its state.
  Phone phone;
  services->notifications = &phone.notifications();
  Injection::Map<Preferences>(make<Preferences>(phone.folder.path / "preferences.json"));
  Injection::Map<LocalNotificationManager>();
  const auto times = [&] {
    std::vector<DateTime> times;
    for (const auto& notification : phone.booked()) times.push_back(notification.time);
    return times;
  };
  // The second message is due four hours before the end: the event is over at midnight on the
  // fifteenth, so it comes at 20:00 on the fourteenth.
  const DateTime begins(2026, 1, 10), isNearlyOver(2026, 1, 14, 20);
  goTo(DateTime(2026, 1, 9, 1));
  EXPECT_EQ(times(), (std::vector{begins, isNearlyOver}));
  goTo(DateTime(2026, 1, 11));
  // The bookings are wiped to show that the restart makes them anew. The event has begun by then,
  // so only the message about its end may come back.
  phone.notifications().ClearAllNotifications();
  restartGame();
  EXPECT_EQ(times(), std::vector{isNearlyOver});
  score(100000);
  while (goals().AwardCompleteGoal()) {
  }
  play();
  EXPECT_TRUE(times().empty()) << "there is nothing left to hurry for";
  // The phone is a local variable and ends before the fixture does, so the services mustn't keep a
  // pointer to it.
  services->notifications = nullptr;
}

// Three points don't reach the first goal, which wants 10, so no prize is due. The purse on the
// event's board is then the only reason for the coins to grow, by 4, when the board is cleared at
// the end.
TEST_F(LiveOpsManagerTest, WhatLiesOnItsBoardIsPaidForAtTheEnd) {
  Injection::Map<EntityCleanupSolver>(make<EntityCleanupSolver>(*contexts));
  goTo(DateTime(2026, 1, 11));
  score(3);
  const Ref<GameEntityDto> purse = GameEntityDtoUtil::CreateGameEntityDto(std::string("purse"));
  // The purse needs a position component, since it is to lie on the grid and not wait in the
  // queue.
  purse->m_components = {make<GridPositionComponentDto>()};
  boards->GetBoard(event()->instanceId())->grid()->SetGameEntityDtos({purse});
  const float coins = balance(CurrencyId::Coins);
  goTo(DateTime(2026, 1, 16));
  EXPECT_FALSE(event());
  EXPECT_EQ(balance(CurrencyId::Coins), coins + 4);
}

// The time from the server counts only while it is less than five minutes old. At exactly five
// minutes nothing begins, and at 299 seconds the event starts. At the end the same rule holds the
// phase in WaitingToComplete until a fresh answer comes.
TEST_F(LiveOpsManagerTest, NothingBeginsOrEndsByTheDevicesClock) {
  services->sinceRefresh = TimeSpan::fromMinutes(5);
  goTo(DateTime(2026, 1, 11));
  EXPECT_FALSE(event());
  services->sinceRefresh = TimeSpan::fromSeconds(299);
  play(40);
  ASSERT_EQ(phase(), LiveOpPhaseId::Running);
  services->sinceRefresh = TimeSpan::fromMinutes(5);
  goTo(DateTime(2026, 1, 16));
  EXPECT_EQ(event()->GetCurrentPhase()->state(), LiveOpPhaseState::WaitingToComplete);
  services->sinceRefresh = {};
  play();
  EXPECT_FALSE(event());
}

// The phone's clock is days ahead, and there is no connection to say so.
TEST_F(LiveOpsManagerTest, AnAnnouncedEventDoesntBeginByAWrongClock) {
  goTo(DateTime(2026, 1, 9, 12));
  ASSERT_EQ(phase(), LiveOpPhaseId::Foreshadowing);
  // Without a server time there is only the phone's clock, which now stands after the end of the
  // event. Had it been believed, the event would have gone through its phases and couldn't be back
  // in the announcement below.
  services->serverTime.reset();
  goTo(DateTime(2026, 1, 20));
  clock->utc = DateTime(2026, 1, 9, 13);
  services->serverTime = clock->utc;
  play();
  EXPECT_EQ(phase(), LiveOpPhaseId::Foreshadowing);
}

TEST_F(LiveOpsManagerTest, ARunningEventOutlivesItsDelivery) {
  goTo(DateTime(2026, 1, 11));
  score(3);
  play();
  // With the delivery gone, only the save can still say which event this is and when it ends. The
  // end date checked below therefore has to have been stored with the run.
  titleData->all.clear();
  restartGame();
  ASSERT_EQ(phase(), LiveOpPhaseId::Running);
  EXPECT_EQ(goals().CurrentGoal()->GetCompletedAmount(), 3);
  EXPECT_EQ(event()->GetEndDate(), DateTime(2026, 1, 15));
  goTo(DateTime(2026, 1, 16));
  EXPECT_FALSE(event());
}

// Such a save names a schedule of the content, which says no more than which event it was.
TEST_F(LiveOpsManagerTest, AnEventOfTheOldCalendarIsPaidAndOver) {
  const auto schedule = make<LiveOpCalendarSchedule>();
  schedule->setId("oldCalendar");
  schedule->setGuid(Guid::unique());
  schedule->m_eventDefinition.setValue(CMS::liveOps()->m_eventDefinitions->GetById("toyWorkshop"));
  CMS::liveOps()->m_legacyEventSchedule->Add(schedule);
  goTo(DateTime(2026, 1, 11));
  score(10);  // a croissant is due
  play();
  titleData->all.clear();
  // The save is changed by hand into the older form: without the data of the date, and with the
  // name of a schedule that stands in the content table. The delivery is removed as well, so
  // nothing else can supply an end date.
  const Ref<LiveOpEventDto> saved = player->liveOps.GetLiveOpEvents()[0];
  saved->m_iterationData.reset();
  saved->m_occurence->m_scheduleId = "oldCalendar";
  const float energy = balance(CurrencyId::Energy);
  restartGame();
  play();
  EXPECT_FALSE(event());
  // The ten points had filled the first goal, so its 15 energy has to be paid although the run
  // can't be continued.
  EXPECT_EQ(balance(CurrencyId::Energy), energy + 15);
  EXPECT_EQ(liveOps->GetResults(*CMS::liveOps()->m_eventIds->GetById("Toyshop")).size(), 1u);
}

// Both schedules bring the same event, and their dates overlap from the eleventh to the fifteenth.
// The one that runs keeps its place, and the clash is noted in the preferences. The second isn't
// lost: it begins when the first is over and keeps its own end on the twentieth.
TEST_F(LiveOpsManagerTest, TwoDatesOfAFamilyDontRunAtOnce) {
  TemporaryFolder folder;
  const auto preferences = make<Preferences>(folder.path / "preferences.json");
  // Mapped before the clash occurs, because the note about it is written to these preferences.
  Injection::Map<Preferences>(preferences);
  deliver("another", "toyWorkshop", DateTime(2026, 1, 11), DateTime(2026, 1, 20));
  restartGame();
  goTo(DateTime(2026, 1, 9, 12));
  goTo(DateTime(2026, 1, 12));
  restartGame();
  play();
  EXPECT_EQ(liveOps->runningEvents().size(), 1u);
  EXPECT_EQ(preferences->getText("liveOpClashReport|another|toyWorkshop"), "reported");
  goTo(DateTime(2026, 1, 16));
  play();
  ASSERT_TRUE(event()) << "then the other one has its time";
  EXPECT_EQ(event()->GetEndDate(), DateTime(2026, 1, 20));
}

TEST_F(LiveOpsManagerTest, WhoWasAwayForItsAnnouncementBeginsAtNothingToo) {
  titleData->all.clear();
  deliver("island", "island", DateTime(2026, 1, 10), DateTime(2026, 1, 15));
  restartGame();
  // The points are given before the event exists, and the leap to the eleventh passes over the
  // announcement. Leftover points must be cleared at the start all the same, or the event would
  // begin with 98.
  give(CurrencyId::LiveOpEventPoints, 98);  // found on the last visit
  goTo(DateTime(2026, 1, 11));
  ASSERT_EQ(phase(), LiveOpPhaseId::Running);
  EXPECT_EQ(balance(CurrencyId::LiveOpEventPoints), 0);
}

// The morning after a week away would be full of them.
TEST_F(LiveOpsManagerTest, AtEachVisitOneEventIntroducesItself) {
  deliver("fair", "toyFair", DateTime(2026, 1, 10), DateTime(2026, 1, 15));
  deliver("island", "island", DateTime(2026, 1, 10), DateTime(2026, 1, 15));
  restartGame();
  goTo(DateTime(2026, 1, 11));
  // The loop counts visits, each ended by the restart. All three events are there from the first
  // visit on, but just one more of them reaches the running phase each time: one, then two, then
  // three.
  for (int known = 1; known <= 3; ++known) {
    play();
    EXPECT_EQ(liveOps->runningEvents().size(), 3u) << "all have their buttons";
    EXPECT_EQ(std::ranges::count(liveOps->runningEvents(),
                                 LiveOpPhaseId::Running,
                                 [](const auto& event) { return event->GetCurrentPhase()->phaseId(); }),
              known);
    restartGame();
  }
}

// Two events of different families run side by side and pass their end in one leap. The 30 points
// have filled the workshop's goals of 10 and 20 and nothing was collected, so the energy must rise
// through the payment at the end. Neither event may hold up the other.
TEST_F(LiveOpsManagerTest, EventsThatEndTogetherAllPay) {
  deliver("island", "island", DateTime(2026, 1, 10), DateTime(2026, 1, 15));
  restartGame();
  goTo(DateTime(2026, 1, 11));
  play(60);  // until both have introduced themselves
  ASSERT_EQ(liveOps->runningEvents().size(), 2u);
  score(30);
  give(CurrencyId::LiveOpEventPoints, 6);
  const float energy = balance(CurrencyId::Energy);
  pass(DateTime(2026, 1, 16) - clock->utc);
  play(25);
  EXPECT_FALSE(liveOps->farewells.HaveBegun()) << "it is said at once";
  EXPECT_TRUE(liveOps->runningEvents().empty());
  EXPECT_GT(balance(CurrencyId::Energy), energy);
}

TEST_F(LiveOpsManagerTest, ABrokenEventSpoilsNoOther) {
  deliver("gift", "gift", DateTime(2026, 1, 10), DateTime(2026, 1, 12));
  restartGame();
  // The listener throws for the workshop only, in the middle of its start. That event must drop
  // out without taking the gift along, which is due at the same time. The title data is just the
  // owner of the subscription.
  liveOps->onEventStarted.add(*titleData, [](ILiveOpEvent& event) {
    if (event.LiveOpId()->m_Id == "Toyshop") throw std::runtime_error("broken");
  });
  goTo(DateTime(2026, 1, 11));
  play();
  ASSERT_EQ(liveOps->runningEvents().size(), 1u);
  EXPECT_EQ(event()->LiveOpId()->m_Id, "Gift");
}

TEST_F(LiveOpsManagerTest, PointsCanBeTakenBack) {
  goTo(DateTime(2026, 1, 11));
  auto& tracker = *event()->TryGetFeatureProcessor<TrackerLiveOpFeature>();
  score(30);  // two goals
  // The 30 points had filled the goals of 10 and 20. Taking 25 back leaves 5, so the current goal
  // is the first one again.
  tracker.onTrackerUpdate.raise(-25);
  EXPECT_EQ(goals().CurrentGoal()->goalIndex(), 0);
  EXPECT_EQ(goals().CurrentGoal()->GetCompletedAmount(), 5);
  // Far more than all goals want, so there is no current goal any more. The progress text must
  // still be available in that state.
  score(100000);
  EXPECT_FALSE(goals().CurrentGoal());
  EXPECT_FALSE(goals().GetProgressString(0).empty());
  tracker.onTrackerUpdate.raise(-20);
  EXPECT_FALSE(goals().CurrentGoal()) << "they had counted for nothing";
  // About a hundred thousand points were scored, and this takes twice as many away. The total
  // stops at zero and doesn't become negative.
  tracker.onTrackerUpdate.raise(-200000);
  EXPECT_EQ(goals().GetTotalProgress(), 0);
}

TEST_F(LiveOpsManagerTest, PointsThatCantBeGivenSayWhy) {
  // Tries to give points to an event of the family and returns the first error that is reported,
  // or an empty text. The list of errors is cleared before each attempt, so an earlier refusal
  // can't be taken for the new one.
  const auto refusal = [this](const char* family) {
    const auto points = make<RewardItemLiveOpPoints>();
    points->m_LiveOpId = CmsId(*CMS::liveOps()->m_eventIds->GetById(family)).ToString();
    console.errors.clear();
    rewards->ApplyReward(ApplyRewardData({points}));
    return console.errors.empty() ? "" : console.errors[0];
  };
  EXPECT_NE(refusal("Toyshop").find("LiveOp does not exist!"), std::string::npos);
  // In the announcement the event exists already but takes no points yet, so the reason differs
  // from that for an event which isn't there.
  goTo(DateTime(2026, 1, 9, 12));
  ASSERT_EQ(phase(), LiveOpPhaseId::Foreshadowing);
  EXPECT_NE(refusal("Toyshop").find("!IsRunningEventLogic()"), std::string::npos);
  goTo(DateTime(2026, 1, 11));
  EXPECT_EQ(refusal("Toyshop"), "");
}

// Its content has another version.
TEST_F(LiveOpsManagerTest, AScheduleWithoutItsEventIsToldOfOnce) {
  deliver("ghost", "neverHeardOf", DateTime(2026, 1, 10), DateTime(2026, 1, 15));
  restartGame();
  goTo(DateTime(2026, 1, 11));
  // The schedule is looked at again in later rounds, but the message must stand in the log exactly
  // once.
  EXPECT_EQ(std::ranges::count(console.messages,
                               "Trying to start occurrence for ghost but event definition is null"),
            1);
}

TEST_F(LiveOpsManagerTest, PointsMayPayInAnotherCurrency) {
  // The feature is added to the content before the event begins, so that the run is built with it.
  // Each of the 30 points then also pays one star.
  const auto pay = make<IncrementCurrencyLiveOpFeatureDefinition>();
  pay->m_rewardCurrency = CurrencyId::Stars;
  CMS::liveOps()->m_eventDefinitions->GetById("toyWorkshop")->m_featureComponents.push_back(pay);
  goTo(DateTime(2026, 1, 11));
  score(30);
  EXPECT_EQ(balance(CurrencyId::Stars), 30);
}

// The workshop and the event that it is based on each have goals and a price of a star. Neither says which
// points the goals want.
class OwnFeaturesTest : public LiveOpsManagerTest {
 protected:
  OwnFeaturesTest() {
    const auto& rows = *CMS::liveOps()->m_eventDefinitions;
    LiveOpEventDefinition &base = *rows.GetById("workshop"), &own = *rows.GetById("toyWorkshop");
    for (const auto& feature : base.m_featureComponents) {
      auto* goals = dynamic_cast<CollectionGoalListLiveOpFeatureDefinition*>(feature.get());
      if (!goals) continue;
      // The name is cleared before the copy is made, so neither list has one. They can then only
      // be matched by their kind, which is what decides that the event's own list replaces the
      // inherited one.
      goals->m_featureId = {};
      const auto fewer = VeskItemUtil::Duplicate(*goals);
      // Two goals mark the event's own list, so the number of goals tells which of the two lists
      // is in use.
      fewer->m_goals.resize(2);
      own.m_featureComponents.push_back(fewer);
    }
    // The prices differ for the same reason: 5 coins show that the event's own feature is in use,
    // and 100 would show that of its base. The base gets its feature only after the loop over its
    // features is finished.
    for (const auto& [event, coins] : {std::pair{&base, 100}, std::pair{&own, 5}}) {
      const auto stars = make<CoinDonationLiveOpFeatureDefinition>();
      stars->m_coinDonationSettings = make<CoinDonationSettings>();
      stars->m_coinDonationSettings->m_costLevel = {coins};
      stars->m_coinDonationSettings->m_convertedReward = {CreateCurrencyReward(CurrencyId::Stars, 1)};
      event->m_featureComponents.push_back(stars);
    }
  }
};

TEST_F(OwnFeaturesTest, TakeThePlaceOfThoseOfItsBase) {
  goTo(DateTime(2026, 1, 11));
  score(3);
  EXPECT_EQ(goals().Goals().size(), 2u);
  // If the base's list were also at work, the points could count for both. Three points in a list
  // of two goals show that only one of them is there.
  EXPECT_EQ(goals().CurrentGoal()->GetCompletedAmount(), 3);
  EXPECT_EQ(event()->TryGetFeatureProcessor<CoinDonationLiveOpFeature>()->GetCostForStarDonation(), 5);
}

TEST_F(OwnFeaturesTest, StarsCostCoinsOnceTheyAreThere) {
  goTo(DateTime(2026, 1, 11));
  auto& exchange = *event()->TryGetFeatureProcessor<CoinDonationLiveOpFeature>();
  // A star costs 5 coins here. The failed attempt must leave all 9, the first real one leaves 4,
  // and the second can't be paid for. So two calls give one star.
  setBalance(CurrencyId::Coins, 9);
  failToGive(event()
                 ->eventDefinition()
                 .TryGetLogicFeatureDefinition<CoinDonationLiveOpFeatureDefinition>()
                 ->m_coinDonationSettings->m_convertedReward,
             [&] { exchange.Exchange(world->root()); });
  EXPECT_EQ(balance(CurrencyId::Coins), 9);
  for (int i = 0; i < 2; ++i) exchange.Exchange(world->root());
  EXPECT_EQ(balance(CurrencyId::Coins), 4);
  EXPECT_EQ(balance(CurrencyId::Stars), 1);
}

// The start adds 50 arcade energy, and the end takes away what wasn't used. As nothing is spent
// here, the balance comes back to just what it was before the event.
TEST_F(LiveOpsManagerTest, AFairBringsItsEnergyAndTakesWhatIsLeft) {
  titleData->all.clear();
  deliver("fair", "toyFair", DateTime(2026, 1, 10), DateTime(2026, 1, 15));
  restartGame();
  const float before = balance(CurrencyId::ArcadeEnergy);
  goTo(DateTime(2026, 1, 11));
  EXPECT_EQ(balance(CurrencyId::ArcadeEnergy), before + 50);
  goTo(DateTime(2026, 1, 17));
  EXPECT_FALSE(event());
  EXPECT_EQ(balance(CurrencyId::ArcadeEnergy), before);
}

TEST_F(LiveOpsManagerTest, AFairMayBeginWithItsShop) {
  titleData->all.clear();
  // The phases before the running one are removed from the content before the event is delivered.
  // The loop relies on the definition having a running phase, since it would otherwise empty the
  // list and look at the front of nothing.
  auto& phases = CMS::liveOps()->m_eventDefinitions->GetById("toyFair")->m_phases;
  while (!dynamic_cast<const RunningPhaseDefinition*>(phases.front().get())) phases.erase(phases.begin());
  deliver("fair", "toyFair", DateTime(2026, 1, 10), DateTime(2026, 1, 15));
  restartGame();
  goTo(DateTime(2026, 1, 11));
  EXPECT_EQ(phase(), LiveOpPhaseId::Running);
}

// The first two goals each give something for the town, which nobody collects. How much of it waits there?
class ThingsForTownTest : public LiveOpsManagerTest {
 protected:
  // Gives the first two goals a thing for the town each, plays past both without collecting, and
  // returns how many things wait after the end. It has to be called before the event begins,
  // because it changes the definitions from which the run is made.
  size_t playFor(RewardBehaviour behaviour) {
    auto thing = CMS::content()->m_shopItems->begin();
    auto& event = *CMS::liveOps()->m_eventDefinitions->GetById("toyWorkshop");
    // The behaviour and the goals may be defined by a base, so the inherited features are searched
    // as well.
    for (const Ref<AbstractLiveOpFeatureDefinition>& feature : event.GetFeatureDefinitionsInherited()) {
      if (auto* rewards = dynamic_cast<RewardBehaviourLiveOpFeatureDefinition*>(feature.get()))
        rewards->m_rewardBehaviour = behaviour;
      auto* list = dynamic_cast<CollectionGoalListLiveOpFeatureDefinition*>(feature.get());
      // The condition also covers features that aren't a goal list. The shop item moves on with
      // each goal, so that the two prizes are different things.
      for (size_t i = 0; list && i < 2; ++i, ++thing) {
        const auto item = make<RewardItemShopItem>();
        item->m_shopItem.setValue(&*thing);
        list->m_goals[i]->m_reward = make<RewardDefinition>();
        list->m_goals[i]->m_reward->m_rewardItems = {item};
      }
    }
    goTo(DateTime(2026, 1, 11));
    // Thirty points fill the goals of 10 and 20, so both prizes are due when the event ends.
    score(30);
    goTo(DateTime(2026, 1, 16));
    return player->pendingMetaRewardsModel.Items().size();
  }
};
TEST_F(ThingsForTownTest, AllOfThemWaitThere) { EXPECT_EQ(playFor(RewardBehaviour::EachGoal), 2u); }
// Both goals are reached here too, but only the prize of the higher one is paid, so one thing
// waits in place of two.
TEST_F(ThingsForTownTest, SoDoesThatOfTheHighestGoal) {
  EXPECT_EQ(playFor(RewardBehaviour::HighestGoal), 1u);
}

// The player has reinstalled the game, or the device has tidied up.
class MissingFilesTest : public LiveOpsManagerTest {
 protected:
  MissingFilesTest() {
    const auto packages = make<AssetPackageLiveOpComponent>();
    packages->m_hasPersistentAssets = PersistentAssetType::Map;
    workshop.m_dataComponents.push_back(packages);
  }
  // The download manager without files is mapped after the base has made its managers, so it takes
  // the place of theirs. The switch is read only here, which is why the tests set it first and
  // then restart.
  void makeManagers() override {
    LiveOpsManagerTest::makeManagers();
    if (isMissing) Injection::Map<IPackageDownloadManager>(noFiles);
  }
  LiveOpEventDefinition& workshop = *CMS::liveOps()->m_eventDefinitions->GetById("toyWorkshop");
  const Ref<NoFiles> noFiles = make<NoFiles>();
  bool isMissing = false;
};

TEST_F(MissingFilesTest, NoEventBeginsWithoutThem) {
  isMissing = true;
  restartGame();
  goTo(DateTime(2026, 1, 11));
  EXPECT_FALSE(event());
  // The manager without files keeps the event it was asked for. That shows that the event was held
  // back for its files and a download was requested.
  EXPECT_EQ(noFiles->wanted, &workshop);
}

// The event is over and no longer delivered, so neither a run nor a schedule asks for its files.
// Its map assets are marked as persistent, though, and the restart has to fetch them again.
TEST_F(MissingFilesTest, WhatAnEventHasLeftInTownIsFetchedAgain) {
  goTo(DateTime(2026, 1, 11));
  score(3);
  goTo(DateTime(2026, 1, 16));
  titleData->all.clear();
  isMissing = true;
  restartGame();
  EXPECT_EQ(noFiles->wanted, &workshop);
}

// Three kinds of bad delivery stand beside the good one: text that isn't JSON, a template of an
// unsuitable type, and the same schedule under a second key. The first two must be passed over,
// and the third mustn't start the event twice.
TEST_F(LiveOpsManagerTest, ABrokenScheduleSpoilsNoOther) {
  titleData->all["liveOpSchedule:a"] = "{ no schedule";
  titleData->all["liveOpSchedule:b"] = R"({"m_template": {"$type": "PlayerModelDto"}, "m_occurrences": []})";
  titleData->all["liveOpSchedule:zzz"] = titleData->all["liveOpSchedule:workshop"];  // the same once more
  restartGame();
  goTo(DateTime(2026, 1, 11));
  EXPECT_EQ(liveOps->runningEvents().size(), 1u);
}

// Then there is no end after which more of it could count once again.
TEST_F(LiveOpsManagerTest, ALastGoalMayGoOnForever) {
  const auto& parts =
      CMS::liveOps()->m_eventDefinitions->GetById("toyWorkshop")->GetFeatureDefinitionsInherited();
  // The setting is changed on each tracker definition, inherited ones too, before the event
  // begins, since the run is built from them.
  for (const auto& part : parts) {
    if (auto* tracker = dynamic_cast<TrackerLiveOpFeatureDefinition*>(part.get()))
      tracker->m_trackFinalGoalIndefinitely = true;
  }
  goTo(DateTime(2026, 1, 11));
  int ends = 0;
  event()->TryGetFeatureProcessor<CollectionGoalListLiveOpFeature>()->onAllGoalsCompleted.add(
      *world, [&](int64_t) { ++ends; });
  // All points come in one call. Each goal takes what it wants and the last keeps the rest beyond
  // its target, so the sum over the goals is the full amount and nothing is dropped. The list
  // never counts as finished.
  goals().AddProgress(100000);
  int64_t counted = 0;
  for (const ILiveOpGoal* goal : goals().Goals()) counted += goal->GetCompletedAmount();
  EXPECT_EQ(counted, 100000);
  EXPECT_EQ(ends, 0);
}

TEST_F(LiveOpsManagerTest, EventsThatAreSwitchedOffStayInTheSave) {
  goTo(DateTime(2026, 1, 11));
  score(3);
  play();
  const std::string run = event()->instanceId();
  GameFeature& feature = *FeatureModel::GetFeature(GameFeature::LiveOps_Feature);
  // Switched off before the restart, so the managers come up without events. The save must still
  // hold the board, while the running game has none.
  feature.SetRemoteActivationOverride(false);
  restartGame();
  play();
  EXPECT_FALSE(event());
  EXPECT_TRUE(gameplay->boards().GetBoard(run)) << "what lies there is the player's";
  EXPECT_FALSE(boards->GetBoard(run)) << "gifts would land there, and be lost";
  // Switching the feature on again during play brings nothing back, as the event would lack what
  // is set up at the start. Only the next restart continues the run, with its 3 points.
  feature.SetRemoteActivationOverride(true);
  play();
  EXPECT_FALSE(event());  // without its button and its board
  restartGame();
  play();
  ASSERT_EQ(phase(), LiveOpPhaseId::Running);
  EXPECT_EQ(goals().CurrentGoal()->GetCompletedAmount(), 3);
}

// Such as on another phone, whose game has fetched nothing yet.
class OlderContentTest : public LiveOpsManagerTest {
 protected:
  void makeManagers() override {
    auto& events = *CMS::liveOps()->m_eventDefinitions;
    // The definition is taken out or put back before the managers are built, since they read the
    // content at that point. The check with Contains keeps a restart with current content from
    // adding it twice.
    if (isOlder) events.Remove(*workshop);
    if (!isOlder && !events.Contains(*workshop)) events.Add(workshop);
    LiveOpsManagerTest::makeManagers();
  }
  bool isOlder = false;
  // Holds the definition while it is removed from the table, so that the very same one can be
  // added again.
  const Ref<LiveOpEventDefinition> workshop{CMS::liveOps()->m_eventDefinitions->GetById("toyWorkshop")};
};

// An event from newer content is put aside and not ended: its progress, its board and what lies on
// it wait in the save. Meanwhile another event runs and ends, and a gift goes to the ordinary
// board. When the definition is back, the run goes on under its old id.
TEST_F(OlderContentTest, KeepsTheEventsThatItDoesntKnow) {
  // The solver turns what lies on a finished board into payment. It is in place here so that the
  // purse would be gone if the unknown event were treated as over.
  Injection::Map<EntityCleanupSolver>(make<EntityCleanupSolver>(*contexts));
  goTo(DateTime(2026, 1, 11));
  score(3);
  const std::string run = event()->instanceId();
  boards->GetBoard(run)->grid()->SetGameEntityDtos({GameEntityDtoUtil::CreateGameEntityDto("purse")});
  deliver("island", "island", DateTime(2026, 1, 10), DateTime(2026, 1, 12));
  isOlder = true;
  restartGame();
  play();
  ASSERT_EQ(liveOps->runningEvents().size(), 1u);
  ASSERT_NE(event()->instanceId(), run);
  const auto yarn = make<GameEntityLevelLayoutItem>();
  yarn->m_entity.setValue(CMS::gameplay()->m_gameEntities->GetById("yarn"));
  const auto gift = make<RewardItemGameEntity>();
  gift->m_items = {yarn};
  rewards->ApplyReward(ApplyRewardData({gift}));
  // The yarn has to go to the board that can be seen, not to that of the event which is put aside.
  EXPECT_EQ(boards->defaultBoardManager()->itemQueue()->GetAllItems().size(), 1u);
  goTo(DateTime(2026, 1, 13));
  EXPECT_FALSE(event());
  isOlder = false;
  restartGame();
  ASSERT_EQ(liveOps->runningEvents().size(), 1u);
  ASSERT_EQ(event()->instanceId(), run);
  EXPECT_EQ(goals().CurrentGoal()->GetCompletedAmount(), 3);
  EXPECT_EQ(boards->GetBoard(run)->grid()->GetEntityDto().size(), 1u) << "what lies there is the player's";
}

TEST_F(LiveOpsManagerTest, ADateThatIsPlayedBringsNoOtherEvent) {
  goTo(DateTime(2026, 1, 11));
  ASSERT_EQ(phase(), LiveOpPhaseId::Running);
  // Delivers the same name and dates with a different event, while the first one is being played.
  deliver("workshop", "lanternSeason", DateTime(2026, 1, 10), DateTime(2026, 1, 15));
  std::string& schedule = titleData->all["liveOpSchedule:workshop"];
  // The number is the length of the replaced word. If the word weren't in the text, replace would
  // throw, so the test can't pass with an unchanged segment.
  schedule.replace(schedule.find("everybody"), 9, "newcomers");
  restartGame();
  play();
  ASSERT_EQ(liveOps->runningEvents().size(), 1u);
  EXPECT_EQ(event()->eventDefinition().m_Id, "toyWorkshop");
}

// The condition holds until the second of January. The date on the first therefore starts, and the
// one on the tenth doesn't, although both belong to the same kind of event and are delivered in
// the same way.
TEST_F(LiveOpsManagerTest, WhoLeavesASegmentGetsNoMoreOfItsEvents) {
  titleData->all.clear();
  const auto untilTheSecond = make<CurrentDateCondition>();
  untilTheSecond->m_compare = DateConditionComparison::BeforeDate;
  untilTheSecond->m_date = DateTime(2026, 1, 2);
  for (const int day : {1, 10}) {
    deliver(std::to_string(day),
            "toyWorkshop",
            DateTime(2026, 1, day),
            DateTime(2026, 1, day + 1),
            untilTheSecond);
  }
  goTo(DateTime(2026, 1, 1, 12));
  restartGame();
  play();
  EXPECT_EQ(phase(), LiveOpPhaseId::Running);
  goTo(DateTime(2026, 1, 10, 12));
  play();
  EXPECT_FALSE(event());
}

// Who has the lights of a season belongs to those who play it again, and to everybody.
TEST_F(LiveOpsManagerTest, TheFirstSegmentOfAScheduleCounts) {
  redeliver("workshop", [](ScheduleDeliveryData& schedule) {
    auto& segments = static_cast<LiveOpScheduleTemplateDefinition&>(*schedule.m_template).m_eventSegmentation;
    // The copy is made before the first segment is changed, so it still leads to the workshop. The
    // player fits both segments, and only their order decides that the island comes.
    segments.push_back(VeskItemUtil::Duplicate(*segments[0]));
    segments[0]->m_id = "again";
    segments[0]->m_eventDefinition.setValue(CMS::liveOps()->m_eventDefinitions->GetById("island"));
  });
  goTo(DateTime(2026, 1, 11));
  EXPECT_EQ(event()->eventDefinition().m_Id, "island");
}

// They are called by the week in which they begin.
TEST_F(LiveOpsManagerTest, DatesOfTwoSchedulesMayHaveOneName) {
  deliver("island", "island", DateTime(2026, 1, 18), DateTime(2026, 1, 20));
  // The island's date now has the id of the workshop's date. If a played date were remembered by
  // that id alone, the island would count as done and never begin.
  redeliver("island", [](ScheduleDeliveryData& schedule) { schedule.m_occurrences[0]->m_id = "workshop"; });
  goTo(DateTime(2026, 1, 11));
  score(3);
  goTo(DateTime(2026, 1, 15, 12));
  ASSERT_FALSE(event());
  restartGame();
  goTo(DateTime(2026, 1, 19));
  EXPECT_TRUE(event()) << "only the other one was played";
}

TEST_F(LiveOpsManagerTest, AtTheEndOfTheStoryTheNextDateIsTold) {
  redeliver("workshop", [](ScheduleDeliveryData& schedule) {
    schedule.m_occurrences.clear();
    // Each date lasts two days. On the eleventh the first is long past, so the answer has to be
    // the start of the second.
    for (const int day : {1, 20}) {
      const auto date = make<EndOfContentScheduleOccurrenceDefinition>();
      date->m_id = std::to_string(day);
      date->m_startTime = DateTime(2026, 1, day);
      date->m_endTime = DateTime(2026, 1, day + 2);
      schedule.m_occurrences.push_back(date);
    }
  });
  goTo(DateTime(2026, 1, 11));
  EXPECT_EQ(liveOps->GetNextEndOfContentStart(), DateTime(2026, 1, 20));
}

// Just before the event would have begun.
TEST_F(LiveOpsManagerTest, WhoLeavesAScheduleHasNoneOfItsEvents) {
  const auto untilNoon = make<CurrentDateCondition>();
  untilNoon->m_compare = DateConditionComparison::BeforeDate;
  untilNoon->m_date = DateTime(2026, 1, 10, 12);
  redeliver("workshop",
            [&](ScheduleDeliveryData& schedule) { schedule.m_template->m_conditions = {untilNoon}; });
  // The event was due from midnight, but the leap ends at 13:00, when the schedule's condition has
  // been false for an hour. The condition has to be looked at again and not only when the schedule
  // is read.
  pass(DateTime(2026, 1, 10, 13) - clock->utc);
  give(CurrencyId::Coins, 1);
  play();
  EXPECT_FALSE(event());
}

// Newer content has a phase before it is played.
TEST_F(LiveOpsManagerTest, AnEventThatGetsAnotherPhaseIsPlayedOn) {
  goTo(DateTime(2026, 1, 11));
  score(3);
  play();
  const std::string run = event()->instanceId();
  auto& events = *CMS::liveOps()->m_eventDefinitions;
  auto& phases = events.GetById("event")->m_phases;
  // The new phase goes in front, so all others move on by one place. A run that was remembered by
  // its position alone would now be in an earlier phase, and its board would be at risk.
  phases.insert(phases.begin(), make<UnlockNewMapAreaPhaseDefinition>());
  // The phase was added to one definition, but others may have kept what they derived from it. All
  // caches are therefore cleared before the restart reads them.
  for (LiveOpEventDefinition& event : events) event.CmsClearCache();
  restartGame();
  EXPECT_EQ(phase(), LiveOpPhaseId::Running);
  EXPECT_TRUE(boards->GetBoard(run)) << "what lies there is the player's";
}

TEST_F(LiveOpsManagerTest, GoalsThatWereRenamedKeepTheirProgress) {
  goTo(DateTime(2026, 1, 11));
  score(3);
  const auto records = event()->features().ToDto();
  for (const Ref<AbstractLiveOpFeatureDto>& record : records) {
    auto* identified = dynamic_cast<AbstractIdentifiedLiveOpFeatureDto*>(record.get());
    // The records get another feature name, as if they had been saved before a renaming. Reading
    // them back must still find the goals: 4 more points made it 7, and the old record brings it
    // back to 3.
    if (identified) identified->m_featureId = CmsId(*CMS::liveOps()->m_eventIds->GetById("Toyshop"));
  }
  score(4);
  event()->features().FromDto(records);
  EXPECT_EQ(goals().CurrentGoal()->GetCompletedAmount(), 3);
}

TEST_F(LiveOpsManagerTest, APresentIsGivenOnce) {
  titleData->all.clear();
  deliver("gift", "gift", DateTime(2026, 1, 10), DateTime(2026, 1, 11));
  restartGame();
  goTo(DateTime(2026, 1, 10, 12));
  ASSERT_EQ(phase(), LiveOpPhaseId::Running);
  // The run is held here because it owns the subscription below, which has to go on counting after
  // the restart.
  const Ref<LiveOpEvent> run = liveOps->runningEvents()[0];
  auto& gift = *run->TryGetFeatureProcessor<GiftOpLiveOpFeature>();
  int32_t gifts = 0;
  shellBus->Add<RewardAppliedEvent>(*run, [&](const RewardAppliedEvent&) { ++gifts; });
  failToGive(gift.definition().m_rewards->m_rewardItems, [&] { gift.Claim(); });
  gift.Claim();
  // The count after the first success is the measure for the rest, so the test doesn't depend on
  // how many rewards the present holds. Neither another claim nor a restart may raise it.
  const int32_t given = gifts;
  EXPECT_GT(given, 0) << "also after it couldn't be given";
  gift.Claim();
  restartGame();
  play();
  if (event()) event()->TryGetFeatureProcessor<GiftOpLiveOpFeature>()->Claim();
  EXPECT_EQ(gifts, given);
}

// Also for who has all prizes before: there are presents for who plays on.
TEST_F(LiveOpsManagerTest, AnEventLastsUntilItsLastDay) {
  goTo(DateTime(2026, 1, 11));
  score(100000);
  play();
  EXPECT_EQ(phase(), LiveOpPhaseId::Running) << "there is something to collect";
  while (goals().AwardCompleteGoal()) {
  }
  goTo(DateTime(2026, 1, 14, 23));
  EXPECT_EQ(phase(), LiveOpPhaseId::Running);
  goTo(DateTime(2026, 1, 15));
  EXPECT_FALSE(event());
}

// Its present is paid with the prizes, at the end.
TEST_F(LiveOpsManagerTest, AnEventEndsWhenNothingIsLeftToWin) {
  titleData->all.clear();
  deliver("ranks", "toyWorkshopRanks", DateTime(2026, 1, 10), DateTime(2026, 1, 15));
  restartGame();
  goTo(DateTime(2026, 1, 11));
  // Scores exactly what all goals want together. The event goes on nevertheless, since there is
  // still something to win. Only the 250 points after that leave nothing over, and it ends days
  // before its date.
  for (const ILiveOpGoal* goal : goals().Goals()) score(int32_t(goal->GetRequiredAmount()));
  play();
  EXPECT_EQ(phase(), LiveOpPhaseId::Running);
  score(250);
  play(25);
  EXPECT_FALSE(event());
}

// What is left of the score that reaches the last tier goes to the bank, once, and the bank begins anew each
// time that it was emptied.
TEST_F(LiveOpsManagerTest, TheBonusBankGoesOnForEver) {
  titleData->all.clear();
  deliver("season", "lanternSeason", DateTime(2026, 1, 10), DateTime(2026, 1, 24));
  restartGame();
  goTo(DateTime(2026, 1, 11));
  ASSERT_EQ(phase(), LiveOpPhaseId::Running);
  auto& tiers = *event()->TryGetFeatureProcessor<RewardTiersLiveOpFeature>();
  auto* bank = event()->TryGetFeatureProcessor<BonusBankRewardTiersLiveOpFeature>();
  int64_t all = 0;
  // The sum of all tiers is needed to go past the last one by a known number of points.
  for (const ILiveOpGoal* goal : tiers.Goals()) all += goal->GetRequiredAmount();
  EXPECT_TRUE(tiers.Goals()[0]->IsCompleted()) << "the first prize is a welcome";

  const auto points = make<RewardItemSeasonPassPoint>();
  // Thirty points more than the tiers take. They have to appear in the bank once, not lost at the
  // border and not counted on both sides.
  points->m_rewardAmount = int32_t(all) + 30;
  rewards->ApplyReward(ApplyRewardData({points}));
  ASSERT_TRUE(tiers.HasCompletedAllGoals());
  const int32_t first = bank->CurrentGoal()->goalIndex();
  EXPECT_EQ(bank->CurrentGoal()->GetCompletedAmount(), 30);
  points->m_rewardAmount = 100;  // the tier takes 70 of them
  rewards->ApplyReward(ApplyRewardData({points}));
  // The bank holds 100, so 30 and 70 fill it. The other 30 points are dropped, and there is no
  // current goal until the full one has been taken. Then the next begins at zero with the
  // following index.
  EXPECT_FALSE(bank->CurrentGoal());
  EXPECT_TRUE(bank->AwardCompleteGoal());
  ASSERT_TRUE(bank->CurrentGoal());
  EXPECT_EQ(bank->CurrentGoal()->goalIndex(), first + 1);
  points->m_rewardAmount = 20;
  rewards->ApplyReward(ApplyRewardData({points}));
  play();

  restartGame();
  // The old pointer belongs to the event from before the restart, so the feature is fetched again.
  bank = event()->TryGetFeatureProcessor<BonusBankRewardTiersLiveOpFeature>();
  EXPECT_TRUE(bank->IsUnlocked());
  EXPECT_EQ(bank->CurrentGoal()->goalIndex(), first + 1);
  EXPECT_EQ(bank->CurrentGoal()->GetCompletedAmount(), 20);

  points->m_rewardAmount = 80;
  rewards->ApplyReward(ApplyRewardData({points}));
  // Holds the run beyond its end, because the bank is still asked for its index afterwards. The 80
  // points fill it up from 20 to 100, and the payment at the end moves it on by one more.
  const Ref<LiveOpEvent> run = liveOps->runningEvents()[0];
  goTo(DateTime(2026, 1, 26));
  EXPECT_EQ(bank->GetMilestoneIndex(), first + 2) << "the last present comes with the end";
}

TEST_F(LiveOpsManagerTest, TheGoldenSideEndsWithTheSeasonsOwnLights) {
  titleData->all.clear();
  deliver("season", "lanternSeason", DateTime(2026, 1, 10), DateTime(2026, 1, 24));
  restartGame();
  goTo(DateTime(2026, 1, 11));
  // The cast below relies on the goals of this feature being reward tiers, since only those have a
  // premium side.
  const ILiveOpGoal& last = *event()->TryGetFeatureProcessor<RewardTiersLiveOpFeature>()->Goals().back();
  const auto* lights =
      static_cast<const RewardTierGoal&>(last).premiumReward()->GetRewardItemType<RewardItemShopItem>();
  ASSERT_TRUE(lights && lights->m_shopItem.value());
  EXPECT_EQ(lights->m_shopItem.value()->id(), "starLights");
}

// Taking one begins it anew.
TEST_F(LiveOpsManagerTest, ARepeatingPresentIsPaidWithBothSides) {
  titleData->all.clear();
  for (const auto& feature :
       CMS::liveOps()->m_eventDefinitions->GetById("lanternSeason")->GetFeatureDefinitionsInherited()) {
    auto* bank = dynamic_cast<BonusBankRewardTiersLiveOpFeatureDefinition*>(feature.get());
    if (!bank) continue;
    // The bank's present gets a golden side of 7 stars, a number that is easy to recognise in the
    // balance.
    bank->m_rewards[0]->m_premiumReward = make<RewardDefinition>();
    bank->m_rewards[0]->m_premiumReward->m_rewardItems = {CreateCurrencyReward(CurrencyId::Stars, 7)};
  }
  deliver("season", "lanternSeason", DateTime(2026, 1, 10), DateTime(2026, 1, 24));
  restartGame();
  goTo(DateTime(2026, 1, 11));
  auto& season = *event()->TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
  rewards->ApplyReward(ApplyRewardData({make<RewardItemSeasonPremiumPass>()}));
  const auto points = make<RewardItemSeasonPassPoint>();
  for (const RewardTierGoal* tier : season.AllGoals())
    points->m_rewardAmount += int32_t(tier->GetRequiredAmount());
  rewards->ApplyReward(ApplyRewardData({points}));
  RewardTierGoal& present = *season.AllGoals().back();
  ASSERT_TRUE(present.isBonusBankGoal() && present.IsCompleted());
  // Only the free side is asked for. As taking it empties the present at once, there would be no
  // later moment for the golden side, so both have to be paid by this call.
  season.Collect(present, SeasonPassSide::Free, world->root().createChild("button"));
  EXPECT_EQ(balance(CurrencyId::Stars), 7);
}

// The lights go to the other one then.
TEST_F(LiveOpsManagerTest, APresentThatBeginsAnewWaitsForTheOthers) {
  titleData->all.clear();
  for (const auto& feature :
       CMS::liveOps()->m_eventDefinitions->GetById("lanternSeason")->GetFeatureDefinitionsInherited()) {
    auto* bank = dynamic_cast<BonusBankRewardTiersLiveOpFeatureDefinition*>(feature.get());
    // A second present is added to the bank, so the first is no longer the last goal of the
    // season.
    if (bank) bank->m_rewards.push_back(VeskItemUtil::Duplicate(*bank->m_rewards[0]));
  }
  deliver("season", "lanternSeason", DateTime(2026, 1, 10), DateTime(2026, 1, 24));
  restartGame();
  goTo(DateTime(2026, 1, 11));
  auto& season = *event()->TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
  const auto tiers = season.AllGoals();
  const auto points = make<RewardItemSeasonPassPoint>();  // one more than the others take
  for (const RewardTierGoal* tier : tiers) {
    // The amounts are added to what a new reward already holds, and that is the one point which
    // spills over into the last present.
    if (tier != tiers.back()) points->m_rewardAmount += int32_t(tier->GetRequiredAmount());
  }
  rewards->ApplyReward(ApplyRewardData({points}));
  for (RewardTierGoal* tier : tiers) {
    // With all others marked as collected, only the last present is open. It must be the active
    // one although it isn't full yet.
    if (tier != tiers.back()) tier->SetRewardAsCollected();
  }
  EXPECT_EQ(tiers.back()->GetCompletedAmount(), 1);
  EXPECT_EQ(season.GetActiveRewardGoal(), tiers.back());
}

// Quests bring lights, lights tiers, and who bought the pass gets the golden side of each, also of those that
// he reached before and of those that he forgot to collect.
TEST_F(LiveOpsManagerTest, ThePassPaysBothSides) {
  titleData->all.clear();
  deliver("season", "lanternSeason", DateTime(2026, 1, 10), DateTime(2026, 1, 24));
  restartGame();
  goTo(DateTime(2026, 1, 11));
  auto* season = event()->TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
  SceneObject* button = &world->root().createChild("button");
  const int32_t before = season->GetReachedTiers();
  for (QuestsLiveOpFeature* quests : season->quests()) {
    // The list is copied first, since finishing a quest may change the feature's own list while
    // the loop runs.
    for (const Ref<Quest>& quest : std::vector(quests->quests())) quest->AddProgress(quest->target());
    quests->ClaimCompleteQuests();
  }
  ASSERT_GT(season->GetReachedTiers(), before);
  EXPECT_EQ(event()->GetBreadcrumbNotifications(), season->GetBreadcrumbNotifications())
      << "no prize counts twice";

  std::map<std::string, int32_t> paid;
  shellBus->Add<GameEvents::RewardsClaimed>(
      *button, [&](const GameEvents::RewardsClaimed& event) { ++paid[event.rewardId]; });
  RewardTierGoal& tier = *season->AllGoals()[1];
  EXPECT_FALSE(season->CanCollect(tier, SeasonPassSide::Premium)) << "he hasn't bought it";
  // Without the pass this call must pay nothing. The failed attempt that follows mustn't use the
  // prize up, and of the two calls after it only the first may pay. So one id is left in the map,
  // with a count of one.
  season->Collect(tier, SeasonPassSide::Premium, *button);
  failToGive(tier.reward()->m_rewardItems, [&] { season->Collect(tier, SeasonPassSide::Free, *button); });
  season->Collect(tier, SeasonPassSide::Free, *button);
  season->Collect(tier, SeasonPassSide::Free, *button);
  ASSERT_EQ(paid.size(), 1u);
  EXPECT_EQ(paid.begin()->second, 1);
  season->SetPremiumPassBought();
  play();
  restartGame();
  season = event()->TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
  EXPECT_TRUE(season->hasPremiumPass());
  EXPECT_TRUE(season->isCollected(*season->AllGoals()[1], SeasonPassSide::Free));
  EXPECT_TRUE(season->CanCollect(*season->AllGoals()[1], SeasonPassSide::Premium));
  // Keeps the run, and with it the season pointer, valid after the event is over.
  const Ref<LiveOpEvent> run = liveOps->runningEvents()[0];
  const int32_t reached = season->GetReachedTiers();
  // These quests are finished but not claimed. The end has to claim them first and count the tiers
  // afterwards, otherwise the tiers reached through their lights would never be paid.
  for (const QuestsLiveOpFeature* quests : season->quests()) {
    for (const Ref<Quest>& quest : std::vector(quests->quests())) quest->AddProgress(quest->target());
  }
  goTo(DateTime(2026, 1, 26));
  play();
  EXPECT_FALSE(event());
  EXPECT_GT(season->GetReachedTiers(), reached) << "the last quests were paid, too";
  EXPECT_TRUE(season->isCollected(*season->AllGoals()[1], SeasonPassSide::Premium))
      << "at the end it is paid";
}

// As when two payments for one thing come in late: the second is for the next season.
TEST_F(LiveOpsManagerTest, WhatBelongsToThePassIsNotGivenTwice) {
  titleData->all.clear();
  deliver("season", "lanternSeason", DateTime(2026, 1, 10), DateTime(2026, 1, 24));
  restartGame();
  goTo(DateTime(2026, 1, 11));
  const ApplyRewardData upgrade(
      {make<RewardItemSeasonPremiumPassPlus>(), make<RewardItemSeasonExtraStorage>()});
  const auto& waiting = Injection::Need<PlayerModel>().pendingMetaRewardsModel;
  rewards->ApplyReward(upgrade);
  // A season is running, so both parts take effect at once and nothing is put aside.
  EXPECT_TRUE(waiting.waitingRewards().empty());
  play();
  restartGame();
  const auto& season = *event()->TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
  EXPECT_TRUE(season.hasPremiumPass() && season.hasPremiumPassPlus() && season.hasExtraStorage());
  // The season has both parts already. Applying them again mustn't be refused with a loss: the two
  // rewards are kept waiting, one entry each.
  EXPECT_FALSE(rewards->CanApply(upgrade));
  rewards->ApplyReward(upgrade);
  EXPECT_EQ(waiting.waitingRewards().size(), 2u);
}

// The season's prizes are paid, and it only waits for a moment to say goodbye.
TEST_F(LiveOpsManagerTest, APassThatComesTooLateIsForTheNextSeason) {
  titleData->all.clear();
  deliver("season", "lanternSeason", DateTime(2026, 1, 10), DateTime(2026, 1, 24));
  deliver("next", "lanternSeason", DateTime(2026, 2, 10), DateTime(2026, 2, 24));
  restartGame();
  goTo(DateTime(2026, 1, 11));
  auto& season = *event()->TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
  season.Collect(*season.AllGoals()[0], SeasonPassSide::Free, world->root().createChild("button"));
  pass(DateTime(2026, 1, 25) - clock->utc);
  // The test takes the right to tell something for itself, so the season can't say goodbye and
  // stays in its complete phase.
  ASSERT_TRUE(Injection::Need<MetaPriorityManager>().TryTellAlone());
  play(10);
  ASSERT_EQ(phase(), LiveOpPhaseId::Complete);
  // The season is still listed but has nothing more to pay, so the pass would be wasted on it. It
  // waits in the save, and the season in February takes it.
  rewards->ApplyReward(ApplyRewardData({make<RewardItemSeasonPremiumPass>()}));
  EXPECT_EQ(Injection::Need<PlayerModel>().pendingMetaRewardsModel.waitingRewards().size(), 1u);
  restartGame();
  goTo(DateTime(2026, 2, 11));
  EXPECT_TRUE(event()->TryGetFeatureProcessor<SeasonPassLiveOpFeature>()->hasPremiumPass());
}

// The last prizes of the free side are given, and on their way.
TEST_F(LiveOpsManagerTest, APassThatComesWithTheLastPrizesBringsItsOwn) {
  titleData->all.clear();
  deliver("season", "lanternSeason", DateTime(2026, 1, 10), DateTime(2026, 1, 24));
  restartGame();
  goTo(DateTime(2026, 1, 11));
  // Away from town, the season can't finish its farewell, so it stops in the phase in which prizes
  // are collected.
  goToMarket();
  goTo(DateTime(2026, 1, 25));
  ASSERT_EQ(phase(), LiveOpPhaseId::CollectRewards);
  letPrizesFly();
  // From here on the name hides the fixture's phase(), which was used just above.
  AbstractLiveOpPhase& phase = *event()->GetCurrentPhase();
  phase.ShowPhasePopup();
  liveOps->EvaluateEvents(*event());
  ASSERT_EQ(flights->QueuedSequences().size(), 1u);
  const float gems = balance(CurrencyId::Gems);
  // The pass arrives while the free prizes are already under way. The payment must look at the
  // golden side once more before the season is closed, which the 20 gems show.
  rewards->ApplyReward(ApplyRewardData({make<RewardItemSeasonPremiumPass>()}));
  phase.SetStartPopupSeen();
  phase.actionControl.Cancel();
  play(20);
  EXPECT_EQ(balance(CurrencyId::Gems), gems + 20);
}

// The store forgets the payment once the game is saved, and the next moment may be the last.
TEST_F(LiveOpsManagerTest, WhatIsSavedInTheMomentOfAPurchaseHasThePass) {
  titleData->all.clear();
  deliver("season", "lanternSeason", DateTime(2026, 1, 10), DateTime(2026, 1, 24));
  FakeStorage storage;
  services->storage = &storage;
  const auto models = make<ModelManager>();
  models->setEnableSaving(true);
  Injection::Map<ModelManager>(models);
  restartGame();
  goTo(DateTime(2026, 1, 11));
  // No round is played between the purchase and the save. The season therefore has to write the
  // pass into the model at once, or it would be missing from what is stored.
  rewards->ApplyReward(ApplyRewardData({make<RewardItemSeasonPremiumPass>()}));
  (void)models->ForceSave(false);
  task->stopListening();
  restart();
  startAndEnter();
  EXPECT_TRUE(event()->TryGetFeatureProcessor<SeasonPassLiveOpFeature>()->hasPremiumPass());
  // The storage is a local variable as well, so the pointer to it is taken back before the test
  // ends.
  services->storage = nullptr;
}

TEST_F(LiveOpsManagerTest, ATinGoesOnWhenItsMilestonesBecomeCheaper) {
  titleData->all.clear();
  deliver("tin", "biscuitTin", DateTime(2026, 1, 10), DateTime(2026, 1, 15));
  restartGame();
  goTo(DateTime(2026, 1, 11));
  const auto tin = [this] { return event()->TryGetFeatureProcessor<MilestonePoolLiveOpFeature>(); };
  // One point short of the milestone, so nothing is due yet. If it wanted 10, there would now be
  // 9, and after halving only 5 are wanted. The restart has to notice that the milestone is
  // reached, without another point being scored.
  tin()->AddProgress(tin()->CurrentGoal()->GetRequiredAmount() - 1);
  play();
  const auto* content = CMS::liveOps()->m_eventDefinitions->GetById("biscuitTin");
  for (const auto& milestone :
       content->TryGetLogicFeatureDefinition<MilestonePoolLiveOpFeatureDefinition>()->m_milestones)
    milestone->m_targetAmount /= 2;
  restartGame();
  play();
  EXPECT_GT(tin()->GetBreadcrumbNotifications(), 0) << "a biscuit is due";
  // A prize that can't be given must not count as awarded.
  failToGive(tin()->ActiveGoal()->definition().m_reward->m_rewardItems,
             [&] { EXPECT_FALSE(tin()->AwardCompleteGoal()); });
}

// Where nothing is handed out before the end, all that is reached counts as seen at once.
TEST_F(LiveOpsManagerTest, MilestonesForNothingTakeAPoint) {
  auto& workshop = *CMS::liveOps()->m_eventDefinitions->GetById("toyWorkshop");
  workshop.TryGetLogicFeatureDefinition<RewardBehaviourLiveOpFeatureDefinition>()->m_collectionBehaviour =
      CollectionBehaviour::OnEventEnd;
  auto* pool = CMS::liveOps()
                   ->m_eventDefinitions->GetById("biscuitTin")
                   ->TryGetLogicFeatureDefinition<MilestonePoolLiveOpFeatureDefinition>();
  for (const auto& milestone : pool->m_milestones) milestone->m_targetAmount = 0;
  // The workshop gets the very definition that the biscuit tin uses, including the zero targets
  // set above.
  workshop.m_featureComponents.emplace_back(pool);
  restartGame();
  goTo(DateTime(2026, 1, 11));
  score(3);
  // A milestone that took nothing could be reached again without end. Each takes at least one
  // point, so 3 points reach three of them and the count stops.
  EXPECT_EQ(event()->TryGetFeatureProcessor<MilestonePoolLiveOpFeature>()->GetBreadcrumbNotifications(), 3);
}

// Lights for a season to which the player wasn't invited yet would be lost.
TEST_F(LiveOpsManagerTest, AMilestoneAddsToEventsThatArePlayed) {
  titleData->all.clear();
  deliver("tin", "biscuitTin", DateTime(2026, 1, 10), DateTime(2026, 1, 15));
  deliver("season", "lanternSeason", DateTime(2026, 1, 10), DateTime(2026, 1, 24));
  restartGame();
  // The clocks are moved by hand and not with goTo, which also plays. The right to tell has to be
  // taken before the first round, so that the season stays in its starting phase.
  clock->advance(DateTime(2026, 1, 11) - clock->utc);
  services->serverTime = clock->utc;
  ASSERT_TRUE(Injection::Need<MetaPriorityManager>().TryTellAlone());
  play();
  ASSERT_EQ(RunningSeason()->GetCurrentPhase()->phaseId(), LiveOpPhaseId::Starting);
  const auto* pool = CMS::liveOps()
                         ->m_eventDefinitions->GetById("biscuitTin")
                         ->TryGetLogicFeatureDefinition<MilestonePoolLiveOpFeatureDefinition>();
  // The goal is made once and asked twice. Its reward depends on which events are played at the
  // time of asking: one item while the season hasn't been introduced, and two when it runs.
  const MilestoneLiveOpGoal milestone(*pool->m_milestones[1], 1);
  EXPECT_EQ(milestone.reward()->m_rewardItems.size(), 1u);
  restartGame();
  play(30);
  ASSERT_TRUE(RunningSeason()->IsRunningEventLogic());
  EXPECT_EQ(milestone.reward()->m_rewardItems.size(), 2u);
}

// The phone may be put away while the game is built anew.
TEST_F(LiveOpsManagerTest, AnEventStaysInTheSaveWhenItsManagerEnds) {
  goTo(DateTime(2026, 1, 11));
  score(5);
  liveOps->Destroy();
  // Comes after Destroy on purpose. The manager has let go of its events by then, and writing that
  // empty state would wipe the player's run from the save.
  liveOps->PushPendingChanges();
  EXPECT_EQ(Injection::Need<PlayerModel>().liveOps.GetLiveOpEvents().size(), 1u);
}

// It holds 120 in place of 100.
TEST_F(LiveOpsManagerTest, ThePassHasRoomForTheEnergyOfTheHoursAway) {
  titleData->all.clear();
  deliver("season", "lanternSeason", DateTime(2026, 1, 10), DateTime(2026, 1, 24));
  restartGame();
  goTo(DateTime(2026, 1, 11));
  event()->TryGetFeatureProcessor<SeasonPassLiveOpFeature>()->SetPremiumPassBought();
  play();
  task->Exit();
  restart(TimeSpan::fromHours(8));
  timers->Refill();  // as each start does before the events are active
  startAndEnter();
  // The energy was refilled before the event was active, at a moment when the season couldn't yet
  // speak for its pass. The larger limit therefore has to be known from the save.
  EXPECT_EQ(balance(CurrencyId::Energy), 120);

  // The end waits until the player is back in town.
  goToMarket();
  goTo(DateTime(2026, 1, 26));
  ASSERT_TRUE(event());
  EXPECT_NE(phase(), LiveOpPhaseId::Running);
  // Starts from zero, so that the energy after a day away shows the limit that applies. The season
  // is still listed but no longer running, so its limit of 120 mustn't count any more.
  setBalance(CurrencyId::Energy, 0);
  task->Exit();
  restart(TimeSpan::fromHours(24));
  timers->Refill();
  startAndEnter();
  EXPECT_EQ(balance(CurrencyId::Energy), 100) << "the pass has ended with the season";
}

}  // namespace
}  // namespace mirrowen
