#pragma once

#include "services/AbstractProvider.h"

namespace mirrowen {

// An outside service that watches how fast the game is and where it hangs. Off until the shell starts it.
class ProviderPerformance final : public AbstractProvider {
 public:
  explicit ProviderPerformance(ServiceManager& manager) : AbstractProvider(manager, "Performance") {}
  void Initialize() override;
  void UpdateUserId(const std::string& playerId) override;

 private:
  Ref<class Performance_CrashReportingService> m_service;
};

}  // namespace mirrowen
