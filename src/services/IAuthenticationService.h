#pragma once

#include <optional>

#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Signs the player in to the game's backend.
class IAuthenticationService {
 public:
  // When the account was in use before this session; none for a new one, and while nobody is signed in.
  virtual std::optional<DateTime> lastLoggedInAt() const = 0;

 protected:
  ~IAuthenticationService() = default;
};

}  // namespace mirrowen
