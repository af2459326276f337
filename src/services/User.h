#pragma once

#include <string>

namespace mirrowen {

// Somebody who is signed in to an outside service.
struct User {
  std::string providerId;
  std::string displayName;
};

}  // namespace mirrowen
