/*
 * One object is the service manager as well as two of the services it gives out, server time and
 * authentication. The other services are pointers that a test fills in, and findService picks
 * among them by the type of the interface. Logins and time refreshes fail, while the time and last
 * login that can be read come straight from the fields.
 */
#pragma once

#include "services/IAdvertisingService.h"
#include "services/IAuthenticationService.h"
#include "services/ILocalNotificationService.h"
#include "services/ILocalStorageService.h"
#include "services/IPlayerDataService.h"
#include "services/ISegmentationService.h"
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
  // Follows from serverTime alone, so a test that sets a time has a synced session too.
  bool HasTimeSyncedThisSession() const override { return serverTime.has_value(); }
  TimeSpan GetTimeSinceRefresh() const override { return sinceRefresh; }
  // Fails even when serverTime is set, and leaves it as it was: new time comes only from the test.
  Request<std::optional<DateTime>> RefreshServerTime() override {
    return failedRequest<std::optional<DateTime>>(FrameworkError::NotConnected);
  }
  Request<User> Login(const AuthenticationParameters&) override { return refuseLogin(); }
  Request<User> RetryLogin() override { return refuseLogin(); }
  Request<bool> Logout() override { return failedRequest<bool>(FrameworkError::NotSupported); }
  bool IsLoggedIn() const override { return false; }
  const User* GetLoggedInUser() const override { return nullptr; }
  void SetEnvironment(const IEnvironmentConfig&) override {}
  std::optional<DateTime> lastLoggedInAt() const override { return lastLogin; }

  std::optional<DateTime> serverTime;
  TimeSpan sinceRefresh;
  std::optional<DateTime> lastLogin;
  // These five are not owned. What a test puts here has to live as long as somebody may ask for
  // it, and null means that there is no such service.
  ILocalStorageService* storage = nullptr;
  IAdvertisingService* ads = nullptr;
  ILocalNotificationService* notifications = nullptr;
  IPlayerDataService* playerData = nullptr;
  ISegmentationService* segmentation = nullptr;

 protected:
  // The result is a bare address, so it must be that of the very interface asked for. With several
  // bases each has its own place in the object, and the static_cast moves the pointer there before
  // its type is lost. The const_cast is needed because a const lookup hands out services that can
  // be changed.
  void* findService(const std::type_info& interface) const override {
    auto& self = const_cast<FakeServices&>(*this);
    if (interface == typeid(IServerTimeService)) return static_cast<IServerTimeService*>(&self);
    if (interface == typeid(IAuthenticationService)) return static_cast<IAuthenticationService*>(&self);
    if (interface == typeid(ILocalStorageService)) return storage;
    if (interface == typeid(IAdvertisingService)) return ads;
    if (interface == typeid(ILocalNotificationService)) return notifications;
    if (interface == typeid(IPlayerDataService)) return playerData;
    if (interface == typeid(ISegmentationService)) return segmentation;
    return nullptr;
  }

 private:
  static Request<User> refuseLogin() { return failedRequest<User>(FrameworkError::NotConnected); }
};

}  // namespace mirrowen
