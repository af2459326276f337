/*
 * Plays whole calendar events with a simulated player and prints for each one how long he played
 * and what he gained. The constructor brings the game to the event's first day; the test then
 * repeats visits to the boards, collecting, buying and going away until the event is over. Gains
 * are collected by a listener that is set up again for each new app, while points come from the
 * event's trackers. An event can end or change its phase in almost any call that runs frames, so
 * the code asks event() again instead of keeping what it got.
 */
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <map>

#include "board/hud/ChoiceChestOpenedPopup.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/IBoardOwner.h"
#include "content/CMSService.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "content/data/liveops/ScheduleDeliveryData.h"
#include "content/framework/VeskJson.h"
#include "debug/DebugLogReport.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardEvents.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Random.h"
#include "engine/canvas/Toggle.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/features/LeaderboardFeatures.h"
#include "liveops/features/LiveOpFeatures.h"
#include "liveops/features/QuestFeatures.h"
#include "liveops/features/SeasonPassLiveOpFeature.h"
#include "liveops/features/ShopGoalListLiveOpFeature.h"
#include "meta/popups/OutOfEnergyPopup.h"
#include "meta/story/ProgressionManager.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "store/bank/BankController.h"
#include "support/EverydayPlayer.h"
#include "ui/framework/OstrelUIController.h"

namespace mirrowen {
namespace {

struct EventOfTheYear {
  const char* name;
  const char* story;  // where a player meets it for the first time
  size_t date = 0;
  int32_t gems = 0;  // that he has bought, and spends
};
// The test library finds this by its name and uses it to print the parameter. Without it a failure
// would show the raw bytes of the struct.
void PrintTo(const EventOfTheYear& event, std::ostream* out) { *out << event.name; }

// Somebody plays an event of the calendar through, from its first hour to its end, twice a day. The phone is
// switched off in the middle of things.
//
//   scripts/build release days && EVENTS=FOLDER build/release/days --gtest_filter=*EventDaysTest* | grep '^|'
//
// gives a table: how long he played, and what the event brought him. He knows the game for some time already,
// and is kept in that folder, as he was before, for the next events.
class EventDaysTest : public EverydayPlayer, public testing::WithParamInterface<EventOfTheYear> {
 protected:
  // Thrown by frame and caught in playBoard, to get out of the middle of a move.
  struct BoardIsGone {};

  EventDaysTest() {
    board.isDisturbed = true;
    if (const char* kept = std::getenv("EVENTS")) {
      if (!std::filesystem::exists(kept)) getToKnowTheGame(kept);
      // The game has to be gone before its folder is replaced, since it works with the files in
      // there. It is started again from the copy, at the time that the clock shows.
      game.reset();
      std::filesystem::remove_all(folder.path);
      std::filesystem::copy(kept, folder.path, std::filesystem::copy_options::recursive);
      startGame(app->clock()->utcNow());
    }
    Injection::Need<ProgressionManager>().ForceProgressionToAddress(GetParam().story);
    Injection::Need<CurrencyManager>()
        .GetCurrency(CurrencyId::Gems)
        ->AddToValue(float(GetParam().gems), true);
    const Json calendar = Json::parse(readFile(programPath("Cms") / "schedules.json").value());
    const Json& schedule = calendar[GetParam().name];
    // Dates that the backend doesn't deliver, since others took their place.
    app->said.raise("title liveOpSchedule:" + std::string(GetParam().name) + "=" + schedule.write());
    frame(60);
    // The same schedule is read here a second time, since the test itself needs the family, the
    // start and the end. The references have to be resolved before m_template and the definitions
    // behind it can be followed.
    ScheduleDeliveryData dates;
    VeskJson::Read(dates, schedule.write());
    CMSService::SharedRegistry().PropagateRegistry(dates);
    const auto& forWhom = static_cast<const LiveOpScheduleTemplateDefinition&>(*dates.m_template);
    family = forWhom.m_eventSegmentation[0]->m_eventDefinition.value()->m_LiveOpId.value()->m_Id;
    // Rewards are told apart by this context: only those claimed with it are counted as the
    // event's.
    context = family == "Gift" ? RewardContext::Gift() : RewardContext("lop_" + family);
    end = dates.m_occurrences[GetParam().date]->m_endTime;
    // Eight hours after the start, so the first visit is a morning if the event begins at
    // midnight.
    startGame(dates.m_occurrences[GetParam().date]->m_startTime + TimeSpan::fromHours(8));
  }

  // With more energy than others, so that it doesn't take weeks.
  void getToKnowTheGame(const std::filesystem::path& kept) {
    for (int i = 0; i < 25 && !HasFailure(); ++i) {
      Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Energy)->SetValue(100, true);
      playBoard(BoardId(BoardId::Default), 100);
      playSession(1);  // and what the town wants
    }
    frame(600);
    // Ends the game before its folder is copied, so that the copy isn't taken while it still
    // writes.
    game.reset();
    std::filesystem::copy(folder.path, kept, std::filesystem::copy_options::recursive);
  }

  // A gift may be there as soon as the town is.
  void answerAtStart() override {
    EverydayPlayer::answerAtStart();
    auto* bus = Injection::Get<EventDispatcher>();
    // One listener for each app. A second one on the same app would count the rewards twice, and
    // after a restart the bus is a new one that nobody listens to yet.
    if (!bus || heard == app) return;
    heard = Weak(app.get());
    bus->Add<GameEvents::RewardsClaimed>(*app, [this](const GameEvents::RewardsClaimed& claimed) {
      if (claimed.context != context) return;
      for (const auto& [id, count] : claimed.wallet.Items()) rewards[id] += count;
    });
  }
  void restart() { startGame(app->clock()->utcNow()); }

  static Ref<LiveOpEvent> event() {
    const auto* liveOps = Injection::Get<LiveOpsManager>();
    for (const auto& event : liveOps ? liveOps->runningEvents() : std::vector<Ref<LiveOpEvent>>()) {
      if (event->schedule().TemplateId() == GetParam().name) return event;
    }
    return nullptr;
  }
  // It lets newcomers be greeted first.
  void waitForEvent() {
    // Waits up to 100 times 60 frames. Rewards end the wait as well, because a gift may have been
    // given and be over before it is seen here.
    for (int i = 0; i < 100 && !event() && rewards.empty(); ++i) {
      closePopups();
      frame(60);
    }
  }
  void takePart() {
    if (!event()) return;
    auto* ranking = event()->TryGetFeatureProcessor<LocalLeaderboardLiveOpFeature>();
    if (ranking && event()->GetCurrentPhase()->phaseId() == LiveOpPhaseId::Starting) ranking->Enlist();
    closePopups();
    // Closing popups runs frames, in which the event may have ended.
    if (!event()) return;
    for (const Ref<AbstractLiveOpFeature>& feature : event()->features().all()) {
      auto* tracker = dynamic_cast<TrackerLiveOpFeature*>(feature.get());
      if (!tracker) continue;
      // Called on each visit, and after restarts too. Removing the old listener first keeps points
      // from being counted twice.
      tracker->onTrackerUpdate.remove(*app);
      tracker->onTrackerUpdate.add(*app, [this](int32_t more) { points += more; });
    }
  }

  // What an event has to show can lead away from the board at any moment.
  void frame(int count = 1) override {
    for (; count > 0; --count) {
      EverydayPlayer::frame();
      // Only while a move is being made. Elsewhere, leaving the board is expected.
      if (isPlaying && !isOnBoard()) throw BoardIsGone();
    }
  }
  void reopen() override {
    // Reopening the game leaves the board for a while, so the check in frame is put to rest and
    // restored afterwards. answerPopups does the same.
    const bool wasPlaying = std::exchange(isPlaying, false);
    EverydayPlayer::reopen();
    isPlaying = wasPlaying;
  }

  static float valueOf(CurrencyId id) {
    return Injection::Need<CurrencyManager>().GetCurrency(id)->GetValue();
  }

  void answerPopups() override {
    const bool wasPlaying = std::exchange(isPlaying, false);
    auto* chest = app->world().root().findBelow<ChoiceChestOpenedPopup>();
    if (chest && chest->isShown()) {
      // A choice has to be made before it can be confirmed; the first one will do.
      chest->object().findBelow<ChoiceChestOptionCell>()->m_toggle->set(true);
      frame(10);
      chest->OnConfirmPressed();
      frame(60);
    }
    EverydayPlayer::answerPopups();
    isPlaying = wasPlaying;
  }

  int timesWithoutAnIdea() const {
    const auto found = board.diary().find("wandered");
    return found == board.diary().end() ? 0 : found->second;
  }

  // Until he has no energy left, nothing to do, or enough of it.
  void playBoard(const BoardId& id, int moves) {
    openBoard(id);
    constexpr int atOnce = 5;
    for (; moves > 0 && !HasFailure(); moves -= atOnce) {
      // One portion in twenty begins with a restart. With 80 moves, which are 16 portions, that is
      // 0.8 restarts on average.
      if (event() && chance.unit() < 0.05f) {
        restart();
        takePart();
      }
      if (!isOnBoard()) openBoard(id);
      const int before = timesWithoutAnIdea();
      const CurrencyId energy = Injection::Need<IBoardManager>().energyType();
      // Who has gems to spend buys as soon as he has less than 60, others only when nothing is
      // left.
      if (valueOf(energy) < (GetParam().gems > 0 ? 60 : 1)) buyEnergy(energy);
      if (valueOf(energy) < 1 || !isOnBoard()) break;
      try {
        isPlaying = true;
        board.play(atOnce);
      } catch (const BoardIsGone&) {
        // The exception may come between pressing and letting go, so the finger is lifted here.
        // Otherwise the next tap would begin with one still down.
        app->stage().pointerUp(0, {});
      }
      isPlaying = false;
      answerPopups();
      if (timesWithoutAnIdea() - before > atOnce / 2) break;
    }
    if (HasFailure()) std::puts(DebugLogReport::CreateSection("Context").c_str());
    leaveBoard();
  }
  // With what gems he has.
  void buyEnergy(CurrencyId energy) {
    if (energy != CurrencyId::Energy || valueOf(CurrencyId::Gems) < 15) return;
    OutOfEnergyPopup::Show(energy);
    frame(60);
    auto* popup = app->world().root().findBelow<OutOfEnergyPopup>();
    if (popup) popup->OnPurchaseButton();
    frame(60);
    closePopups();
  }
  void takePrizes() {
    if (!event()) return;
    const Ref<LiveOpEvent> played = event();
    auto* season = played->TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
    for (const Ref<AbstractLiveOpFeature>& feature : played->features().all()) {
      if (auto* quests = dynamic_cast<QuestsLiveOpFeature*>(feature.get())) quests->ClaimCompleteQuests();
      // Tiers of a season are collected one by one below, so its goals are left out here.
      auto* goals = season ? nullptr : dynamic_cast<ILiveOpFeatureGoalProvider*>(feature.get());
      if (goals) share = std::max(share, goals->GetTotalProgress());
      // Gives one goal per call and returns false when there is none left to give.
      while (goals && goals->AwardCompleteGoal()) {
      }
    }
    for (RewardTierGoal* tier : season ? season->AllGoals() : std::vector<RewardTierGoal*>())
      season->Collect(*tier, SeasonPassSide::Free, Injection::Need<OstrelUIController>().object());
    frame(120);
    closePopups();
  }
  void buyPrizes() {
    auto* shop = event() ? event()->TryGetFeatureProcessor<ShopGoalListLiveOpFeature>() : nullptr;
    if (!shop) return;
    for (const auto& offered : shop->GetProducts()) {
      // What can be bought is asked anew for each offer. Once one has been bought the next in the
      // list may have its turn, so a single pass can buy several.
      if (offered.product != shop->GetBuyableProduct()) continue;
      ++prizes;
      Injection::Need<BankController>().PurchaseProduct(dynamic_cast<StoreProduct&>(*offered.product),
                                                        nullptr);
      frame(120);
      closePopups();
    }
  }

  DateTime end;
  std::string family;
  RewardContext context;
  int64_t points = 0;
  int prizes = 0;
  float share = 0;  // of the way to the last prize
  std::map<std::string, int64_t> rewards;
  Weak<App> heard;
  bool isPlaying = false;
  // A fixed seed, so that the choices made here come in the same order in each run.
  Random chance{20261224};
};

TEST_P(EventDaysTest, BringsSomethingToWhoPlaysItThrough) {
  double minutes = 0;
  waitForEvent();
  ASSERT_TRUE(event() || !rewards.empty()) << "it begins by itself";
  // Decides how often he comes: once a day if more than a week is left, otherwise twice, with
  // pauses of 10 and 14 hours.
  const bool isLong = end - app->clock()->utcNow() > TimeSpan::fromDays(7);
  for (bool isMorning = true;
       event() && app->clock()->utcNow() < end + TimeSpan::fromDays(1) && !HasFailure();
       isMorning = !isMorning) {
    const int64_t before = frames;
    takePart();
    const bool isRunning = event() && event()->GetCurrentPhase()->phaseId() == LiveOpPhaseId::Running;
    // Tools of its own board have to rest: meanwhile he is at the market.
    for (int visit = 0; visit < 2 && !HasFailure(); ++visit) {
      // Asked anew for each visit, since the event may be gone. After the first board was played
      // the pointer is just compared with null and not followed.
      const IBoardOwner* own = isRunning && event() ? event()->board() : nullptr;
      if (own) playBoard(own->boardId(), 80);
      playBoard(BoardId(BoardId::Default), own ? 30 : 65);
      if (own) goAway(0.1);
    }
    // Frames are counted at 60 a second, so 3600 make a minute.
    minutes += double(frames - before) / 3600;
    takePrizes();
    buyPrizes();
    goAway(isLong ? 24 : isMorning ? 10 : 14);
  }
  // Three days away take the clock well past the end. The loop then gives the event up to a minute
  // to show its last popups and go.
  goAway(72);
  for (int i = 0; i < 60 && event(); ++i) {
    closePopups();
    frame(60);
  }
  EXPECT_FALSE(event());
  // The event no longer exists here, so score and rank are taken from the results that were kept
  // for its family. Without a ranking the points from the trackers are printed.
  const auto results =
      Injection::Need<LiveOpsManager>().GetResults(*CMS::liveOps()->m_eventIds->GetById(family));
  const auto* ranking =
      results.empty() ? nullptr : dynamic_cast<const LiveOpResultLeaderboardDto*>(results.back().get());
  std::string gained;
  for (const auto& [id, count] : rewards)
    gained += (gained.empty() ? "" : ", ") + std::to_string(count) + " " + id;
  if (prizes > 0) gained += ", " + std::to_string(prizes) + " prizes bought";
  EXPECT_FALSE(gained.empty());
  std::printf("| %s | %.0f | %lld | %.0f%% | %s | %s |\n",
              GetParam().name,
              minutes,
              static_cast<long long>(ranking ? ranking->m_score : points),
              double(share) * 100,
              ranking ? std::to_string(ranking->m_rankReached).c_str() : "",
              gained.c_str());
}

// Each takes minutes, but for the shortest.
std::vector<EventOfTheYear> eventsToPlay() {
  // Without the folder just the shortest one is played, which keeps a normal run quick.
  if (!std::getenv("EVENTS")) return {{"gift", "6.1"}};
  return {{"toyWorkshop", "5.1", 3},
          {"island", "6.1", 1},
          {"toyWorkshopRanks", "5.1"},
          {"toyFair", "5.1"},
          {"gift", "6.1"},
          {"lanternSeason", "7.1", 1},
          {"paperLanterns", "7.1"},
          {"boatLanterns", "7.1"},
          {"turnipLanterns", "7.1"},
          {"longQueue", "8.1"},
          {"lanternNight", "9.1"},
          {"biscuitTin", "10.1", 0, 200},
          {"stallOpposite", "11.1"},
          {"criticsDinner", "15", 1},
          {"criticsVisit", "15"}};
}
INSTANTIATE_TEST_SUITE_P(Year, EventDaysTest, testing::ValuesIn(eventsToPlay()), [](const auto& event) {
  // The name becomes part of the test's name, so it may hold just letters and digits, and must not
  // occur twice.
  return std::string(event.param.name);
});

}  // namespace
}  // namespace mirrowen
