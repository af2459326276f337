/*
 * Declares the service that passes the player's language on to the backend, one request at a time,
 * through the provider's sequential requests.
 */
#pragma once

#include "services/ILanguageService.h"
#include "services/SequentialServiceRequest.h"
#include "services/backend/Backend_Service.h"

namespace mirrowen {

class Backend_SetLanguageService final : public Backend_Service,
                                         public ILanguageService,
                                         public ISequentialService {
 public:
  using Backend_Service::Backend_Service;

  void SetLanguage(const std::string& code) override;
  void Start(SequentialServiceRequest& request) override;

 private:
  // Holds a Ref where Start gets a plain reference, so that the request lives on while the
  // coroutine waits for the answer.
  Async<> send(Ref<SequentialServiceRequest> request);
};

}  // namespace mirrowen
