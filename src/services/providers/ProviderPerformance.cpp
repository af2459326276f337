/*
 * Writes errors, breadcrumbs, user ids and the length of named moments to a report, but only
 * between StartSDK and KillInstance. StartMoment notes a time under a key, and EndMoment takes the
 * note out and reports the seconds since. Moments still open when tracking or the whole service
 * stops are ended through the same path. The user id is the one thing kept before the start, to be
 * written once it comes.
 */
#include "services/providers/ProviderPerformance.h"

#include "engine/Console.h"
#include "services/ICrashReportingService.h"
#include "services/providers/ProviderCrashLog.h"
#include "services/providers/ReportFile.h"

namespace mirrowen {

class Performance_CrashReportingService final : public ServiceBase<ProviderPerformance>,
                                                public IPerformanceCrashReportingService {
 public:
  explicit Performance_CrashReportingService(ProviderPerformance& provider)
      : ServiceBase(provider), m_report(make<ReportFile>(provider.serviceManager(), "Performance")) {}

  bool IsStarted() const override { return m_isStarted; }
  void StartSDK() override;
  void KillInstance() override;
  void RegisterEndOfAppStartup() override;
  void ToggleTrackMoments(bool isActive) override;
  void UpdateUserId(const std::string& userId);

  void SetBreadcrumb(const std::string& key, const std::string& value) override;
  void StartMoment(const std::string& key, const Parameters& parameters) override;
  void EndMoment(const std::string& key, const Parameters& parameters) override;

 private:
  void write(const std::string& what, const std::string& text);
  void endStartedMoments();

  struct Moment {
    TimeSpan start;
    Parameters parameters;
  };

  const Ref<ReportFile> m_report;
  // One entry for each key, so two moments of the same key can't run side by side.
  std::map<std::string, Moment> m_startedMoments;
  std::string m_userId;
  bool m_isStarted = false;
  bool m_shouldTrackMoments = false;
  bool m_gameInitialized = false;
};

void Performance_CrashReportingService::write(const std::string& what, const std::string& text) {
  Json details = Json::object();
  details.set("text", text);
  m_report->write(what, std::move(details));
}

void Performance_CrashReportingService::StartSDK() {
  // A second start would add a second listener, and each error would be reported twice.
  if (std::exchange(m_isStarted, true)) return;
  Console::written().add(*this, [this](const ConsoleEntry& entry) {
    if (entry.level != ConsoleLevel::Error) return;
    Json details = Json::object();
    details.set("condition", entry.text);
    details.set("trace", entry.stackTrace);
    m_report->write("error", std::move(details));
  });
  // An id that came before the start was only remembered; this writes it. With none known yet, the
  // call does nothing.
  UpdateUserId(m_userId);
}

void Performance_CrashReportingService::KillInstance() {
  if (!m_isStarted) return;
  // Has to come while the moments are still known, so that their time up to now is reported.
  endStartedMoments();
  stopListening();
  m_isStarted = false;
}

// Counts from the start of the program, so one that starts late can't tell.
void Performance_CrashReportingService::RegisterEndOfAppStartup() {
  // The flag is set even if the service isn't started, so only the first call can ever write the
  // line.
  if (std::exchange(m_gameInitialized, true) || !m_isStarted) return;
  m_report->write("end of start-up");
}

void Performance_CrashReportingService::ToggleTrackMoments(bool isActive) {
  // The note goes first, so that the report tells why the moments after it end here.
  if (!isActive && m_isStarted) {
    write("info", "Moment tracking was disabled");
    endStartedMoments();
  }
  m_shouldTrackMoments = isActive;
}

void Performance_CrashReportingService::UpdateUserId(const std::string& userId) {
  if (userId.empty()) return;
  m_userId = userId;
  if (m_isStarted) write("user", userId);
}

void Performance_CrashReportingService::SetBreadcrumb(const std::string& key, const std::string& value) {
  if (m_isStarted) write("breadcrumb", key + ":" + Breadcrumbs::clean(value));
}

void Performance_CrashReportingService::StartMoment(const std::string& key, const Parameters& parameters) {
  if (m_isStarted && m_shouldTrackMoments) {
    // A key that is running keeps its first start: started at 2 s and again at 5 s, then ended at
    // 9 s, it reports 7 seconds.
    m_startedMoments.try_emplace(key, Moment{m_provider.serviceManager().clock().steadyNow(), parameters});
  }
}

// Doesn't ask whether tracking is on, only whether the key was started; an unknown one is ignored.
// The parameters reported are those given here, not those of StartMoment.
void Performance_CrashReportingService::EndMoment(const std::string& key, const Parameters& parameters) {
  const auto started = m_startedMoments.find(key);
  if (started == m_startedMoments.end()) return;
  Json details = Json::object();
  details.set("name", key);
  details.set("seconds",
              (m_provider.serviceManager().clock().steadyNow() - started->second.start).totalSeconds());
  for (const auto& [name, value] : parameters) details.set(name, value);
  m_startedMoments.erase(started);
  m_report->write("moment", std::move(details));
}

void Performance_CrashReportingService::endStartedMoments() {
  while (!m_startedMoments.empty()) {
    // A copy, because EndMoment erases the entry that references would point into. That erasing
    // also brings the loop to its end.
    const auto [key, moment] = *m_startedMoments.begin();
    EndMoment(key, moment.parameters);
  }
}

void ProviderPerformance::Initialize() {
  AbstractProvider::Initialize();
  // One object stands behind both interfaces, so starting it through one also lets breadcrumbs and
  // moments through that come by the other.
  m_service = make<Performance_CrashReportingService>(*this);
  RegisterService<ICrashReportingService>(m_service, true);
  RegisterService<IPerformanceCrashReportingService>(m_service, false);
}

void ProviderPerformance::UpdateUserId(const std::string& playerId) {
  // Before Initialize there is no service yet, and the id is dropped.
  if (m_service) m_service->UpdateUserId(playerId);
}

}  // namespace mirrowen
