#include "services/providers/Engine_CrashReportingService.h"

#include "engine/Files.h"
#include "engine/Json.h"
#include "foundation/Log.h"
#include "services/providers/ProviderCrashLog.h"
#include "services/providers/ProviderEngine.h"

namespace mirrowen {

Engine_CrashReportingService::Engine_CrashReportingService(ProviderEngine& provider)
    : ServiceBase(provider),
      m_manager(provider.serviceManager()),
      m_file(m_manager.dataFolder() / "Reports" / "running.json") {}

Engine_CrashReportingService::~Engine_CrashReportingService() {
  (void)m_manager.worker().run([file = m_file] { std::filesystem::remove(file); });
}

void Engine_CrashReportingService::OnRegistered() {
  std::error_code ignored;
  if (!std::filesystem::exists(m_file, ignored)) return;
  Log::MessageRelease("The last run did not end by itself: " + readFile(m_file).value_or(""));
}

void Engine_CrashReportingService::SetBreadcrumb(const std::string& key, const std::string& value) {
  std::string& kept = m_breadcrumbs[key];
  if (kept == Breadcrumbs::clean(value)) return;
  kept = Breadcrumbs::clean(value);
  Json json = Json::object();
  for (const auto& [name, text] : m_breadcrumbs) json.set(name, text);
  (void)m_manager.worker().run([file = m_file, text = json.write()] { replaceFile(file, text); });
}

}  // namespace mirrowen
