/*
 * Runs the game's state machine frame by frame and answers three signals of the App: a pause, a
 * spoken command, and the end of the game. Pausing and quitting share OnApplicationPause(), which
 * saves in a fixed order. A command goes through obey(), which offers it to the testers' commands
 * first, then to the services, and then tries its own verbs. What isn't understood is answered in
 * the log.
 */
#include "shell/Bootstrap.h"

#include <algorithm>
#include <charconv>

#include "board/frame/BoardSaveSystem.h"
#include "content/CMSService.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "debug/DebugGeneratorInfoPanel.h"
#include "debug/DebugOptions.h"
#include "debug/DebugPanel.h"
#include "delivery/QuickFixResolver.h"
#include "engine/App.h"
#include "engine/Preferences.h"
#include "engine/TypeName.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "foundation/Module.h"
#include "liveops/LiveOpsManager.h"
#include "meta/MetaPriorityManager.h"
#include "meta/MetaUpdateFSM.h"
#include "meta/characters/CharacterTasks.h"
#include "meta/collection/PackOpening.h"
#include "meta/cutscenes/CutsceneQueueItem.h"
#include "meta/map/MapManager.h"
#include "meta/notifications/LocalNotificationManager.h"
#include "meta/story/ProgressionHandlingTask.h"
#include "meta/tutorials/TutorialManager.h"
#include "save/ModelManager.h"
#include "services/FocusManager.h"
#include "services/ServiceManager.h"
#include "services/SessionTracker.h"
#include "shell/GameServices.h"
#include "shell/IMetaReloader.h"
#include "shell/ShellFiniteStateMachine2.h"
#include "shell/ShellState.h"
#include "shell/StartScreens.h"
#include "state/environment/EnvironmentModel.h"
#include "store/bank/MockIAPService.h"
#include "ui/framework/MoravelLoadingScreenController.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

// The state machine is only made here. It starts in onStarted(), when its listener is in place.
Bootstrap::Bootstrap(App& app) : m_fsm(make<ShellFiniteStateMachine2>(app)) {
  app.paused.add(*this, [this](bool isPaused) { OnApplicationPause(isPaused); });
  app.said.add(*this, [this](const std::string& command) { obey(command); });
  app.world().quitting.add(*this, [this] {
    // An ad or a sign-in ends with the game.
    if (auto* focus = Injection::Get<FocusManager>()) focus->StopIgnoringFocusChanges();
    // Quitting saves as a pause does. Were focus changes still ignored, that call would return
    // before it saved anything.
    OnApplicationPause(true);
    // All states are told, not just the current one, and only after the save.
    for (const Ref<AbstractState>& state : m_fsm->GetAllStates()) {
      if (auto* work = dynamic_cast<ShellState*>(state.get())) work->Abandon();
    }
  });
}

// Defined here, where the state machine's type is complete: the header only declares it.
Bootstrap::~Bootstrap() = default;

// The listener comes before Start(), so that a change of state raised by Start() leaves its
// breadcrumb too.
void Bootstrap::onStarted() {
  m_fsm->onStateChanged.add(*this, [](const AbstractState& state) {
    Injection::Need<ServiceManager>().aggregates.crashReporting.SetBreadcrumb("ShellState",
                                                                              typeName(typeid(state)));
  });
  m_fsm->Start();
}

void Bootstrap::update() {
  if (m_fsm->isRunning()) m_fsm->Update();
}

// Whoever leaves while the game is loading has not crashed, unless it had broken off.
static void endTrialOfCorrections() {
  // The trial goes on only if the error popup is on the screen at this moment. One that doesn't
  // exist or is hidden counts as a normal leave.
  const auto* popups = Injection::Need<MoravelLoadingScreenController>().popupController();
  const auto* error = popups->GetPopupOfType<StartErrorPopup>();
  if (!error || !error->isVisible()) QuickFixResolver::EndTrial();
}

// Called by the App's signal, by quitting and by beAway(). Three cases end it early: the game is
// still starting, it is bricked, or focus changes are being ignored. The bricked case is tested
// before the ignored focus, so it takes effect even during an ad.
void Bootstrap::OnApplicationPause(bool isPaused) {
  Log::MessageRelease(isPaused ? "Application was Paused or Quit" : "Application was unpaused");
  if (!Injection::Get<SessionTracker>()) return;  // still starting
  auto& sessions = Injection::Need<SessionTracker>();
  LocalNotificationManager& notifications = Injection::Need<LocalNotificationManager>();
  if (sessions.isGameBricked()) {
    // Nobody is called back to a game that was deleted, or sees its town again.
    notifications.ClearNotifications();
    return ForgetTown();
  }
  // Holds for both directions: neither the pause nor the return from it has any effect on
  // sessions, saves or notifications.
  if (Injection::Need<FocusManager>().isIgnoringFocusChanges()) return;
  ModuleManager& modules = Injection::Need<ModuleManager>();
  if (isPaused) {
    // What was taken in this very moment would be paid again if its event or its board didn't know of it.
    // The board comes first: it may bring an event points even now.
    if (auto* board = Injection::Get<EventDispatcher>()) board->Dispatch(SaveBoardNowEvent{});
    if (auto* liveOps = Injection::Get<LiveOpsManager>()) liveOps->PushPendingChanges();
    endTrialOfCorrections();
    // After the board and the live events have handed over what was pending, so that the models
    // are saved with it.
    Injection::Need<ModelManager>().OnApplicationPause();
    Injection::Need<Preferences>().save();
    sessions.PauseSession();
    notifications.ScheduleNotifications();
    RememberTown();
    modules.InvokeApplicationPause();
  } else {
    // The session resumes first, and the modules hear of it last, as with the pause.
    sessions.UnpauseSession();
    notifications.ClearUnidentifiedNotifications();
    modules.InvokeApplicationUnpause();
  }
}

#ifndef NDEBUG
// Leaves only this lesson to learn. It begins when its triggers hold.
static void teach(const std::string& id) {
  // Marks all other lessons as completed, clears the active one, which may be among them, and then
  // requests the wanted one. An unknown id changes nothing.
  auto* lessons = Injection::Get<TutorialManager>();
  auto* wanted = dynamic_cast<TutorialDefinition*>(CMS::content()->m_tutorials->GetById(id));
  if (!wanted) return Log::Error("There is no lesson \"" + id + "\" in content/content/tutorials.json");
  for (const Ref<VeskTableItem>& row : CMS::content()->m_tutorials->rows()) {
    const auto* lesson = dynamic_cast<const TutorialDefinition*>(row.get());
    if (!lesson || lesson == wanted) continue;
    // A row without an identifier can't be marked, and is passed over.
    if (const TutorialIdentifier* taught = lesson->m_identifier.value()) {
      lessons->SetTutorialCompleted(CmsId(*taught));
    }
  }
  lessons->ClearActiveTutorial();
  lessons->RequestTutorial(*wanted);
  Log::MessageRelease("Only " + id + " is left to learn: it begins when its triggers hold");
}

// Nobody plays two at once: those of the story and of events end first.
static void playScene(const std::string& id) {
  auto* wanted = CMS::content()->m_cutscenes->GetById(id);
  if (!wanted) return Log::Error("There is no scene \"" + id + "\" in content/content/cutscenes.json");
  auto* story = Injection::Get<ProgressionHandlingQueue>();
  if (!story) return Log::Error("There is no town to play it in");
  const auto scene = make<CutsceneQueueItem>(*wanted);
  // The mask passed on has all bits set but these three. If they were 1, 2 and 4, it would be ~7,
  // which is -8. The callback holds its own reference to the scene, so the scene lives until its
  // turn comes.
  constexpr auto others = MetaIdleFlags::Cutscenes | MetaIdleFlags::LiveOps | MetaIdleFlags::ProgressionQueue;
  Injection::Need<MetaPriorityManager>().WhenQuiet(
      *scene, INT32_MAX, MetaIdleFlags(~int32_t(others)), [scene, story] { story->Add(scene); });
  Log::MessageRelease("The scene " + id + " comes next");
}

// True means that the command was dealt with, even if only by an error in the log, so that obey()
// doesn't answer a second time. The three debug options give back the answer of setDebugOption()
// instead.
static bool obeyAboutTown(const std::string& command) {
  if (!Injection::Need<MapManager>().characterContainer()) {
    Log::Error("There is no town: a board is played on its own");
  } else if (command == "town memory") {
    return setDebugOption("PrintTextureMemoryStats");
  } else if (command == "town display") {
    return setDebugOption("ShowMetaMapStatistics");
  } else if (command == "town colours") {
    return setDebugOption("ShowMetaMapDebugColors");
  } else if (!obeyAboutCustomers(command)) {
    Log::Error("The town can be full, empty, closed, display, memory or colours, not \"" + command + '"');
  }
  return true;
}
#endif

// Else it is being built, or a question stands in the way.
static bool isPlayed() {
  // False as well before there is a module manager or a current module, so this can be asked at
  // any time.
  const auto* modules = Injection::Get<ModuleManager>();
  return modules && modules->currentModule() &&
         modules->currentModule()->lifecycle() == ModuleLifecycle::Update;
}

// What testers may do to the game. Players have none of it.
static bool obeyTester([[maybe_unused]] const std::string& verb, [[maybe_unused]] const std::string& rest) {
#ifndef NDEBUG
  // Put together again with a single space, so "town   full" is compared as "town full". The
  // result false lets obey() try its other verbs.
  const std::string command = rest.empty() ? verb : verb + ' ' + rest;
  if (command == "options") {
    Log::MessageRelease(DebugPanel::Toggle() ? "The options are shown" : "The options are hidden");
  } else if (!isPlayed()) {
    // While the game is starting, "options" and the debug options are all that testers have:
    // "scene" or "pack" would need a town or a player's progress.
    return setDebugOption(command);
  } else if (command == "board generator") {
    Log::MessageRelease(DebugGeneratorInfoPanel::Toggle() ? "Tap a generator to see what it holds"
                                                          : "The generator's panel is hidden");
  } else if (verb == "town" && rest != "end") {  // which ends the offer of that name
    return obeyAboutTown(command);
  } else if (verb == "pack") {
    GivePack(rest);
  } else if (verb == "chat") {
    return setDebugOption("PlayChat " + rest);
  } else if (verb == "scene") {
    playScene(rest);
  } else if (verb == "lesson") {
    teach(rest);
  } else {
    return setDebugOption(command);  // last: there is one for each offer, whatever its name
  }
  return true;
#else
  return false;
#endif
}

// Plays an absence: pause, move the clock, return. It takes the same path as a real one, so saves,
// sessions and notifications are exercised too. Only a SettableClock can be moved.
void Bootstrap::beAway(const std::string& time) {
  auto* clock = dynamic_cast<SettableClock*>(Injection::Get<Clock>());
  if (!clock) return Log::Error("Nobody is away from a window by words: that needs --offscreen");
  double minutes = 0;
  // Ten years of 365 days, which is 5256000 minutes.
  constexpr double most = 10 * 365 * 24 * 60;
  const auto [end, error] = std::from_chars(time.data(), time.data() + time.size(), minutes);
  // The number must fill the whole text: "90x" stops at the x and is refused. The condition is
  // written as a negation so that "nan", which from_chars reads, is refused as well, since each
  // comparison with it is false.
  if (error != std::errc() || end != time.data() + time.size() || !(minutes > 0 && minutes <= most))
    return Log::Error("It is \"away 90\", in minutes, not \"away " + time + '"');
  OnApplicationPause(true);
  clock->advance(TimeSpan::fromMinutes(minutes));
  OnApplicationPause(false);
  Log::MessageRelease("The player was away for " + time + " minutes");
}

void Bootstrap::obey(const std::string& command) {
  const std::string verb = command.substr(0, command.find(' '));
  // Skips all spaces after the verb: in "away   90" the first other character is at 7, which
  // leaves "90". For "reload" nothing is found, and min() turns npos into the length 6, which
  // gives an empty rest. Without it, substr() would throw.
  const std::string rest =
      command.substr(std::min(command.find_first_not_of(' ', verb.size()), command.size()));
  auto* services = Injection::Get<GameServices>();
  // Null unless the store is the mock, so with another one "store" ends in the last branch, as an
  // unknown command.
  auto* store = dynamic_cast<MockIAPService*>(Injection::Get<IIAPService>());
  if (obeyTester(verb, rest) || (services && services->Obey(verb, rest))) return;
  // Both verbs build the town anew. "environments" first requests the change, so that the reload
  // comes after it.
  if ((verb == "environments" || verb == "reload") && isPlayed()) {
    if (verb == "environments") Injection::Need<EnvironmentModel>().RequestTestEnvironmentChange();
    Injection::Need<IMetaReloader>().TryReload();
  } else if (verb == "store" && store) {
    if (rest != "open" && rest != "closed") return Log::Error("The store can be open or closed, not " + rest);
    store->SetOpen(rest == "open");
    Log::MessageRelease("The platform's store is " + rest);
  } else if (verb == "link" && isPlayed()) {
    if (rest.empty()) return Log::Error("It is \"link mirrowen://popup/open?id=store\"");
    Injection::Need<App>().linkOpened.raise(rest);
  } else if (verb == "away") {
    beAway(rest);
  } else {
#ifdef NDEBUG
    const std::string why = "Only builds for development obey testers: scripts/build dev play";
#else
    const std::string why = "docs/testers.md tells what can be said, and from when on";
#endif
    Log::MessageRelease("Nobody understands \"" + command +
                        (isPlayed() ? "\". " : "\" yet, while the game is starting. ") + why);
  }
}

}  // namespace mirrowen
