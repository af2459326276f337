#include "shell/CrashLogController.h"

#include "engine/Console.h"
#include "engine/Json.h"
#include "engine/TimeText.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "services/ICrashReportingService.h"
#include "services/IServerTimeService.h"
#include "services/ITitleDataService.h"
#include "services/ServiceManager.h"
#include "services/providers/ProviderCrashLog.h"
#include "services/providers/ReportFile.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

CrashLogController::CrashLogController() : m_filter(MIRROWEN_VERSION) {
  FeatureModel::GetFeature(GameFeature::Error_CrashLogEnabled)
      ->onActiveChanged.add(*this, [this](GameFeature&) { toggle(); });
  toggle();
}

CrashLogController::~CrashLogController() = default;

// What goes wrong before there is any content is worth the most.
void CrashLogController::toggle() {
  const GameFeature& feature = *FeatureModel::GetFeature(GameFeature::Error_CrashLogEnabled);
  const bool isOn = feature.IsActive() || !feature.definition();
  if (isOn == bool(m_client)) return;
  Console::written().remove(*this);
  m_client = isOn ? make<ReportFile>(Injection::Need<ServiceManager>(), "CrashLog") : nullptr;
  if (!isOn) return;
  Console::written().add(*this, [this](const ConsoleEntry& entry) {
    if (entry.level == ConsoleLevel::Error) report(entry);
  });
}

void CrashLogController::report(const ConsoleEntry& error) const {
  if (m_filter.rejects(error.text)) return;
  Json details = Json::object();
  details.set("message", error.text);
  details.set("stackTrace", error.stackTrace);
  const auto* provider = Injection::Need<ServiceManager>().GetProvider<ProviderCrashLog>();
  if (provider) {
    for (const auto& [key, value] : provider->GetBreadcrumbs()) details.set(key, value);
  }
  const auto* time = IServiceManager::Find<IServerTimeService>();
  const auto now = time ? time->GetServerTime() : std::nullopt;
  details.set("ServerTimeStamp", now ? toIsoText(*now) : "");
  m_client->write("error", std::move(details));
}

static Ref<ErrorReportingRejectionRules> readRules(const Json& json) {
  const auto rules = make<ErrorReportingRejectionRules>();
  for (const Json& rule : json["rules"].elements()) {
    const int64_t type = rule["ruleType"].integer(-1);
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

void CrashLogController::UpdateTitleDataRejectionRules() {
  const std::string* text =
      Injection::Need<ITitleDataProvider>().GetTitleData(TitleDataVariable::RejectionRules);
  if (!text || text->empty()) return;
  try {
    m_filter.AddRejectionRules(*readRules(Json::parse(*text)), true);
  } catch (const std::exception& error) {
    Log::MessageRelease(std::string("The backend's rules for reports can't be read: ") + error.what());
  }
}

PerformanceController::PerformanceController() {
  for (const char* feature :
       {GameFeature::Error_PerformanceTracking, GameFeature::Error_PerformanceMomentTracking})
    FeatureModel::GetFeature(feature)->onActiveChanged.add(*this, [](GameFeature&) { toggle(); });
  toggle();
}

void PerformanceController::toggle() {
  auto* service = IServiceManager::Find<IPerformanceCrashReportingService>();
  if (!service) return;
  const bool isOn = FeatureModel::IsFeatureActive(GameFeature::Error_PerformanceTracking);
  if (isOn != service->IsStarted()) isOn ? service->StartSDK() : service->KillInstance();
  service->ToggleTrackMoments(FeatureModel::IsFeatureActive(GameFeature::Error_PerformanceMomentTracking));
}

void PerformanceController::EndStartup() {
  if (auto* service = IServiceManager::Find<IPerformanceCrashReportingService>())
    service->RegisterEndOfAppStartup();
}

}  // namespace mirrowen
