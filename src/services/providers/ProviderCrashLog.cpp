#include "services/providers/ProviderCrashLog.h"

#include "engine/Unicode.h"
#include "foundation/MoravelStringUtil.h"

namespace mirrowen {

std::string Breadcrumbs::clean(const std::string& value) {
  constexpr size_t maxLength = 1024;  // in characters, or the last one would be torn
  return MoravelStringUtil::IsBlank(value) ? "" : textOf(charactersOf(value).substr(0, maxLength));
}

void ProviderCrashLog::Initialize() {
  AbstractProvider::Initialize();
  RegisterService<ICrashReportingService>(m_breadcrumbs, true);
}

}  // namespace mirrowen
