/*
 * Sets up the managers, boards and event task of the game without a screen, and lets tests drive
 * them by the clock. A test writes schedules into titleData with deliver() or
 * deliverFromCalendar(), moves time with play() or goTo(), and then looks at event(), phase() or
 * goals(). SetUp() and restartGame() both end in startAndEnter(), so a restarted game comes up in
 * the same order as a new one. The models belong to the fixture and outlive a restart, while the
 * task is made anew.
 */
#pragma once

#include "board/BoardRewards.h"
#include "board/RandomNumberGenerators.h"
#include "board/entities/Contexts.h"
#include "board/managers/BoardManager.h"
#include "board/managers/DefaultBoardOwner.h"
#include "board/managers/MultipleBoardsManager.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/framework/VeskJson.h"
#include "engine/World.h"
#include "engine/canvas/Stage.h"
#include "foundation/ManagedPool.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpEventBoard.h"
#include "liveops/LiveOpRewards.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/MetaLiveOpsTask.h"
#include "liveops/ScheduleManager.h"
#include "liveops/features/LeaderboardFeatures.h"
#include "liveops/leaderboards/LocalLeaderboards.h"
#include "meta/IdentifiedVariablesManager.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "save/gameplay/GameplayModel.h"
#include "save/registry/RegistryModel.h"
#include "services/ITitleDataService.h"
#include "services/TitleDataPrefix.h"
#include "support/Calendar.h"
#include "support/ConsoleRecorder.h"
#include "support/MetaGame.h"
#include "support/QuietTown.h"

namespace mirrowen {

// Title data that a test fills by hand through all. Schedules are found by their family, where
// match() turns a full key into the name that is handed out; asking for a single key gives null.
struct DeliveredData : Object, ITitleDataProvider {
  const std::string* GetTitleData(const std::string&) const override { return nullptr; }
  const std::map<std::string, std::string>& GetAllTitleData() const override { return all; }
  std::vector<std::pair<std::string, std::string>> TryGetRepeatedTitleData(
      const TitleDataPrefix& prefix) const override {
    std::vector<std::pair<std::string, std::string>> family;
    for (const auto& [key, text] : all) {
      if (const auto name = prefix.match(key)) family.emplace_back(*name, text);
    }
    return family;
  }
  void SetTitleDataOverwrite(const std::map<std::string, std::string>*) override {}
  void EvaluateTitleData() override {}
  const RemoteKVPDataUtil::Evaluation& GetDebugData() const override { return evaluation; }

  std::map<std::string, std::string> all;
  RemoteKVPDataUtil::Evaluation evaluation;
};

// The game behind the screens, with the live events that a test delivers. There is no screen, so what an
// event has to show counts as seen.
class EventGame : public MetaGame {
 protected:
  // Mapped on construction, so both are there before makeManagers() builds the first manager.
  EventGame() {
    Injection::Map<ITitleDataProvider>(titleData);
    Injection::Map<RegistryModel>(registry);
  }

  void makeManagers() override {
    MetaGame::makeManagers();
    add<IdentifiedVariablesManager>();
    Injection::Map<GameplayModel>(gameplay);
    addBoardRewards(*rewards);
    addLiveOpRewards(*rewards);
    add<RandomNumberGenerators>();
    add<DefaultBoardOwner>();
    boards = add<MultipleBoardsManager>();
    add<MetaPriorityManager>()->Activate(*quiet);
    add<ScheduleManager>();
    // The fixed seed gives the same rivals' dice in every run. It is mapped before LiveOpsManager
    // is added, and put among the managers by hand because it was not made by add().
    leaderboards = make<LocalLeaderboards>(Random(7));
    Injection::Map<LocalLeaderboards>(leaderboards);
    managers.push_back(leaderboards);
    liveOps = add<LiveOpsManager>();
    Injection::Map<ILiveOpsManager>(Ref(liveOps));
  }
  // The default board gets its owner before Initialize(), and the event boards follow before the
  // task enters, so the task finds them all in place.
  void startAndEnter() {
    boards->defaultBoardManager()->SetBoardOwner(*Injection::Get<DefaultBoardOwner>());
    boards->defaultBoardManager()->Initialize();
    InitialiseEventBoards();
    ForgetOldLeaderboards();
    task = make<MetaLiveOpsTask>();
    task->Enter();
  }
  void SetUp() override {
    MetaGame::SetUp();
    startAndEnter();
  }
  void TearDown() override {
    task->Exit();
    task->stopListening();
    Injection::DestroyProvider(InjectionContext::Gameplay);  // what a test had there
  }
  void restartGame() {
    task->Exit();
    task->stopListening();
    // The registry goes through its bytes and back, as it would through a file. Thus a test sees
    // what saving and loading make of an event's progress, while titleData and gameplay stay the
    // same objects.
    const std::vector<uint8_t> file = VeskDataVersion::Wrap(registry->SaveToDto())->ToBuffer();
    registry->LoadFromDto(*VeskDataVersion::Unwrap(file, RegistryModelDto::Record));
    restart();
    startAndEnter();
  }

  // Builds the smallest schedule there is: one segment, one occurrence, and no conditions unless
  // one is given. The event has to be known to the CMS by that id.
  void deliver(const std::string& id,
               const char* event,
               DateTime start,
               DateTime end,
               Ref<DataCondition> condition = nullptr) {
    const auto segment = make<LiveOpScheduleSegmentationData>();
    segment->m_id = "everybody";
    if (condition) segment->m_conditions = {condition};
    segment->m_eventDefinition.setValue(CMS::liveOps()->m_eventDefinitions->GetById(event));
    const auto forWhom = make<LiveOpScheduleTemplateDefinition>();
    forWhom->m_id = id;
    forWhom->m_eventSegmentation = {segment};
    const auto occurrence = make<LiveOpScheduleOccurrenceDefinition>();
    occurrence->m_id = id;
    occurrence->m_startTime = start;
    occurrence->m_endTime = end;
    ScheduleDeliveryData schedule;
    schedule.m_template = forWhom;
    schedule.m_occurrences = {occurrence};
    // Written as text, the way schedules arrive, so reading it is tested as well. Delivering the
    // same id again replaces the former schedule.
    titleData->all["liveOpSchedule:" + id] = VeskJson::Write(schedule);
  }

  // One of the calendar's. Gives back its first date.
  DateTime deliverFromCalendar(const std::string& name) {
    const ScheduleDeliveryData schedule = calendarDate(name);
    titleData->all["liveOpSchedule:" + name] = VeskJson::Write(schedule);
    return schedule.m_occurrences[0]->m_startTime;
  }

  // The player is there for some seconds.
  void play(int seconds = 5) {
    // Goes in quarters of a second with an update after each: play(5) makes 20 updates.
    for (int i = 0; i < seconds * 4; ++i) {
      pass(TimeSpan::fromSeconds(0.25));
      task->Update();
    }
  }
  // Nobody is disturbed there.
  void goToMarket() {
    quiet->flags = MetaIdleFlags::Idle | MetaIdleFlags::Core;
    Injection::Need<MetaPriorityManager>().Update();
  }
  void goTo(DateTime time) {
    // Jumps there in one go and then plays the usual five seconds, so the clock ends five seconds
    // after time.
    pass(time - clock->utc);
    play();
  }
  LiveOpEvent* event() {
    // Only the first of the running events, or null when there is none. Tests that deliver several
    // have to look into runningEvents() themselves.
    return liveOps->runningEvents().empty() ? nullptr : liveOps->runningEvents()[0].get();
  }
  LiveOpPhaseId phase() { return event() ? event()->GetCurrentPhase()->phaseId() : LiveOpPhaseId::None; }
  ILiveOpFeatureGoalProvider& goals() {
    // Only for a time when an event with goals is running, as neither is checked here.
    return *event()->TryGetFeatureProcessor<ILiveOpFeatureGoalProvider>();
  }
  void give(CurrencyId currency, int32_t amount) {
    rewards->ApplyReward(ApplyRewardData({CreateCurrencyReward(currency, amount)}));
  }
  void score(int32_t points) { give(CurrencyId::LiveOpToyshopPoints, points); }
  // From now on rewards are seen on their way.
  void letPrizesFly() {
    Injection::Map<Stage>(make<Stage>(*world));
    Injection::Map<MergerUIRewardController>(flights);
    Injection::Map<IRewardPresenter>(flights);
    Injection::Map<GenericManagedPool>(make<GenericManagedPool>(*world));
  }

  const Ref<DeliveredData> titleData = make<DeliveredData>();
  const Ref<RegistryModel> registry = make<RegistryModel>();
  const Ref<GameplayModel> gameplay = make<GameplayModel>();
  const Ref<Contexts> contexts = make<Contexts>();
  const Ref<QuietTown> quiet = make<QuietTown>();
  ConsoleRecorder console;
  // Borrowed from the managers: null until makeManagers() has run.
  MultipleBoardsManager* boards = nullptr;
  LiveOpsManager* liveOps = nullptr;
  Ref<LocalLeaderboards> leaderboards;
  Ref<MetaLiveOpsTask> task;
  // Exists from the start, but the game doesn't find it before letPrizesFly() maps it.
  const Ref<MergerUIRewardController> flights = make<MergerUIRewardController>();
};

}  // namespace mirrowen
