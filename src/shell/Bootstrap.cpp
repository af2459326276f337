#include "shell/Bootstrap.h"

#include "content/CMSService.h"
#include "content/data/cutscenes/ChatContent.h"
#include "content/data/shared/ContentDatabase.h"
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
#include "meta/MetaUpdateFSM.h"
#include "meta/characters/CharacterTasks.h"
#include "meta/collection/PackOpening.h"
#include "meta/map/MapDebugDisplay.h"
#include "meta/map/MapPicture.h"
#include "meta/map/MapTasks.h"
#include "meta/notifications/LocalNotificationManager.h"
#include "save/ModelManager.h"
#include "services/FocusManager.h"
#include "services/ServiceManager.h"
#include "services/SessionTracker.h"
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

// What testers may do to the game. Players have none of it.
static void obeyTester([[maybe_unused]] const std::string& command) {
#ifndef NDEBUG
  if (setDebugOption(command)) return;
  if (command == "options") DebugPanel::Toggle();
  if (command == "board generator") DebugGeneratorInfoPanel::Toggle();
  if (command == "town memory") AreaHandlingTask::PrintMapTextureStats();
  if (command == "town display") MapDebugDisplay::Toggle();
  if (auto* town = Injection::Get<MapPicture>(); town && command == "town colours") town->toggleColours();
  if (command.starts_with("pack ")) GivePack(command.substr(5));
  obeyAboutCustomers(command);
  constexpr std::string_view chat = "chat ";
  if (command.starts_with(chat) && CMS::content()) {
    auto* wanted = CMS::content()->m_chats->GetById(command.substr(chat.size()));
    if (!wanted) return Log::Error("There is no such chat: " + command);
    metaBus()->Dispatch(ChatRequestedEvent{{}, Ref<const ChatDefinition>(wanted), {}, {}});
  }
#endif
}

void Bootstrap::obey(const std::string& command) {
  obeyTester(command);
  if (command == "environments") Injection::Need<EnvironmentModel>().RequestTestEnvironmentChange();
  if (command == "reload" || command == "environments") Injection::Need<IMetaReloader>().TryReload();
  auto* store = dynamic_cast<MockIAPService*>(Injection::Get<IIAPService>());
  if (store && command.starts_with("store ")) store->SetOpen(command == "store open");
  if (command.starts_with("link ")) Injection::Need<App>().linkOpened.raise(command.substr(5));
  constexpr std::string_view away = "away ";
  auto* clock = dynamic_cast<SettableClock*>(Injection::Get<Clock>());
  if (!command.starts_with(away) || !clock) return;
  OnApplicationPause(true);
  clock->advance(TimeSpan::fromMinutes(std::atof(command.c_str() + away.size())));
  OnApplicationPause(false);
}

}  // namespace mirrowen
