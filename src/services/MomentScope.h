#pragma once

#include <string>

#include "foundation/Engine.h"

namespace mirrowen {

class ServiceManager;

// A stretch of work that crash and performance reports know by name, for as long as the scope lasts:
//
//   const MomentScope moment("LoadingCore");
class MomentScope {
 public:
  explicit MomentScope(std::string id, const std::string& breadcrumb = {});
  ~MomentScope();
  MomentScope(const MomentScope&) = delete;

 private:
  const std::string m_id;
  Weak<ServiceManager> m_serviceManager;
};

}  // namespace mirrowen
