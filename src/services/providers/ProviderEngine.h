#pragma once

#include "services/AbstractProvider.h"

namespace mirrowen {

// What the device itself offers: its disk, to begin with.
class ProviderEngine final : public AbstractProvider {
 public:
  explicit ProviderEngine(ServiceManager& manager);
  void Initialize() override;
};

}  // namespace mirrowen
