/*
 * Asks the backend to run GiftLinkRewardTrigger for a gift link and passes its answer on as text.
 * CheckGiftLinkReward packs the link, limit and expiry into the parameters and returns a request,
 * which check completes once the backend has answered. Each call ends in one of three ways: with
 * the backend's error, with its text, or with an unknown error for a reply that isn't text.
 */
#include "services/backend/Backend_GiftLinkService.h"

#include "foundation/Log.h"
#include "services/backend/ProviderBackend.h"

namespace mirrowen {

Request<std::string> Backend_GiftLinkService::CheckGiftLinkReward(const std::string& giftLinkId,
                                                                  int32_t limit,
                                                                  const std::string& expiryTime) {
  const Request<std::string> request = CreateServiceRequest<std::string>();
  Json parameters = Json::object();
  parameters.set("glCampaign", giftLinkId);
  parameters.set("linkLimit", limit);
  parameters.set("linkExpiry", expiryTime);
  Log::MessageRelease("Checking the gift link " + giftLinkId);
  (void)check(std::move(parameters), request);
  return request;
}

// Takes both arguments by value, since the caller's own variables may be gone by the time the
// backend answers.
Async<> Backend_GiftLinkService::check(Json parameters, Request<std::string> request) {
  Json call = Json::object();
  call.set("Function", "GiftLinkRewardTrigger");
  call.set("Parameters", std::move(parameters));
  const BackendResult result = co_await client().Call("ExecuteFunction", std::move(call));
  if (result.error) {
    Log::MessageRelease("Error encountered with Check Gift Link Reward: " + result.error->message);
    request->RaiseError({FrameworkError::None, result.error->message, result.error->code, "Unknown"});
  } else if (result.data.isText()) {
    Log::MessageRelease("OnCheckGiftLinkRewardSuccess: " + result.data.text());
    m_provider.OnSuccessfulResponse(result);
    request->RaiseSuccess(result.data.text());
  } else {
    Log::MessageRelease("Unknown error encountered in OnCheckGiftLinkRewardSuccess");
    request->RaiseError(FrameworkError::Unknown);
  }
}

}  // namespace mirrowen
