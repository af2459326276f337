#pragma once

#include <optional>

#include "services/AbstractProvider.h"
#include "services/User.h"

namespace mirrowen {

// A member of the social network. What proves it is kept in the provider's storage, where the backend finds
// it.
struct SocialNetworkUser : User {
  // Signed in in the form that tells the network less.
  bool isLimitedLogin = false;
};

// Lets players tie their account to a social network, and find it again from another device.
class ProviderSocialNetwork final : public AbstractProvider {
 public:
  explicit ProviderSocialNetwork(ServiceManager& manager) : AbstractProvider(manager, "SocialNetwork") {}
  void Initialize() override;

  std::optional<SocialNetworkUser> loggedInUser;
  // Who signs in, on a machine that has no dialogue of the network to ask in. Empty refuses.
  std::string member = "player";
};

}  // namespace mirrowen
