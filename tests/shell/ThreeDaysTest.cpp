#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>

#include "board/managers/IBoardOwner.h"
#include "content/CMSService.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "economy/RewardEvents.h"
#include "engine/Database.h"
#include "foundation/EventDispatcher.h"
#include "foundation/Injection.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/features/LeaderboardFeatures.h"
#include "liveops/features/LiveOpFeatures.h"
#include "meta/hud/MetaHudController.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "support/Calendar.h"
#include "support/EverydayPlayer.h"

namespace mirrowen {
namespace {

// What becomes of a player is asked of the backend, where all events end up:
//
//   DAYS=3 build/dev/mirrowen_tests --gtest_filter=*ThreeDaysTest*
//
// tells that; DATABASE=FILE keeps the events for questions of your own.
class ThreeDaysTest : public EverydayPlayer {
 protected:
  // Prints the answer, a line for each row.
  static void tell(Database& backend, const char* what, const char* question) {
    std::printf("\n%s\n", what);
    for (Rows rows = backend.ask(question); rows.next();) std::printf("  %s\n", rows.text(0).c_str());
  }
};

TEST_F(ThreeDaysTest, TheBackendHearsHowPlayersGetOn) {
  const char* const days = std::getenv("DAYS");
  playSession(days ? 120 : 20);
  for (int day = 0; days && day < std::atoi(days) && !HasFailure(); ++day) {
    for (const double hours : {4., 5., 4., 11.}) {
      goAway(hours);
      if (hours < 11 || day + 1 < std::atoi(days)) playSession(120);
    }
  }
  frame(3000);  // what was told last is sent, too

  const std::filesystem::path file = folder.path / "mirrowen" / "backend.db";
  Database backend(file);
  {
    Rows rows = backend.ask(
        "select count(distinct name) from event where name in "
        "('SessionStarted', 'CoreOpened', 'CoreClosed')");
    ASSERT_TRUE(rows.next());
    EXPECT_EQ(rows.integer(0), 3);
  }
  if (!days) return;
  tell(backend, "Events", "select count(*) || ' ' || name from event group by name order by count(*) desc");
  tell(backend,
       "How long? Day, sessions, minutes",
       "select substr(began, 1, 10) || ': ' || count(*) || ', ' || "
       "round(sum((julianday(ended) - julianday(began)) * 1440), 1) from "
       "(select min(payload ->> 'ts') began, max(payload ->> 'ts') ended from event "
       "where payload ->> 'ssid' is not null group by payload ->> 'ssid') group by substr(began, 1, 10)");
  tell(backend,
       "How far? Day, level, tasks, customers, energy",
       "select substr(payload ->> 'ts', 1, 10) || ': level ' || max(payload ->> '$.prg.lvl') || ', ' || "
       "max(payload ->> '$.prg.ttc') || ', ' || max(payload ->> '$.prg.tcs') || ', ' || "
       "max(payload ->> '$.prg.teu') from event where payload ->> 'prg' is not null "
       "group by substr(payload ->> 'ts', 1, 10)");
  tell(backend,
       "Where stuck? Task, energy, sessions",
       "select (payload ->> '$.prg.goal') || '.' || (payload ->> '$.prg.tsk') || ': ' || "
       "(max(payload ->> '$.prg.teu') - min(payload ->> '$.prg.teu')) || ', ' || "
       "count(distinct payload ->> 'ssid') from event where payload ->> 'prg' is not null "
       "group by payload ->> '$.prg.goal', payload ->> '$.prg.tsk' "
       "order by max(payload ->> '$.prg.teu') - min(payload ->> '$.prg.teu') desc limit 5");
  tell(backend,
       "What bought? For what, how often, how much",
       "select (payload ->> 'ctx') || ': ' || count(*) || ', ' || sum(payload ->> '$.wltd[0].count') || ' ' "
       "|| "
       "(payload ->> '$.wltd[0].id') from event where name = 'CurrencySpent' group by payload ->> 'ctx'");
  tell(backend,
       "Who comes back? When, after how many hours",
       "select substr(payload ->> 'ts', 1, 16) || ', ' || (payload ->> 'taws') / 3600 from event "
       "where name = 'SessionStarted' and payload ->> 'taws' is not null");
  if (const char* const kept = std::getenv("DATABASE")) {
    std::filesystem::remove(kept);
    backend.run("vacuum into ?", kept);
  }
}

// The same player at an event of the calendar, from its first hour to its end. The game starts anew between
// two moves now and then.
//
//   EVENTS=1 build/dev/mirrowen_tests --gtest_filter=*EventDaysTest* | grep '^|'
//
// gives a table: minutes on boards, points of the event, place, and rewards that it paid.
class EventDaysTest : public EverydayPlayer, public testing::WithParamInterface<const char*> {
 protected:
  EventDaysTest() {
    Injection::Get<EventDispatcher>(InjectionContext::Shell)
        ->Add<RewardAppliedEvent>(*app, [this](const RewardAppliedEvent& event) {
          rewards += event.context.value.starts_with("lop_") || event.context == RewardContext::Gift();
        });
  }

  static Ref<LiveOpEvent> event() {
    const auto* liveOps = Injection::Get<LiveOpsManager>();
    for (const auto& event : liveOps ? liveOps->runningEvents() : std::vector<Ref<LiveOpEvent>>()) {
      if (event->schedule().TemplateId() == GetParam()) return event;
    }
    return nullptr;
  }
  void restart() {
    app->said.raise("reload");
    frame(60);
    for (int i = 0; i < 20'000 && !Injection::Get<MetaHudController>(); ++i) frame();
    frame(120);
  }
  void deliver() {
    ScheduleDeliveryData schedule = calendarDate(GetParam());
    schedule.m_template->m_id = GetParam();
    auto& date = *schedule.m_occurrences[0];
    length = date.m_endTime - date.m_startTime;
    date.m_startTime = app->clock()->utcNow();
    date.m_endTime = date.m_startTime + length;
    app->said.raise("title liveOpSchedule:" + std::string(GetParam()) + "=" + VeskJson::Write(schedule));
    frame(60);
    restart();
  }
  // It lets newcomers be greeted first.
  void waitForEvent() {
    for (int i = 0; i < 100 && !event(); ++i) {
      closePopups();
      frame(60);
    }
  }
  void takePart() {
    auto* ranking = event()->TryGetFeatureProcessor<LocalLeaderboardLiveOpFeature>();
    if (ranking && event()->GetCurrentPhase()->phaseId() == LiveOpPhaseId::Starting) ranking->Enlist();
    for (const Ref<AbstractLiveOpFeature>& feature : event()->features().all()) {
      auto* tracker = dynamic_cast<TrackerLiveOpFeature*>(feature.get());
      if (!tracker) continue;
      tracker->onTrackerUpdate.remove(*app);
      tracker->onTrackerUpdate.add(*app, [this](int32_t more) { points += more; });
    }
  }

  TimeSpan length;
  int64_t points = 0;
  int rewards = 0;
  Random chance{20261224};
};

TEST_P(EventDaysTest, BringsSomethingToWhoPlaysItThrough) {
  if (!std::getenv("EVENTS")) GTEST_SKIP() << "takes minutes";
  board.isDisturbed = true;
  for (int i = 0; i < 6; ++i) levelUp();
  deliver();
  double minutes = 0;
  constexpr int sessions = 6;
  for (int session = 0; session < sessions && !HasFailure(); ++session) {
    waitForEvent();
    if (!event()) break;
    const int64_t before = frames;
    for (int part = 0; part < 2 && event(); ++part) {
      takePart();
      closePopups();
      if (!event()) break;
      takePart();
      const bool isRunning = event()->GetCurrentPhase()->phaseId() == LiveOpPhaseId::Running;
      const IBoardOwner* own = isRunning ? event()->board() : nullptr;
      playSession(40, own && part == 0 ? own->boardId() : BoardId(BoardId::Default));
      if (chance.unit() < 0.3f) restart();
    }
    minutes += double(frames - before) / 3600;
    goAway(length.totalHours() / sessions);
  }
  goAway(72);
  for (int i = 0; i < 60 && event(); ++i) {
    closePopups();
    frame(60);
  }
  EXPECT_FALSE(event());
  EXPECT_GT(minutes, 0);
  const LiveOpEventDefinition* definition = CMS::liveOps()->m_eventDefinitions->GetById(GetParam());
  const auto results = definition && definition->m_LiveOpId.value()
                           ? Injection::Get<LiveOpsManager>()->GetResults(*definition->m_LiveOpId.value())
                           : std::vector<Ref<AbstractLiveOpResultDto>>();
  const auto* ranking =
      results.empty() ? nullptr : dynamic_cast<const LiveOpResultLeaderboardDto*>(results.back().get());
  std::printf("| %s | %.0f | %lld | %s | %d |\n",
              GetParam(),
              minutes,
              static_cast<long long>(points),
              ranking ? std::to_string(ranking->m_rankReached).c_str() : "",
              rewards);
}
INSTANTIATE_TEST_SUITE_P(Year,
                         EventDaysTest,
                         testing::Values("lanternSeason",
                                         "longQueue",
                                         "biscuitTin",
                                         "gift",
                                         "stallOpposite",
                                         "toyWorkshopRanks",
                                         "lanternNight",
                                         "toyFair",
                                         "criticsDinner",
                                         "criticsVisit",
                                         "paperLanterns",
                                         "boatLanterns",
                                         "turnipLanterns"),
                         [](const auto& event) { return std::string(event.param); });

}  // namespace
}  // namespace mirrowen
