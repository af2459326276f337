#pragma once

#include "services/AbstractProvider.h"
#include "services/providers/ReportFile.h"

namespace mirrowen {

// An outside service that counts how the app is used, and hears of its errors.
class ProviderAppAnalytics final : public AbstractProvider {
 public:
  explicit ProviderAppAnalytics(ServiceManager& manager);
  void Initialize() override;
  void UpdateUserId(const std::string& playerId) override;

  ReportFile& report() { return *m_report; }

 private:
  const Ref<ReportFile> m_report;
};

}  // namespace mirrowen
