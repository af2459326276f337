#include "services/providers/ProviderCrashLog.h"

namespace mirrowen {

std::string Breadcrumbs::clean(const std::string& value) {
  constexpr size_t maxSize = 1024;
  return value.find_first_not_of(" \t\r\n") == value.npos ? std::string() : value.substr(0, maxSize);
}

void ProviderCrashLog::Initialize() {
  AbstractProvider::Initialize();
  RegisterService<ICrashReportingService>(m_breadcrumbs, true);
}

}  // namespace mirrowen
