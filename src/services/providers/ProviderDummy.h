#pragma once

#include "services/AbstractProvider.h"

namespace mirrowen {

// Answers for all outside services at once, with nothing: for a game that is to run without any of them.
// Nobody registers it now.
class ProviderDummy final : public AbstractProvider {
 public:
  explicit ProviderDummy(ServiceManager& manager) : AbstractProvider(manager, "Dummy") {}
  void Initialize() override;
};

}  // namespace mirrowen
