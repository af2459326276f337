#pragma once

#include <functional>
#include <optional>

#include "foundation/Engine.h"

namespace mirrowen {

struct ConsentManagementResponse {
  bool hasConsentSet = false;
  bool hasConsent = false;
  bool isConsentRequired = false;
};

// Asks players, where the law wants it, whether ads may be chosen for them.
class IConsentManagementService {
 public:
  using OnComplete = std::function<void(const ConsentManagementResponse&)>;

  // `onComplete` is always called, unless its owner goes first.
  virtual void ShowConsentIfRequired(const Object& owner, OnComplete onComplete) = 0;
  virtual void OnConsentAlreadyAsked() = 0;
  // None until the answer is known.
  virtual std::optional<bool> IsConsentRequired() const = 0;

 protected:
  ~IConsentManagementService() = default;
};

}  // namespace mirrowen
