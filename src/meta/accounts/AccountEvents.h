#pragma once

#include <string>

#include "foundation/EventDispatcher.h"
#include "services/IAuthenticationService.h"

namespace mirrowen {

// On the shell's bus: the account was tied to an outside sign-in, or untied.
struct IdentityLinkageChangedEvent : IEvent {
  IdentityProviderType providerType = IdentityProviderType::None;
  bool isSigningIn = false;
  std::string previousUserId, currentUserId, providerId;
};

}  // namespace mirrowen

namespace mirrowen::GameEvents {

// For analytics: "ocp" when the player is asked, "strd" and "cmpd" when the account begins and ends to be
// deleted, "stov" at the start after that.
struct AccountDeletion : IEvent {
  std::string context, userId;
};

}  // namespace mirrowen::GameEvents
