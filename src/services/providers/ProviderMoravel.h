#pragma once

#include "services/AbstractProvider.h"

namespace mirrowen {

// Tells how much memory the game takes.
class ProviderMoravel final : public AbstractProvider {
 public:
  explicit ProviderMoravel(ServiceManager& manager) : AbstractProvider(manager, "Moravel") {}
  void Initialize() override;
};

}  // namespace mirrowen
