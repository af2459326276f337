#pragma once

#include <cstdint>

namespace mirrowen {

enum class IdentityLinkageState : int32_t;

// Whether the account can be found again through a sign-in. In the shell's context.
class IIdentityLinkageModel {
 public:
  virtual IdentityLinkageState linkageState() const = 0;

 protected:
  ~IIdentityLinkageModel() = default;
};

}  // namespace mirrowen
