#include "shell/Bootstrap.h"

#include <cctype>

#include "board/frame/BoardSaveSystem.h"
#include "content/CMSService.h"
#include "content/data/cutscenes/ChatContent.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "debug/DebugGeneratorInfoPanel.h"
#include "debug/DebugOptions.h"
#include "debug/DebugPanel.h"
#include "engine/App.h"
#include "engine/Preferences.h"
#include "engine/TypeName.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "foundation/Module.h"
#include "liveops/LiveOpsManager.h"
#include "meta/MetaUpdateFSM.h"
#include "meta/characters/CharacterTasks.h"
#include "meta/collection/PackOpening.h"
#include "meta/cutscenes/CutsceneQueueItem.h"
#include "meta/map/MapDebugDisplay.h"
#include "meta/map/MapPicture.h"
#include "meta/map/MapTasks.h"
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

namespace mirrowen {

Bootstrap::Bootstrap(App& app) : m_fsm(make<ShellFiniteStateMachine2>(app)) {
  app.paused.add(*this, [this](bool isPaused) { OnApplicationPause(isPaused); });
  app.said.add(*this, [this](const std::string& command) { obey(command); });
  app.world().quitting.add(*this, [this] {
    OnApplicationPause(true);
    for (const Ref<AbstractState>& state : m_fsm->GetAllStates()) {
      if (auto* work = dynamic_cast<ShellState*>(state.get())) work->Abandon();
    }
  });
}

Bootstrap::~Bootstrap() = default;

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

void Bootstrap::OnApplicationPause(bool isPaused) {
  Log::MessageRelease(isPaused ? "Application was Paused or Quit" : "Application was unpaused");
  if (!Injection::Get<SessionTracker>()) return;  // still starting
  auto& sessions = Injection::Need<SessionTracker>();
  const auto& focus = Injection::Need<FocusManager>();
  if (sessions.isGameBricked() || focus.isIgnoringFocusChanges()) return;
  ModuleManager& modules = Injection::Need<ModuleManager>();
  LocalNotificationManager& notifications = Injection::Need<LocalNotificationManager>();
  if (isPaused) {
    // What was taken in this very moment would be paid again if its event or its board didn't know of it.
    // The board comes first: it may bring an event points even now.
    if (auto* board = Injection::Get<EventDispatcher>()) board->Dispatch(SaveBoardNowEvent{});
    if (auto* liveOps = Injection::Get<LiveOpsManager>()) liveOps->PushPendingChanges();
    Injection::Need<ModelManager>().OnApplicationPause();
    Injection::Need<Preferences>().save();
    sessions.PauseSession();
    notifications.ScheduleNotifications();
    RememberTown();
    modules.InvokeApplicationPause();
  } else {
    sessions.UnpauseSession();
    notifications.ClearUnidentifiedNotifications();
    modules.InvokeApplicationUnpause();
  }
}

#ifndef NDEBUG
// Leaves only this lesson to learn. It begins when its triggers hold.
static void teach(const std::string& id) {
  auto* lessons = Injection::Get<TutorialManager>();
  if (!lessons) return Log::Error("There are no lessons yet");
  auto* wanted = dynamic_cast<TutorialDefinition*>(CMS::content()->m_tutorials->GetById(id));
  if (!wanted) return Log::Error("There is no such lesson: " + id);
  for (const Ref<VeskTableItem>& row : CMS::content()->m_tutorials->rows()) {
    const auto* lesson = dynamic_cast<const TutorialDefinition*>(row.get());
    if (!lesson || lesson == wanted) continue;
    if (const TutorialIdentifier* taught = lesson->m_identifier.value()) {
      lessons->SetTutorialCompleted(CmsId(*taught));
    }
  }
  lessons->ClearActiveTutorial();
  lessons->RequestTutorial(*wanted);
}
#endif

// What testers may do to the game. Players have none of it.
static bool obeyTester([[maybe_unused]] const std::string& command) {
#ifndef NDEBUG
  if (obeyAboutCustomers(command)) return true;
  constexpr std::string_view chat = "chat ";
  if (command == "options") {
    DebugPanel::Toggle();
  } else if (command == "board generator") {
    DebugGeneratorInfoPanel::Toggle();
  } else if (command == "town memory") {
    AreaHandlingTask::PrintMapTextureStats();
  } else if (command == "town display") {
    MapDebugDisplay::Toggle();
  } else if (auto* town = Injection::Get<MapPicture>(); town && command == "town colours") {
    town->toggleColours();
  } else if (command.starts_with("pack ")) {
    GivePack(command.substr(5));
  } else if (command.starts_with(chat) && CMS::content()) {
    auto* wanted = CMS::content()->m_chats->GetById(command.substr(chat.size()));
    if (wanted) {
      tellMeta(ChatRequestedEvent{{}, Ref<const ChatDefinition>(wanted), {}, {}});
    } else {
      Log::Error("There is no such chat: " + command.substr(chat.size()));
    }
  } else if (command.starts_with("scene ") && CMS::content()) {
    auto* wanted = CMS::content()->m_cutscenes->GetById(command.substr(6));
    auto* story = Injection::Get<ProgressionHandlingQueue>();
    if (!wanted) Log::Error("There is no such scene: " + command.substr(6));
    if (!story) Log::Error("There is no town yet");
    if (wanted && story) story->Add(make<CutsceneQueueItem>(*wanted));
  } else if (command.starts_with("lesson ")) {
    teach(command.substr(7));
  } else {
    return setDebugOption(command);  // last: there is one for each offer, whatever its name
  }
  return true;
#else
  return false;
#endif
}

void Bootstrap::obey(const std::string& command) {
  constexpr std::string_view away = "away ";
  auto* services = Injection::Get<GameServices>();
  auto* store = dynamic_cast<MockIAPService*>(Injection::Get<IIAPService>());
  auto* clock = dynamic_cast<SettableClock*>(Injection::Get<Clock>());
  if (obeyTester(command) || (services && services->Obey(command))) return;
  if (command == "environments" || command == "reload") {
    if (command == "environments") Injection::Need<EnvironmentModel>().RequestTestEnvironmentChange();
    Injection::Need<IMetaReloader>().TryReload();
  } else if (store && (command == "store open" || command == "store closed")) {
    store->SetOpen(command == "store open");
  } else if (command.starts_with("link ")) {
    Injection::Need<App>().linkOpened.raise(command.substr(5));
  } else if (clock && command.starts_with(away) && std::isdigit(uint8_t(command.back()))) {
    OnApplicationPause(true);
    clock->advance(TimeSpan::fromMinutes(std::atof(command.c_str() + away.size())));
    OnApplicationPause(false);
  } else {
#ifdef NDEBUG
    const std::string why = "Only builds for development obey testers: scripts/build dev play";
#else
    const std::string why = "docs/testers.md tells what can be said, and from when on";
#endif
    Log::MessageRelease("Nobody understands \"" + command + "\". " + why);
  }
}

}  // namespace mirrowen
