/*
 * Turns errors in the console, stalls, low memory and calls for help into reports. Each report is
 * written to a file, and also sent by a worker of its own if the service has an address. Features
 * switch all of this while the game runs: toggle() makes or drops the client, and
 * toggleHeartbeat() follows it. Without m_client nothing may be reported, so the callers of
 * report() make sure of it. PerformanceController switches two other services in the same way.
 */
#include "shell/CrashLogController.h"

#include <filesystem>
#include <fstream>

#include "content/VeskDataAsset.h"
#include "debug/ConsoleHistory.h"
#include "debug/DebugLogReport.h"
#include "engine/App.h"
#include "engine/Console.h"
#include "engine/Heartbeat.h"
#include "engine/Http.h"
#include "engine/Json.h"
#include "engine/TimeText.h"
#include "engine/Worker.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MoravelSettings.h"
#include "foundation/MoravelStringUtil.h"
#include "services/Analytics.h"
#include "services/AnalyticsEvents.h"
#include "services/ICrashReportingService.h"
#include "services/IPlayerSupportService.h"
#include "services/IServerTimeService.h"
#include "services/ITitleDataService.h"
#include "services/ServiceManager.h"
#include "services/providers/ProviderCrashLog.h"
#include "services/providers/ReportFile.h"
#include "state/environment/EnvironmentModel.h"
#include "state/features/FeatureModel.h"
#include "ui/popups/CustomerSupport.h"

namespace mirrowen {

static bool isActive(const char* feature) { return FeatureModel::IsFeatureActive(feature); }
// Whether reports have it.
static bool isOption(const char* feature) {
  // Error_AllFeatures turns on each option that is asked for here, whatever its own switch says.
  return isActive(feature) || isActive(GameFeature::Error_AllFeatures);
}

// A folder for the files of the last report of its kind: all saves with their backups, and what else there
// is.
static void keepFiles(const std::string& kind, std::string log) {
  // The paths are worked out here and copied into the job, because the rest runs on a worker. An
  // empty log writes no logReport.txt.
  auto& services = Injection::Need<ServiceManager>();
  const std::filesystem::path folder = services.dataFolder() / "Reports" / kind;
  const std::filesystem::path saves = services.dataFolder() / "Models";
  (void)services.worker().run([folder, saves, log = std::move(log)] {
    // Reports must not fail because of their files.
    std::error_code failure;
    // The old folder goes first, so that files of an earlier report don't mix with these. Each
    // step puts its failure into the same variable, which nobody reads, and the next step is tried
    // all the same.
    std::filesystem::remove_all(folder, failure);
    std::filesystem::create_directories(folder, failure);
    // Without further options this copies the files that lie directly in the folder, but not its
    // subfolders.
    std::filesystem::copy(saves, folder, failure);
    if (!log.empty()) std::ofstream(folder / "logReport.txt") << log;
  });
}

CrashLogController::CrashLogController() : m_filter(MIRROWEN_VERSION) {
  // Before toggle(), so that the filter already has the packaged rules when the first error is
  // heard.
  m_filter.AddRejectionRules(*VeskDataAsset<ErrorReportingRejectionRules>("errorRejectionRules"), false);
  FeatureModel::GetFeature(GameFeature::Error_CrashLogEnabled)
      ->onActiveChanged.add(*this, [this](GameFeature&) { toggle(); });
  if (auto* support = IServiceManager::Find<IPlayerSupportService>())
    support->onConversation.add(*this, [this](const std::string& event) { reportCallForHelp(event); });
  toggle();
  if (!m_client) Log::MessageRelease("CrashLog Logging: Feature is disabled, skipping initialisation.");
  for (const char* feature : {GameFeature::Error_ANR, GameFeature::Error_OOM, GameFeature::Error_AllFeatures})
    FeatureModel::GetFeature(feature)->onActiveChanged.add(*this,
                                                           [this](GameFeature&) { toggleHeartbeat(); });
  auto* app = Injection::Get<App>();
  // Without an App there are no frames: nothing beats the heartbeat or calls deliver(), but
  // reports are still written to their files.
  if (!app) return;
  app->world().animate.add(*this, [this] {
    // The worker exists only once an address has been found.
    if (m_sender) m_sender->deliver();
    const double still = m_heartbeat ? m_heartbeat->beat() : 0;
    // The heartbeat may be there for low memory alone, so the option for stalls is asked again.
    // The seconds are cut, not rounded: 7.9 is told as 7.
    if (still > 0 && m_client && isOption(GameFeature::Error_ANR))
      reportTrouble("The game stood still for " + std::to_string(int64_t(still)) + " seconds");
  });
  app->paused.add(*this, [this](bool isPaused) {
    // Rests during a pause, so that the time away doesn't count as standing still.
    if (m_heartbeat) m_heartbeat->setResting(isPaused);
  });
  toggleHeartbeat();
}

CrashLogController::~CrashLogController() = default;

// On if there is a client and at least one of the two options. A call that changes nothing returns
// early, so it can follow any switch, and going from one option to the other keeps the same
// heartbeat.
void CrashLogController::toggleHeartbeat() {
  const bool isOn = m_client && (isOption(GameFeature::Error_ANR) || isOption(GameFeature::Error_OOM));
  if (isOn == bool(m_heartbeat)) return;
  const auto file = Injection::Need<ServiceManager>().dataFolder() / "Reports" / "Trouble";
  m_heartbeat = isOn ? make<Heartbeat>(file) : nullptr;
  if (isOn && m_heartbeat->lastRun()) tellOfLastRun();
}

// Needs lastRun(), which the caller has checked. Each trouble has its own option, so a run can
// lead to two reports, one or none.
void CrashLogController::tellOfLastRun() const {
  const Heartbeat::Trouble& trouble = *m_heartbeat->lastRun();
  if (trouble.isMemoryLow && isOption(GameFeature::Error_OOM))
    reportTrouble("The last run ended with " + std::to_string(trouble.freeMemoryMB) + " MB of memory left");
  if (trouble.secondsStill > 0 && isOption(GameFeature::Error_ANR))
    reportTrouble("The last run stood still for " + std::to_string(int64_t(trouble.secondsStill)) +
                  " seconds, and ended");
}

// These don't come through the console, so the filter that hear() applies is asked here.
void CrashLogController::reportTrouble(const std::string& message) const {
  if (!m_filter.rejects(message)) report(message, "");
}

// Secret, because of the token.
static std::shared_ptr<const std::string> addressOfService() {
  // No address gives null silently, while a blank token is logged as an error. In both cases
  // reports stay on the device.
  const std::string address = Injection::Need<MoravelSettings>().GetText("crashLog.address");
  if (address.empty()) return nullptr;
  const std::string token = Injection::Need<EnvironmentModel>().crashLogToken();
  if (!MoravelStringUtil::IsBlank(token)) return std::make_shared<std::string>(address + token + "/json");
  Log::Error("CrashLog token for current environment is EMPTY, NOT INITIALIZING");
  return nullptr;
}

void CrashLogController::toggle() {
  const bool isOn = isActive(GameFeature::Error_CrashLogEnabled);
  if (isOn == bool(m_client)) return;
  if (isOn) Log::MessageRelease("CrashLog Logging: Initialising");
  // Comes before the listener is added below, so an error about the token isn't reported by this
  // controller. When switched off, the address is dropped, and reports that still wait for the
  // worker find it gone.
  m_address = isOn ? addressOfService() : nullptr;
  // Made once and kept when reports are switched off, because a running send() holds a reference
  // to it.
  if (m_address && !m_sender) m_sender = make<Worker>();
  m_client = isOn ? make<ReportFile>(Injection::Need<ServiceManager>(), "CrashLog") : nullptr;
  // Tied to m_client, not to this controller, so the listening goes with the client.
  if (isOn) Console::written().add(*m_client, [this](const ConsoleEntry& entry) { hear(entry); });
  toggleHeartbeat();
}

void CrashLogController::hear(const ConsoleEntry& entry) {
  if (entry.level != ConsoleLevel::Error || m_filter.rejects(entry.text)) return;
  report(std::string(entry.text), entry.stackTrace);
  // exchange() gives the old value: false for the first error, which goes on, and true for later
  // ones. Those are reported, but the saves and the picture are kept only once.
  if (std::exchange(m_hasReportedError, true)) return;
  if (isOption(GameFeature::Error_ModelData)) keepFiles("Error", "");
  const auto* app = Injection::Get<App>();
  if (!app || !isOption(GameFeature::Error_ScreenShots)) return;
  auto& services = Injection::Need<ServiceManager>();
  (void)services.worker().run(
      [picture = app->picture(), file = services.dataFolder() / "Reports" / "Error.png"] {
        (void)picture.savePng(file);
      });
}

static std::string lastLines() {
  constexpr ptrdiff_t most = 50;
  const auto& entries = Injection::Need<ConsoleHistory>().entries();
  std::string lines;
  // min() keeps prev() from going past the beginning: of 12 entries all are taken, of 120 the last
  // 50, from the 71st on.
  for (auto entry = std::prev(entries.end(), std::min(most, std::ssize(entries))); entry != entries.end();
       ++entry)
    lines += entry->second.text + "\n";
  return lines;
}

// A failure is no error, or it would be reported, too.
static Async<> send(std::string report, std::weak_ptr<const std::string> service, Worker& sender) {
  // The text and the address are taken by value, because the coroutine goes on after its caller
  // has returned. The worker is a reference and has to outlive it.
  HttpRequest request;
  request.body = std::move(report);
  request.contentType = "application/json";
  request.patience = 10;
  const HttpRequest::Answer answer =
      co_await sender.run([service = std::move(service), request = std::move(request)]() mutable {
        // Looked up on the worker, just before sending. If reports were switched off meanwhile, no
        // request is made.
        const auto address = service.lock();
        if (!address) return HttpRequest::Answer();
        request.url = *address;
        return request.Send();
      });
  // Any 2xx counts as delivered: 204 does, 301 and 500 are logged.
  if (answer.status < 200 || answer.status > 299)
    Log::MessageRelease("A report of an error can't be sent: " + std::to_string(answer.status) + " " +
                        answer.error);
}

void CrashLogController::report(const std::string& message,
                                std::string_view stackTrace,
                                bool isCallForHelp) const {
  Json details = Json::object();
  details.set("message", message);
  details.set("stackTrace", stackTrace);
  // By which it is found among all others.
  if (isCallForHelp) details.set("customerSupport", "true");
  // Without this provider the report goes out with no breadcrumbs.
  const auto* provider = Injection::Need<ServiceManager>().GetProvider<ProviderCrashLog>();
  if (provider) {
    for (const auto& [key, value] : provider->GetBreadcrumbs()) details.set(key, value);
  }
  if (isOption(GameFeature::Error_ExtendedLog)) details.set("log", lastLines());
  const auto* time = IServiceManager::Find<IServerTimeService>();
  const auto now = time ? time->GetServerTime() : std::nullopt;
  // The field is there in any case, but empty if the server's time isn't known.
  details.set("ServerTimeStamp", now ? toMonthFirstText(*now) : "");
  // Written to the file first, and the same text is then sent, so a failed request doesn't lose
  // it. Nobody waits for send(), and a set m_address implies that m_sender exists.
  std::string written = m_client->write("error", std::move(details));
  if (m_address) (void)send(std::move(written), m_address, *m_sender);
}

void CrashLogController::reportCallForHelp(const std::string& event) {
  // Only the first call for help is reported. This asks for the feature itself, so
  // Error_AllFeatures doesn't turn it on, and the rejection rules aren't applied.
  if (m_hasReportedCallForHelp || !m_client || !isActive(GameFeature::Error_SupportToCrashLogEnabled)) return;
  m_hasReportedCallForHelp = true;
  report("CustomerSupportReport: " + event, "", true);
  keepFiles("Support",
            withoutSecrets(CustomerSupport::GetBreadcrumbString() + DebugLogReport::CreateFullLog()));
  track(SupportEvent{.name = "help"});
}

static Ref<ErrorReportingRejectionRules> readRules(const Json& json) {
  const auto rules = make<ErrorReportingRejectionRules>();
  for (const Json& rule : json["rules"].elements()) {
    const int64_t type = rule["ruleType"].integer();
    // Checked before the cast. A kind of rule that this build doesn't know is left out, and the
    // others still count.
    if (type < 0 || type > int64_t(ErrorReportingRejectionRuleType::VersionNumberMatch)) continue;
    const auto& added = rules->m_rules.emplace_back(make<ErrorReportingRejectionRule>());
    added->m_ruleType = ErrorReportingRejectionRuleType(type);
    added->m_ruleValue = rule["ruleValue"].text();
    added->m_fingerprint = rule["fingerprint"].text();
  }
  for (const Json& fingerprint : json["fingerprintsToIgnore"].elements())
    rules->m_fingerprintsToIgnore.push_back(fingerprint.text());
  return rules;
}

// No text, or an empty one, leaves the filter as it is.
void CrashLogController::UpdateTitleDataRejectionRules() {
  const std::string* text =
      Injection::Need<ITitleDataProvider>().GetTitleData(TitleDataVariable::RejectionRules);
  if (!text || text->empty()) return;
  try {
    // The whole text is read before anything is added, so unreadable rules leave the filter
    // unchanged. The failure below is a message, since an error would itself be reported by
    // hear().
    m_filter.AddRejectionRules(*readRules(Json::parse(*text)), true);
  } catch (const std::exception& error) {
    Log::MessageRelease(std::string("The backend's rules for reports can't be read: ") + error.what());
  }
}

PerformanceController::PerformanceController() {
  for (const char* feature : {GameFeature::Error_PerformanceTracking,
                              GameFeature::Error_PerformanceMomentTracking,
                              GameFeature::Performance_MemoryReporterService})
    FeatureModel::GetFeature(feature)->onActiveChanged.add(*this, [](GameFeature&) { toggle(); });
  toggle();
}

// Compares what the features want with the state of each service, and acts only on a difference,
// so it can be called after any change. Either service may be absent. The tracking of moments is
// passed on each time, without such a comparison.
void PerformanceController::toggle() {
  if (auto* memory = IServiceManager::Find<IMemoryReporterService>()) {
    const bool isOn = FeatureModel::IsFeatureActive(GameFeature::Performance_MemoryReporterService);
    if (isOn != memory->isInitialised()) isOn ? memory->Initialise() : memory->Dispose();
  }
  auto* service = IServiceManager::Find<IPerformanceCrashReportingService>();
  if (!service) return;
  const bool isOn = FeatureModel::IsFeatureActive(GameFeature::Error_PerformanceTracking);
  if (isOn != service->IsStarted()) isOn ? service->StartSDK() : service->KillInstance();
  service->ToggleTrackMoments(FeatureModel::IsFeatureActive(GameFeature::Error_PerformanceMomentTracking));
}

// Asks for no feature: the service is told whenever there is one.
void PerformanceController::EndStartup() {
  if (auto* service = IServiceManager::Find<IPerformanceCrashReportingService>())
    service->RegisterEndOfAppStartup();
}

}  // namespace mirrowen
