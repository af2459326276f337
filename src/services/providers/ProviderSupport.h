#pragma once

#include "services/AbstractProvider.h"

namespace mirrowen {

// Where players write when they need help. The conversations belong to the account.
class ProviderSupport final : public AbstractProvider {
 public:
  explicit ProviderSupport(ServiceManager& manager) : AbstractProvider(manager, "Support") {}
  void Initialize() override;
  void UpdateUserId(const std::string& playerId) override;
  // For testers: "answer" is one from those who help; "conversationStart", "conversationReopened" and
  // "messageAdd" are the player's part. False for all else.
  bool Hear(const std::string& event);

  bool IsTrackingUserId = false;
  std::string UserId;
};

}  // namespace mirrowen
