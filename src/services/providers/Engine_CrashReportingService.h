#pragma once

#include <fstream>

#include "services/AbstractProvider.h"
#include "services/ICrashReportingService.h"

namespace mirrowen {

class ProviderEngine;

// Keeps the breadcrumbs in a file while the game runs. One that is still there at the next start tells how
// the last run came to its end.
class Engine_CrashReportingService final : public ServiceBase<ProviderEngine>, public ICrashReportingService {
 public:
  explicit Engine_CrashReportingService(ProviderEngine& provider);
  ~Engine_CrashReportingService() override;

  void OnRegistered() override;
  void SetBreadcrumb(const std::string& key, const std::string& value) override;
  void StartMoment(const std::string&, const Parameters&) override {}
  void EndMoment(const std::string&, const Parameters&) override {}

 private:
  const std::filesystem::path m_file;
  std::ofstream m_output;
  size_t m_length = 0;
  std::map<std::string, std::string> m_breadcrumbs;
};

}  // namespace mirrowen
