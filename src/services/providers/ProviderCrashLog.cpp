#include "services/providers/ProviderCrashLog.h"

#include "foundation/MoravelStringUtil.h"

namespace mirrowen {

std::string Breadcrumbs::clean(const std::string& value) {
  constexpr size_t maxSize = 1024;
  return MoravelStringUtil::IsBlank(value) ? std::string() : value.substr(0, maxSize);
}

void ProviderCrashLog::Initialize() {
  AbstractProvider::Initialize();
  RegisterService<ICrashReportingService>(m_breadcrumbs, true);
}

}  // namespace mirrowen
