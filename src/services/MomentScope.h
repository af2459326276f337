#pragma once

#include "foundation/Engine.h"
#include "services/ICrashReportingService.h"

namespace mirrowen {

class ServiceManager;

// A stretch of work that crash and performance reports know by name, for as long as the scope lasts:
//
//   const MomentScope moment("LoadingCore");
class MomentScope {
 public:
  // The reports get the parameters with its beginning and with its end.
  explicit MomentScope(std::string id,
                       const std::string& breadcrumb = {},
                       ICrashReportingService::Parameters parameters = {});
  ~MomentScope();
  MomentScope(const MomentScope&) = delete;

 private:
  const std::string m_id;
  const ICrashReportingService::Parameters m_parameters;
  Weak<ServiceManager> m_serviceManager;
};

}  // namespace mirrowen
