#pragma once

#include <optional>

#include "engine/Time.h"
#include "services/ServiceRequest.h"
#include "services/User.h"

namespace mirrowen {

class AbstractProvider;
class IAuthenticationServiceCallbacks;
class IEnvironmentConfig;

// Stored by number.
enum class AuthenticationMethod : int32_t {
  None = 0,
  Default = 1,  // the way that worked last
  DeviceId = 2,
  EmailPassword = 3,
  SocialNetworkClassic = 4,
  PhonePlatformSignIn = 5,
  SocialNetworkLimited = 6,
};

enum class IdentityProviderType : int32_t {
  None = 0,
  Backend = 1,
  SocialNetwork = 2,
  SignInWithPhonePlatform = 3,
  DeviceId = 4,
};

struct AuthenticationParameters {
  AuthenticationMethod method = AuthenticationMethod::Default;
  bool canCreateNewAccount = false;
};

// Signs the player in: to the game's backend, when asked of the service manager, or to the social network,
// when asked of its provider.
class IAuthenticationService {
 public:
  virtual Request<User> Login(const AuthenticationParameters& parameters) = 0;
  // As it was tried last. Fails at once when that is only seconds ago.
  virtual Request<User> RetryLogin() = 0;
  virtual Request<bool> Logout() = 0;
  virtual bool IsLoggedIn() const = 0;
  // Null before the first sign-in of this run.
  virtual const User* GetLoggedInUser() const = 0;
  virtual void SetEnvironment(const IEnvironmentConfig& environment) = 0;
  // When the account was in use before this session; none for a new one, and while nobody is signed in.
  virtual std::optional<DateTime> lastLoggedInAt() const = 0;

 protected:
  ~IAuthenticationService() = default;
};

struct AuthenticationServiceLoginSuccessCallbackParameters {
  IAuthenticationServiceCallbacks& callbacks;
  AuthenticationParameters authParams;
  AbstractProvider& provider;
  IAuthenticationService& service;
  bool isFirstLoginThisSession;
};

class IAuthenticationServiceCallbacks {
 public:
  // The user is known, and whoever asked for the sign-in has yet to hear of it.
  Event<const AuthenticationServiceLoginSuccessCallbackParameters&> onLoginSuccess;

 protected:
  ~IAuthenticationServiceCallbacks() = default;
};

// Ties further ways to sign in to the player's account, so that it is found again from another device.
class IIdentityLinkingService {
 public:
  // `forceLink` takes the identity over from the account that has it.
  virtual Request<bool> LinkIdentity(IdentityProviderType toLink, bool forceLink) = 0;
  virtual Request<bool> UnlinkIdentity(IdentityProviderType toUnlink) = 0;

 protected:
  ~IIdentityLinkingService() = default;
};

class IAccountDeletionService {
 public:
  virtual Request<bool> DeleteAccount() = 0;

 protected:
  ~IAccountDeletionService() = default;
};

// A token by which other systems know the player's account.
class IGameAccountTokenService {
 public:
  virtual Request<std::string> GenerateGameAccountToken() = 0;

 protected:
  ~IGameAccountTokenService() = default;
};

}  // namespace mirrowen
