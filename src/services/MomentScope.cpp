/*
 * Reports a named stretch of work to crash reporting, from constructor to destructor, so that the
 * end follows however the block is left.
 */
#include "services/MomentScope.h"

#include "foundation/Injection.h"
#include "foundation/MoravelStringUtil.h"
#include "services/ServiceManager.h"

namespace mirrowen {

MomentScope::MomentScope(std::string id,
                         const std::string& breadcrumb,
                         ICrashReportingService::Parameters parameters)
    : m_id(std::move(id)),
      m_parameters(std::move(parameters)),
      m_serviceManager(Injection::Get<ServiceManager>()) {
  // Without a manager there is nobody to report to, and the scope does nothing.
  if (!m_serviceManager) return;
  m_serviceManager->aggregates.crashReporting.StartMoment(m_id, m_parameters);
  if (!MoravelStringUtil::IsBlank(breadcrumb)) {
    m_serviceManager->aggregates.crashReporting.SetBreadcrumb(m_id, breadcrumb);
  }
}

MomentScope::~MomentScope() {
  // Held weakly, the manager may have gone in the meantime; then no end is reported.
  if (m_serviceManager) m_serviceManager->aggregates.crashReporting.EndMoment(m_id, m_parameters);
}

}  // namespace mirrowen
