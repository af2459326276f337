/*
 * Declares the service that asks the backend about the reward of a gift link; the request it
 * returns ends with the backend's text or with an error.
 */
#pragma once

#include "services/IGiftLinkService.h"
#include "services/backend/Backend_Service.h"

namespace mirrowen {

class Backend_GiftLinkService final : public Backend_Service, public IGiftLinkService {
 public:
  using Backend_Service::Backend_Service;
  Request<std::string> CheckGiftLinkReward(const std::string& giftLinkId,
                                           int32_t limit,
                                           const std::string& expiryTime) override;

 private:
  Async<> check(Json parameters, Request<std::string> request);
};

}  // namespace mirrowen
