#include "services/providers/Engine_CrashReportingService.h"

#include "engine/Files.h"
#include "engine/Json.h"
#include "foundation/Log.h"
#include "services/providers/ProviderCrashLog.h"
#include "services/providers/ProviderEngine.h"

namespace mirrowen {

Engine_CrashReportingService::Engine_CrashReportingService(ProviderEngine& provider)
    : ServiceBase(provider), m_file(provider.serviceManager().dataFolder() / "Reports" / "running.json") {}

Engine_CrashReportingService::~Engine_CrashReportingService() {
  std::error_code ignored;
  std::filesystem::remove(m_file, ignored);
}

void Engine_CrashReportingService::OnRegistered() {
  try {
    if (const auto last = readFile(m_file))
      Log::MessageRelease("The last run did not end by itself: " + *last);
  } catch (const std::exception& error) {
    Log::Exception("Nobody knows how the last run ended", error);
  }
  // For nobody else to read. Unlike what it will hold, that it is there need not outlast the device's own
  // end.
  std::error_code ignored;
  std::filesystem::create_directories(m_file.parent_path(), ignored);
  m_output.open(m_file);
  std::filesystem::permissions(
      m_file, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write, ignored);
}

void Engine_CrashReportingService::SetBreadcrumb(const std::string& key, const std::string& value) {
  std::string& kept = m_breadcrumbs[key];
  if (kept == Breadcrumbs::clean(value)) return;
  kept = Breadcrumbs::clean(value);
  Json json = Json::object();
  for (const auto& [name, text] : m_breadcrumbs) json.set(name, text);
  // At once, as the next line may be the last of this run; a disk that has it in mind is enough. What was
  // there is written over, since emptying a file first takes ten times as long.
  std::string text = json.write();
  m_length = std::max(m_length, text.size());
  text.resize(m_length, ' ');
  m_output.seekp(0);
  m_output << text << std::flush;
}

}  // namespace mirrowen
