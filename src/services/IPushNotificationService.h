#pragma once

namespace mirrowen {

// Tells the backend how to reach this device with messages.
class IPushNotificationService {
 public:
  // Nobody waits for it.
  virtual void Register() = 0;

 protected:
  ~IPushNotificationService() = default;
};

}  // namespace mirrowen
