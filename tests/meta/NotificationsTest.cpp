/*
 * Checks which notifications end up booked on a Phone, and for when. The first test pauses and
 * resumes a whole running game; the others call LocalNotificationManager directly, either with a
 * source and its definitions or, through leave(), without arguments. Manager and phone live as
 * long as one test, so what an earlier call booked is still there for the next one to keep,
 * replace or take back. Expected times are reckoned from clock->utc, the device's clock, which
 * some tests move.
 */
#include "content/data/conditions/DateConditions.h"
#include "content/data/currency/DailyScheduleDatabase.h"
#include "content/data/liveops/INotificationSource.h"
#include "content/data/liveops/LiveOpNotifications.h"
#include "engine/Hash.h"
#include "engine/Preferences.h"
#include "meta/notifications/MetaNotificationsManager.h"
#include "meta/popups/MetaSettingsPopup.h"
#include "support/MetaGame.h"
#include "support/Phone.h"
#include "support/RunningGame.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {
namespace {

using NotificationsInGameTest = RunningGame;

std::vector<std::string> titles(const std::vector<Notifications::Notification>& booked) {
  std::vector<std::string> titles;
  for (const auto& notification : booked) titles.push_back(notification.title);
  return titles;
}

TEST_F(NotificationsInGameTest, ThePhoneCallsBackInThePlayersLanguage) {
  // Looks the service manager up at each call, as spend does with its manager, so neither holds on
  // to an object across the change of language.
  const auto booked = [] { return Phone::bookedBy(*Injection::Get<IServiceManager>()); };
  const auto spend = [] {
    Injection::Get<CurrencyManager>()->SpendCurrency(CurrencyId::Energy, 10, false, {});
  };
  // Energy has to be missing, or there would be no call about it. Spending alone books nothing;
  // that waits for the pause.
  spend();
  EXPECT_TRUE(booked().empty());
  app.paused.raise(true);
  // The second pause must not double the list: four titles are expected, not eight.
  app.paused.raise(true);  // left, and then ended
  ASSERT_EQ(titles(booked()),
            (std::vector<std::string>{"You are well rested",
                                      "Something has washed ashore",
                                      "Smoke over the quay",
                                      "Something is standing on the quay"}));
  EXPECT_EQ(booked()[0].data, "wrenmoor://deeplink?c=energy");
  app.paused.raise(false);
  EXPECT_TRUE(booked().empty());

  auto& preferences = *Injection::Get<Preferences>();
  // Zero turns notifications off: the same pause that booked four now books none.
  preferences.setInt(MetaSettingsPopup::s_notifPrefsKey, 0);
  app.paused.raise(true);
  EXPECT_TRUE(booked().empty());
  app.paused.raise(false);
  preferences.setInt(MetaSettingsPopup::s_notifPrefsKey, 1);

  Loc::UserSelectedLanguage("ja");
  frames(5);
  waitForGreeting();
  app.paused.raise(true);
  // The energy spent at the start is still the reason for the first of the four, now with its
  // title in Japanese.
  ASSERT_EQ(booked().size(), 4u);
  EXPECT_EQ(booked()[0].title, "元気いっぱい");
}

// The least a source needs, an id. It comes back as s=quests in the link of what is booked for it.
struct Quests final : INotificationSource {
  std::string NotificationSourceId() const override { return "quests"; }
};

// A unit of energy takes two minutes, up to 100.
class NotificationsTest : public MetaGame {
 protected:
  NotificationsTest() {
    // phone and manager are members, so both are built before this body hands them out. The
    // preferences lie in the phone's own folder, apart from those of other tests.
    services->notifications = &phone.notifications();
    Injection::Map<Preferences>(make<Preferences>(phone.folder.path / "preferences.json"));
    Injection::Map<LocalNotificationManager>(manager);
  }
  void makeManagers() override {
    add<MetaNotificationsManager>();
    MetaGame::makeManagers();
  }
  // In minutes from now.
  std::vector<double> leave() {
    // The call without arguments books for the game itself and leaves standing what sources have
    // booked, so the result can hold both.
    manager->ScheduleNotifications();
    std::vector<double> times;
    for (const auto& notification : phone.booked())
      times.push_back((notification.time - clock->utc).totalHours() * 60);
    return times;
  }

  Phone phone;
  const Ref<LocalNotificationManager> manager = make<LocalNotificationManager>();
};

TEST_F(NotificationsTest, EnergyIsWorthACallWhenItTakesAWhile) {
  EXPECT_EQ(leave(), std::vector<double>()) << "it is full";
  currencies->SpendCurrency(CurrencyId::Energy, 3, false, {});
  pass(TimeSpan::fromMinutes(1));
  // Three units take 6 minutes and one has passed, which leaves 5: too short to be worth a call.
  EXPECT_EQ(leave(), std::vector<double>()) << "it takes five minutes";
  currencies->SpendCurrency(CurrencyId::Energy, 10, false, {});
  // 13 units are missing by now: 13 times 2 minutes, less the one that has passed, makes 25.
  EXPECT_EQ(leave(), std::vector<double>{25});
}

TEST_F(NotificationsTest, NewPlayersAreCalledOnceADay) {
  // The first session gives the manager a day of install to count from. Energy stays full in this
  // test, so no call about it gets between the expected ones.
  player->behaviour.StartSession(Guid().toString(), clock->utc);
  const DateTime install = clock->utc;
  const struct {
    double hours;
    // Calls fall 24, 48 and 72 hours after install. At 23.5 hours the first is only half an hour
    // away and is left out. At 30 it is over, which leaves 48 - 30 = 18 and 72 - 30 = 42. At 72
    // the last is due right now and no longer counts.
    std::vector<double> left;
  } cases[] = {{0, {24, 48, 72}}, {23.5, {24.5, 48.5}}, {30, {18, 42}}, {72, {}}};
  for (const auto& c : cases) {
    // Set from install and not from the case before, so the cases don't add up.
    clock->utc = install + TimeSpan::fromHours(c.hours);
    std::vector<double> hours = leave();
    for (double& time : hours) time /= 60;
    EXPECT_EQ(hours, c.left) << c.hours;
  }
}

// Makes a definition with one trigger for each offset, in hours from now; a negative one is
// already over. Without offsets it has no triggers, and the caller puts in its own.
Ref<NotificationDefinition> definition(const char* id, std::initializer_list<double> hours) {
  const auto made = make<NotificationDefinition>();
  made->m_Id = id;
  made->m_Guid = guidOfPath(id);
  for (const double offset : hours) {
    const auto trigger = make<TimeOffsetNotificationTrigger>();
    trigger->m_TimeOffset = TimeSpan::fromHours(offset);
    made->m_triggers.push_back(trigger);
  }
  return made;
}

TEST_F(NotificationsTest, ASourceHasOnlyWhatItBookedLast) {
  Quests quests;
  const auto news = definition("news", {-1, 5, 3}), old = definition("old", {-1});
  // The null entry is skipped, and old, whose only time is past, books nothing. Of -1, 5 and 3 the
  // nearest still to come wins, wherever it stands in the list.
  manager->ScheduleNotifications(quests, {old.get(), nullptr, news.get()});
  // The same call again replaces the booking, so there is still one.
  manager->ScheduleNotifications(quests, {old.get(), nullptr, news.get()});
  ASSERT_EQ(phone.booked().size(), 1u);
  EXPECT_EQ(phone.booked()[0].time, clock->utc + TimeSpan::fromHours(3)) << "the next of them";
  EXPECT_EQ(phone.booked()[0].data, "wrenmoor://deeplink?s=quests&d=news");

  manager->ClearUnidentifiedNotifications();
  EXPECT_EQ(phone.booked().size(), 1u) << "the player's return changes nothing about it";
  // An empty list takes back all that this source had booked.
  manager->ScheduleNotifications(quests, {});
  EXPECT_TRUE(phone.booked().empty());
}

TEST_F(NotificationsTest, ANewDayIsOnlyAnnouncedByTheServersTime) {
  const auto daily = make<DailyScheduleDefinition>();
  daily->m_refreshType = RefreshType::Time;
  daily->m_dailyScheduleRefreshSetting = make<DailyScheduleRefreshSettings>();
  // A day that begins anew every 24 hours, which gives the trigger below a next moment to aim at.
  daily->m_dailyScheduleRefreshSetting->m_cycleTime = TimeSpan::fromHours(24);
  const auto trigger = make<ScheduleTimeNotificationTrigger>();
  trigger->m_refreshSchedule.setValue(daily.get());
  const auto tomorrow = definition("tomorrow", {});
  tomorrow->m_triggers = {trigger};
  Quests quests;
  manager->ScheduleNotifications(quests, {tomorrow.get()});
  EXPECT_EQ(phone.booked().size(), 1u);
  // With sinceRefresh at an hour, the same call books nothing and also drops the booking made just
  // before.
  services->sinceRefresh = TimeSpan::fromHours(1);
  manager->ScheduleNotifications(quests, {tomorrow.get()});
  EXPECT_TRUE(phone.booked().empty());
}

// A source that is scheduled as well, so that a trigger for the start of an event can ask it for
// StartTime.
struct Party final : INotificationSource, IScheduledObject {
  explicit Party(DateTime begins) : begins(begins) {}
  std::string NotificationSourceId() const override { return "party"; }
  DateTime StartTime() const override { return begins; }
  DateTime EndTime() const override { return begins + TimeSpan::fromDays(1); }
  const DateTime begins;
};

TEST_F(NotificationsTest, AnEventIsAnnouncedAsItBeginsAlsoWhereTheDevicesClockIsWrong) {
  const auto news = definition("begins", {});
  news->m_triggers = {make<EventStartNotificationTrigger>()};
  Party party(*services->serverTime + TimeSpan::fromHours(2));
  // Only the device's clock moves, to three hours ahead, past the start of the party. The booking
  // has to add the time left by the server's clock to the device's own: two hours, or 120 minutes,
  // and not minus one.
  clock->utc = clock->utc + TimeSpan::fromHours(3);
  manager->ScheduleNotifications(party, {news.get()});
  EXPECT_EQ(leave(), std::vector<double>{120});
}

TEST_F(NotificationsTest, WhoeverWantsNoneGetsNone) {
  Quests quests;
  const auto news = definition("news", {3});
  manager->ScheduleNotifications(quests, {news.get()});
  Injection::Get<Preferences>()->setInt(MetaSettingsPopup::s_notifPrefsKey, 0);
  EXPECT_EQ(leave(), std::vector<double>()) << "what was booked before is taken back";
  // Books nothing while notifications are off, but the request is kept: after they are on again,
  // leave() finds it at 3 hours, which is 180 minutes.
  manager->ScheduleNotifications(quests, {news.get()});
  EXPECT_TRUE(phone.booked().empty());
  Injection::Get<Preferences>()->setInt(MetaSettingsPopup::s_notifPrefsKey, 1);
  EXPECT_EQ(leave(), std::vector<double>{180}) << "until they want them again";
}

TEST_F(NotificationsTest, OneOfSeveralIsDrawnFromThoseThatHold) {
  const auto one = definition("one", {1}), two = definition("two", {2}), three = definition("three", {-3});
  const auto never = make<CurrentDateCondition>();
  never->m_compare = DateConditionComparison::BeforeDate;
  // The clock stands still in this test and now is not before now, so this condition does not
  // hold.
  never->m_date = clock->utc;
  one->m_conditions = {never};
  const auto any = make<RandomizedNotificationDefinition>();
  any->m_Id = "any";
  any->m_evaluateItemConditions = true;
  // Only two can be drawn: one is barred by its condition, and the time of three was three hours
  // ago.
  for (const auto& item : {one, two, three}) any->m_Items.emplace_back().setValue(item.get());
  Quests quests;
  // The draw is random, so a single round could come out right by luck.
  for (int i = 0; i < 10; ++i) {
    manager->ScheduleNotifications(quests, {any.get()});
    ASSERT_EQ(phone.booked().size(), 1u);
    EXPECT_EQ(phone.booked()[0].time, clock->utc + TimeSpan::fromHours(2));
  }
  // The link names the definition that was asked for, not the item drawn from it.
  EXPECT_EQ(phone.booked()[0].data, "wrenmoor://deeplink?s=quests&d=any");
  any->m_triggers = definition("own", {4})->m_triggers;
  manager->ScheduleNotifications(quests, {any.get()});
  EXPECT_EQ(phone.booked()[0].time, clock->utc + TimeSpan::fromHours(4)) << "its own time is theirs";
}

}  // namespace
}  // namespace mirrowen
