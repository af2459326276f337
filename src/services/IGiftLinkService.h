#pragma once

#include <string>

#include "services/ServiceRequest.h"

namespace mirrowen {

// Asks the backend whether a gift link may still give this player its reward.
class IGiftLinkService {
 public:
  static constexpr const char* Award = "Award";
  static constexpr const char* AlreadyAwarded = "Awarded";
  static constexpr const char* LimitExceeded = "Full";
  static constexpr const char* Expired = "Expired";
  static constexpr const char* Error = "Error";

  // Answers with one of the above.
  virtual Request<std::string> CheckGiftLinkReward(const std::string& giftLinkId,
                                                   int32_t limit,
                                                   const std::string& expiryTime) = 0;

 protected:
  ~IGiftLinkService() = default;
};

}  // namespace mirrowen
