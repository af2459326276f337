#pragma once

#include "services/IAuthenticationService.h"
#include "services/backend/Backend_Service.h"

namespace mirrowen {

// Signs the player in to the backend, by a random id that this installation has drawn. It leads to one
// account for good: a phone that comes to another one draws a new id for it. The old one may be on a second
// phone, which was made of a backup, and stays where it is.
//
// An account that was tied to a social network can be found again from any device.
class Backend_AuthenticationService final : public Backend_Service,
                                            public IAuthenticationService,
                                            public IAuthenticationServiceCallbacks,
                                            public IIdentityLinkingService,
                                            public IAccountDeletionService,
                                            public IGameAccountTokenService {
 public:
  using Backend_Service::Backend_Service;

  Request<User> Login(const AuthenticationParameters& parameters) override;
  Request<User> RetryLogin() override;
  Request<bool> Logout() override { return failedRequest<bool>(FrameworkError::NotSupported); }
  bool IsLoggedIn() const override;
  const User* GetLoggedInUser() const override;
  void SetEnvironment(const IEnvironmentConfig& environment) override;
  std::optional<DateTime> lastLoggedInAt() const override;

  Request<bool> LinkIdentity(IdentityProviderType toLink, bool forceLink) override;
  Request<bool> UnlinkIdentity(IdentityProviderType toUnlink) override;
  Request<bool> DeleteAccount() override;
  Request<std::string> GenerateGameAccountToken() override;

 private:
  struct Identity {
    AuthenticationMethod method;
    std::string kind;   // as the backend calls it
    std::string value;  // secret
  };
  Identity chooseIdentity(const AuthenticationParameters& parameters);
  Async<> login(Identity identity, AuthenticationParameters parameters, Request<User> request);
  void handleLogin(const AuthenticationParameters& parameters, const BackendResult& result);
  void handleFailedLogin(const Identity& identity, const BackendError& error);
  // Keeps the way to sign in next time, when the backend agrees.
  Async<> change(std::string operation, Identity identity, bool forceLink, Request<bool> request);
  template <class T>
  Async<> runFunction(std::string name, Request<T> request);
  ServiceError translate(const BackendError& error) const;
  // Ends the request when the service is not free, or nobody is signed in.
  bool refuse(IServiceRequest& request) const;
  std::string GetDeviceId() const;
  const std::string& setDeviceId(const std::string& id) const;
  const ProviderStorage& socialStorage() const;

  std::string m_titleId;
  AuthenticationParameters m_lastUsedAuthenticationParameters;
  std::optional<TimeSpan> m_loginAttempt;
  int64_t m_loginAttemptFrame = -1;
};

}  // namespace mirrowen
