#include "services/MomentScope.h"

#include "foundation/Injection.h"
#include "foundation/MoravelStringUtil.h"
#include "services/ServiceManager.h"

namespace mirrowen {

MomentScope::MomentScope(std::string id, const std::string& breadcrumb)
    : m_id(std::move(id)), m_serviceManager(Injection::Get<ServiceManager>()) {
  if (!m_serviceManager) return;
  m_serviceManager->aggregates.crashReporting.StartMoment(m_id);
  if (!MoravelStringUtil::IsBlank(breadcrumb)) {
    m_serviceManager->aggregates.crashReporting.SetBreadcrumb(m_id, breadcrumb);
  }
}

MomentScope::~MomentScope() {
  if (m_serviceManager) m_serviceManager->aggregates.crashReporting.EndMoment(m_id);
}

}  // namespace mirrowen
