/*
 * Tells the backend the player's language by way of the provider's sequential requests.
 * SetLanguage only adds the code to them; Start takes the request up and refuses it while nobody
 * has signed in, and send makes the call and settles it.
 */
#include "services/backend/Backend_SetLanguageService.h"

#include "foundation/Log.h"
#include "services/backend/ProviderBackend.h"

namespace mirrowen {

void Backend_SetLanguageService::SetLanguage(const std::string& code) {
  m_provider.sequentialRequests().AddRequestForService(*this, code);
}

void Backend_SetLanguageService::Start(SequentialServiceRequest& request) {
  // This asks whether a sign-in has succeeded in this run, not whether the connection still
  // stands; a lost one shows as an error in send.
  if (m_provider.loggedInUser()) {
    (void)send(Ref(&request));
  } else {
    request.RaiseError({FrameworkError::None, {}, 0, "No client key found"});
  }
}

Async<> Backend_SetLanguageService::send(Ref<SequentialServiceRequest> request) {
  Json call = Json::object();
  call.set("Language", request->data);
  const BackendResult result = co_await client().Call("SetLanguage", std::move(call));
  if (!result.error) {
    request->RaiseSuccess();
    co_return;
  }
  // The request gets only the backend's code; the text goes to the log.
  request->RaiseError({FrameworkError::None, {}, result.error->code, {}});
  Log::MessageRelease("Can't tell the backend the language: " + result.error->message);
}

}  // namespace mirrowen
