/*
 * Leads a module through its life: it is loaded and constructed, entered, updated each frame, and
 * at last taken down behind the loading screen. The module passes from state to state through the
 * ModuleManager, which holds the current one and the one to follow. A ChangeModuleEvent sets the
 * next module and opens the way out of the running state.
 */
#include "shell/ModuleStates.h"

#include <cstdio>

#include "delivery/QuickFixResolver.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/FilesAhead.h"
#include "engine/World.h"
#include "foundation/Injection.h"
#include "foundation/LoadQueue.h"
#include "foundation/Log.h"
#include "save/ModelManager.h"
#include "services/ServiceManager.h"
#include "services/SessionTracker.h"
#include "shell/CrashLogController.h"
#include "shell/GameplayModule.h"
#include "shell/ShellEvents.h"
#include "shell/StartScreens.h"
#include "ui/framework/LoadingScreenMonitor.h"
#include "ui/framework/MoravelLoadingScreenController.h"

namespace mirrowen {

// Ends at once for a missing or empty queue; otherwise it starts the queue and looks once a frame
// whether it still runs.
static Async<> load(Ref<LoadQueue> queue) {
  if (!queue || queue->empty()) co_return;
  queue->Start();
  while (queue->isRunning()) co_await Injection::Need<World>().nextFrame;
}

Async<> ShellStateInitModule::Work() {
  LoadingScreenMonitor& monitor = Injection::Need<LoadingScreenMonitor>();
  monitor.ModuleLoadingStarted();
  ModuleManager& modules = Injection::Need<ModuleManager>();
  // At the first start no next module is set, so the first one is made here. The local reference
  // keeps it alive while the manager drops the old module.
  const Ref<AbstractModule> module = modules.nextModule() ? modules.nextModule() : MakeFirstModule();
  modules.ClearCurrentModule();
  modules.SetCurrentModule(module);
  module->Init();
  // Init comes before this, as the tasks fill the queue there; Construct comes after, as it may
  // count on what was loaded.
  co_await load(module->GetLoadQueue());
  showLoadingProgress(0.9f);
  module->Construct();
  co_await Injection::Need<World>().nextFrame;  // everything finds its place
  module->SecondaryConstruct();
  co_await load(module->GetSecondaryLoadQueue());
  monitor.ModuleLoadingCompleted();
}

Async<> ShellStateEnterModule::Work() {
  if (const Ref<AbstractModule> module = Injection::Need<ModuleManager>().currentModule()) module->Enter();
  co_return;
}

// How long the player waited stands in the log.
static Async<> openTown(TimeSpan began) {
  co_await fadeLoadingScreen();
  char text[64];
  std::snprintf(text,
                sizeof text,
                "The town is open after %.2f seconds",
                (Injection::Need<Clock>().steadyNow() - began).totalSeconds());
  Log::MessageRelease(text);
  PerformanceController::EndStartup();
  // Reached only after the loading screen has faded, so a start that breaks off earlier doesn't
  // end the trial.
  QuickFixResolver::EndTrial();
  (void)rememberOpening();
  co_await hideLoadingScreen();
  // The town itself is drawn soon after the player can touch it, and needs most of them.
  World& world = Injection::Need<World>();
  // Counts in unscaled time, so a slowed or halted game clock doesn't lengthen the wait: begun at
  // 31.0, it ends at the first frame from 33.0 on.
  for (const double drawn = world.time.unscaledNow + 2; world.time.unscaledNow < drawn;)
    co_await world.nextFrame;
  rememberFiles(Injection::Need<Device>().dataFolder, Injection::Need<ServiceManager>().worker());
}

void ShellStateRunModule::OnEnable() {
  (void)openTown(m_leftAt);
  Injection::Need<ServiceManager>().aggregates.crashReporting.SetBreadcrumb("ModuleName", "Meta");
}

ShellStateRunModule::ShellStateRunModule() : m_leftAt(Injection::Need<Clock>().steadyNow()) {}

// The next opening is timed from here, so taking down the old town counts as well. Left at 100
// seconds and faded in at 108.5, the log says 8.50 seconds.
void ShellStateRunModule::OnDisable() { m_leftAt = Injection::Need<Clock>().steadyNow(); }

void ShellStateRunModule::OnUpdate() {
  if (const Ref<AbstractModule> module = Injection::Need<ModuleManager>().currentModule()) module->Update();
  // Comes after the module, so the models are updated with what its tasks changed in this same
  // frame.
  Injection::Need<ModelManager>().Update();
}

Async<> ShellStateExitModule::Work() {
  ModuleManager& modules = Injection::Need<ModuleManager>();
  const Ref<AbstractModule> module = modules.currentModule();
  if (module) module->Exit();
  // The screen must cover the town before Dispose, or the player would watch it being taken apart.
  co_await showLoadingScreen();
  if (module) module->Dispose();
  modules.ClearCurrentModule();
  // Only after the module is gone, since until then it may still use these assets.
  for (const auto& item : LoadAddressableIndex::GetAllItems()) item->Unload();
}

void ChangeModuleTransition::OnEnable() {
  m_isAsked = false;
  Injection::Need<EventDispatcher>().Add<ChangeModuleEvent>(*this, [this](const ChangeModuleEvent& change) {
    // The first request wins. A second one before the state is left is logged, and its module is
    // dropped.
    if (std::exchange(m_isAsked, true)) return Log::Error("Tried to change module multiple times.");
    Injection::Need<ModuleManager>().SetNextModule(change.nextModule);
  });
}

// Waits for the state to complete, so a refresh that comes up halfway doesn't cut its work short.
bool EarlyExitTransition::Validate() {
  return from().isComplete() && Injection::Need<SessionTracker>().pendingGameRefresh();
}

}  // namespace mirrowen
