#pragma once

#include <map>

#include "services/AbstractProvider.h"
#include "services/ICrashReportingService.h"

namespace mirrowen {

// Remembers the facts that held last. Whoever reports an error sends them along.
class Breadcrumbs final : public AbstractService, public ICrashReportingService {
 public:
  // A blank value is an empty one, and a long one is cut.
  static std::string clean(const std::string& value);

  void SetBreadcrumb(const std::string& key, const std::string& value) override {
    m_values[key] = clean(value);
  }
  void StartMoment(const std::string&, const Parameters&) override {}
  void EndMoment(const std::string&, const Parameters&) override {}

  const std::map<std::string, std::string>& values() const { return m_values; }

 private:
  std::map<std::string, std::string> m_values;
};

// The service that our reports of errors go to. The shell decides which are worth it, and sends them.
class ProviderCrashLog final : public AbstractProvider {
 public:
  explicit ProviderCrashLog(ServiceManager& manager) : AbstractProvider(manager, "CrashLog") {}
  void Initialize() override;

  const std::map<std::string, std::string>& GetBreadcrumbs() const { return m_breadcrumbs->values(); }

 private:
  const Ref<Breadcrumbs> m_breadcrumbs = make<Breadcrumbs>();
};

}  // namespace mirrowen
