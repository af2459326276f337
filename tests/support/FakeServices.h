#pragma once

#include "services/IAuthenticationService.h"
#include "services/IServerTimeService.h"
#include "services/IServiceManager.h"

namespace mirrowen {

// A backend that tells what a test says: nothing, at first.
class FakeServices : public Object,
                     public IServiceManager,
                     public IServerTimeService,
                     public IAuthenticationService {
 public:
  std::optional<DateTime> GetServerTime() const override { return serverTime; }
  bool HasTimeSyncedThisSession() const override { return serverTime.has_value(); }
  TimeSpan GetTimeSinceRefresh() const override { return sinceRefresh; }
  void RefreshServerTime() override {}
  std::optional<DateTime> lastLoggedInAt() const override { return lastLogin; }

  std::optional<DateTime> serverTime;
  TimeSpan sinceRefresh;
  std::optional<DateTime> lastLogin;

 protected:
  void* findService(const std::type_info& interface) const override {
    auto& self = const_cast<FakeServices&>(*this);
    if (interface == typeid(IServerTimeService)) return static_cast<IServerTimeService*>(&self);
    if (interface == typeid(IAuthenticationService)) return static_cast<IAuthenticationService*>(&self);
    return nullptr;
  }
};

}  // namespace mirrowen
