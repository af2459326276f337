/*
 * Shows which build is running and lets a developer send reports, cause errors and make saving
 * fail. reportsPage writes the report actions, then calls writeBuild, writeErrors and writeSaves
 * in turn. Most buttons only hand a text to the log, whereas the save switches change the storage
 * service's own hooks, which stay as set after the page is closed.
 */
#include <stdexcept>

#include "debug/BugReporter.h"
#include "debug/DebugLogReport.h"
#include "debug/DebugOptions.h"
#include "debug/DebugPanel.h"
#include "engine/Random.h"
#include "engine/World.h"
#include "foundation/BuildSettings.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "services/ILocalStorageService.h"
#include "services/IPlayerSupportService.h"
#include "services/IServiceManager.h"
#include "state/environment/EnvironmentModel.h"
#include "ui/popups/CustomerSupport.h"

namespace mirrowen {
namespace {

void writeBuild(DebugPage& page) {
  page.heading("Build");
  page.show("Build Number", BuildSettings::buildNumber);
  page.show("Bundle Timestamp", BuildSettings::buildTimestamp);
  page.show("Server Environment", Injection::Need<EnvironmentModel>().environmentId());
  page.show("Release Staging", BuildSettings::isReleaseStaging ? "True" : "False");
  page.show("Release Candidate", BuildSettings::isReleaseCandidate ? "True" : "False");
}

// Nobody catches it, and the game goes on.
Async<> crash() {
  // Waits until a second of world time has passed, one frame at a time, so the exception is thrown
  // from a later frame and not inside the button's callback.
  const World& world = Injection::Need<World>();
  const double start = world.time.now;
  while (world.time.now < start + 1) co_await Injection::Need<World>().nextFrame;
  throw std::runtime_error("Crashing via debug menu");
}

void writeErrors(DebugPage& page) {
  page.heading("Error Utils: to see what becomes of errors");
  page.action("LogError", [] { Log::Error("What happened? Why did you want an error?"); });
  page.action("CatchObjectState", [] { Log::Error(DebugLogReport::CreateSection("LiveOps")); });
  // The cast drops the task, so no caller awaits it or receives its exception.
  page.action("Crash", [] { (void)crash(); });
  page.action("SendCrashLogMessage", [] {
    Log::Error("Sending a random message to crash log, " +
               std::to_string(Random::unpredictable().between(0, 10)) + ".");
  });
  // The exception is only made and handed to the log, never thrown, unlike the one in crash.
  page.action("SendCrashLogException", [] { Log::Exception(std::runtime_error("Curl error 500")); });
  page.action("CrashLogTestRejectIgnore", [] { Log::Error("Reject me!"); });
}

void writeSaves(DebugPage& page) {
  auto* storage = IServiceManager::Find<ILocalStorageService>();
  if (!storage) return;
  page.heading("Save System: as if there were no room");
  // A reference, which the callbacks keep too, so the service has to outlive the page.
  LocalStorageServiceHooks& hooks = storage->Hooks();
  page.flag("SaveVerifyFail", hooks.failsToVerify, [&hooks](bool fails) { hooks.failsToVerify = fails; });
  page.flag("SaveWriteFail", hooks.failsToSave, [&hooks](bool fails) { hooks.failsToSave = fails; });
  page.number("SaveSizeMultiplier", hooks.sizeMultiplier, [&hooks](int64_t times) {
    // Limited before it is narrowed to 32 bits: 0 becomes 1, and 5000 becomes 1000.
    hooks.sizeMultiplier = int32_t(std::clamp<int64_t>(times, 1, 1000));
  });
}

}  // namespace

void reportsPage(DebugPage& page) {
  page.action("SendLogReport", [] {
    // The panel is hidden before the report is started, not after.
    DebugPanel::Hide();
    (void)BugReporter::SendBugReport();
  });
  page.action("SimulateCustomerSupportReport", [] {
    // Raises the event by hand, as if the support service had reported a message; without that
    // service the button does nothing.
    if (auto* support = IServiceManager::Find<IPlayerSupportService>())
      support->onConversation.raise("Message Add");
  });
  page.action("PrintCustomerSupportString",
              [] { Log::MessageRelease(CustomerSupport::GetBreadcrumbString()); });
  writeBuild(page);
  writeErrors(page);
  writeSaves(page);
}

}  // namespace mirrowen
