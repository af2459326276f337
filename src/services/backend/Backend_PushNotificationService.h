#pragma once

#include <map>

#include "services/IPushNotificationService.h"
#include "services/SequentialServiceRequest.h"
#include "services/backend/Backend_Service.h"

namespace mirrowen {

// Gives the backend the address under which this device gets messages, and tells the game of those that the
// player has opened. The device's messaging calls OnTokenReceived and OnMessageReceived; a computer has none.
class Backend_PushNotificationService final : public Backend_Service,
                                              public IPushNotificationService,
                                              public ISequentialService {
 public:
  using Backend_Service::Backend_Service;

  void Register() override;
  void Start(SequentialServiceRequest& request) override;

  void OnTokenReceived(const std::string& token);
  void OnMessageReceived(const std::string& messageId, const std::map<std::string, std::string>& data);

 private:
  Async<> registerToken(Ref<SequentialServiceRequest> request);

  Ref<SequentialServiceRequest> m_request;  // the last one
  std::string m_pushToken;                  // secret
};

}  // namespace mirrowen
