/*
 * Signs the player in to the backend and manages the identities that lead to the account. Login
 * picks an identity, sends it in the login coroutine and has the answer handled before the request
 * hears of it; linking and unlinking go through change, deletion and game account tokens through
 * runFunction. They share m_isBusy, which lets one such call run at a time and is lowered before
 * anybody is told the result. The stored method and device id decide how the next default sign-in
 * goes, so a success and some failures rewrite them.
 */
#include "services/backend/Backend_AuthenticationService.h"

#include "engine/Guid.h"
#include "engine/TimeText.h"
#include "engine/Unicode.h"
#include "foundation/Log.h"
#include "services/backend/Backend_PlayerDataService.h"
#include "services/backend/Backend_TitleDataService.h"
#include "services/backend/ProviderBackend.h"
#include "state/environment/IEnvironmentConfig.h"

namespace mirrowen {

// These go to the backend as Kind, and methodOf compares its answers with the last two, so both
// sides must spell them alike.
static constexpr const char* deviceKind = "Device";
static constexpr const char* classicKind = "SocialNetwork";
static constexpr const char* limitedKind = "SocialNetworkLimitedLogin";

// For outside sign-ins only: any other kind that is not empty counts as the phone platform's, and
// deviceKind would too.
static AuthenticationMethod methodOf(const std::string& kind) {
  if (kind == classicKind) return AuthenticationMethod::SocialNetworkClassic;
  if (kind == limitedKind) return AuthenticationMethod::SocialNetworkLimited;
  return kind.empty() ? AuthenticationMethod::None : AuthenticationMethod::PhonePlatformSignIn;
}

bool Backend_AuthenticationService::IsLoggedIn() const { return m_provider.hasLoggedInThisSession(); }

const User* Backend_AuthenticationService::GetLoggedInUser() const { return m_provider.loggedInUser(); }

void Backend_AuthenticationService::SetEnvironment(const IEnvironmentConfig& environment) {
  m_titleId = environment.backendTitleId();
}

// Empty without a user, and also when the sign-in's answer had no readable LastLogin.
std::optional<DateTime> Backend_AuthenticationService::lastLoggedInAt() const {
  const BackendUser* user = m_provider.loggedInUser();
  return user ? user->lastLoggedInAt : std::nullopt;
}

// Whoever knows it gets into the account: it is never logged.
std::string Backend_AuthenticationService::GetDeviceId() const {
  ProviderStorage& device = m_provider.serviceManager().storage().GetStorage("Device");
  // Older versions remembered elsewhere which one had led into the account.
  if (const std::string known = m_provider.storage().GetString(StorageKeys::DeviceId); !known.empty()) {
    // Saved in the new place before it is removed from the old one, so that a stop in between does
    // not lose the way into the account.
    device.Set(StorageKeys::DeviceId, known);
    device.Save();
    m_provider.storage().Remove(StorageKeys::DeviceId);
    m_provider.storage().Save();
  }
  // The provider's own key goes before the common one, where the id from older versions has just
  // been put.
  std::string id = device.GetString(m_provider.deviceKey);
  // The first time, the file may know the common one.
  if (id.empty()) id = device.GetString(StorageKeys::DeviceId);
  // A new id is saved at once, so that the next call returns the same one.
  return id.empty() ? setDeviceId(Guid::unique().toString()) : id;
}

// Returns its own argument: given a temporary, the result must be copied within the same
// expression, as GetDeviceId does.
const std::string& Backend_AuthenticationService::setDeviceId(const std::string& id) const {
  ProviderStorage& device = m_provider.serviceManager().storage().GetStorage("Device");
  device.Set(m_provider.deviceKey, id);
  device.Save();
  return id;
}

// What the sign-in to the social network has left.
const ProviderStorage& Backend_AuthenticationService::socialStorage() const {
  return m_provider.serviceManager().storage().GetStorage("SocialNetwork");
}

// ---- Signing in

Request<User> Backend_AuthenticationService::Login(const AuthenticationParameters& parameters) {
  const Request<User> request = CreateServiceRequest<User>();
  // Sets the flag and learns in one step whether it was set already. A refused call returns before
  // the lines below, so it does not disturb what RetryLogin knows of the running attempt.
  if (std::exchange(m_isBusy, true)) {
    request->RaiseError(FrameworkError::Busy);
    return request;
  }
  m_loginAttempt = now();
  m_loginAttemptFrame = m_provider.serviceManager().frame();
  m_lastUsedAuthenticationParameters = parameters;
  if (m_titleId.empty()) Log::Error("ENVIRONMENT NOT SET");
  (void)login(chooseIdentity(parameters), parameters, request);
  return request;
}

Backend_AuthenticationService::Identity Backend_AuthenticationService::chooseIdentity(
    const AuthenticationParameters& parameters) {
  AuthenticationMethod method = parameters.method;
  // Default stands for the method stored last: DeviceId after a sign-in, or what change() has put
  // there since.
  if (method == AuthenticationMethod::Default) {
    method = m_provider.storage().GetEnum<AuthenticationMethod>(StorageKeys::AuthenticationMethod);
  }
  // Methods without a token here, the phone platform's among them, keep an empty value and so end
  // up with the device id below. So does a social sign-in whose token is gone.
  Identity identity{method, deviceKind, {}};
  if (method == AuthenticationMethod::SocialNetworkClassic) {
    identity = {method, classicKind, socialStorage().GetString(StorageKeys::SocialNetworkAccessToken)};
  } else if (method == AuthenticationMethod::SocialNetworkLimited) {
    identity = {
        method, limitedKind, socialStorage().GetString(StorageKeys::SocialNetworkLimitedAuthenticationToken)};
  }
  if (!identity.value.empty()) return identity;
  return {AuthenticationMethod::DeviceId, deviceKind, GetDeviceId()};
}

// Takes its parameters by value: the coroutine goes on after Login has returned, when references
// to the caller's objects might no longer hold.
Async<> Backend_AuthenticationService::login(Identity identity,
                                             AuthenticationParameters parameters,
                                             Request<User> request) {
  Json call = Json::object();
  call.set("TitleId", m_titleId);
  call.set("Kind", identity.kind);
  call.set("Identity", identity.value);
  call.set("CreateAccount", parameters.canCreateNewAccount);
  // A sign-in from outside brings a fresh device id along. It is kept only once the backend has
  // accepted the call, so a failure leaves the old id in place; after a success the next default
  // sign-in goes by the new one.
  const std::string device = identity.kind == deviceKind ? identity.value : Guid::unique().toString();
  call.set("Device", device);
  const BackendResult result = co_await client().Call("Login", std::move(call));
  // Lowered before anybody hears of the result, because listeners may start the next call at once.
  // RetryLogin does so when it creates an account, and would otherwise get Busy.
  m_isBusy = false;
  m_provider.hasAttemptedLoginThisSession = true;
  if (result.error) {
    // Goes before RaiseError, so that a listener that signs in again already finds the new device
    // id or method.
    handleFailedLogin(identity, *result.error);
    request->RaiseError(translate(*result.error));
    co_return;
  }
  setDeviceId(device);
  handleLogin(parameters, result);
  request->RaiseSuccess(*m_provider.loggedInUser());
}

void Backend_AuthenticationService::handleLogin(const AuthenticationParameters& parameters,
                                                const BackendResult& result) {
  // Asked before the new user is set below; the event at the end tells with it whether this is the
  // session's first sign-in.
  const bool wasLoggedIn = m_provider.hasLoggedInThisSession();
  const std::string playerId = result.data["PlayerId"].text();
  BackendUser user;
  user.providerId = user.masterAccountId = playerId;
  user.displayName = "Player";
  user.titlePlayerAccountId = result.data["EntityId"].text();
  user.entityType = result.data["EntityType"].text();
  user.isNewlyCreated = result.data["NewlyCreated"].boolean();
  DateTime lastLogin;
  if (parseIsoText(result.data["LastLogin"].text(), lastLogin)) user.lastLoggedInAt = lastLogin;
  user.outsideSignIn = methodOf(result.data["SignIn"].text());
  m_provider.setLoggedInUser(std::move(user), result.data);
  m_provider.OnSuccessfulResponse(result);

  ProviderStorage& storage = m_provider.storage();
  // Whatever identity was used, the device id leads to this account from now on, and the next
  // default sign-in needs no token.
  storage.Set(StorageKeys::AuthenticationMethod, AuthenticationMethod::DeviceId);
  storage.Set(StorageKeys::BackendMasterId, playerId);
  storage.Save();

  m_provider.serviceManager().UpdateUserId(playerId);
  m_provider.serviceManager().aggregates.crashReporting.SetBreadcrumb("BackendMasterId", playerId);
  // Comes last, so that listeners find the user, the storage and the user id up to date.
  onLoginSuccess.raise({*this, parameters, m_provider, *this, !wasLoggedIn});
}

void Backend_AuthenticationService::handleFailedLogin(const Identity& identity, const BackendError& error) {
  Log::MessageRelease("Sign-in failed: " + translate(error).ToString());
  // The next account gets an id of its own, too.
  if (identity.kind == deviceKind && error.code == BackendError::AccountNotFound)
    setDeviceId(Guid::unique().toString());
  // An expired token is recognised by the message alone, compared in lower case so that its
  // spelling does not matter.
  const bool hasExpired = identity.method == AuthenticationMethod::SocialNetworkLimited &&
                          lowerCase(error.message).find("token is expired") != std::string::npos;
  if (!hasExpired) return;
  // The device's own identity still leads to the account.
  m_provider.storage().Set(StorageKeys::AuthenticationMethod, AuthenticationMethod::DeviceId);
  m_provider.storage().Save();
  // Without this, RetryLogin would name the limited method again and send the same expired token.
  // Default makes chooseIdentity read the method stored just above.
  m_lastUsedAuthenticationParameters.method = AuthenticationMethod::Default;
  // With no attempt on record, RetryLogin need not wait and may go by the device id at once.
  m_loginAttempt.reset();
  m_provider.ConnectionIssueDetected(FrameworkError::Authentication_NotLoggedIn);
}

Request<User> Backend_AuthenticationService::RetryLogin() {
  // Whoever is signed in already waits 10 seconds between attempts, others 2. After an attempt at
  // second 100, a retry at 107 is refused for the first and goes ahead for the second. In the
  // frame of the attempt itself, or while it runs, the short interval holds.
  const bool isRepeated =
      !m_isBusy && IsLoggedIn() && m_provider.serviceManager().frame() != m_loginAttemptFrame;
  const TimeSpan interval = TimeSpan::fromSeconds(isRepeated ? 10 : 2);
  if (m_loginAttempt && now() - *m_loginAttempt <= interval) {
    return failedRequest<User>(FrameworkError::DuplicateRequest);
  }
  Log::MessageRelease("Signing in again");
  // Hands over a copy, as Login assigns its parameter to that very member.
  const Request<User> request = Login(AuthenticationParameters(m_lastUsedAuthenticationParameters));
  request->OnComplete(*this, [this](ServiceRequest<User>& retried) {
    if (!retried.isError() || IsLoggedIn()) return;
    if (retried.error().frameworkError != FrameworkError::Authentication_AccountNotFound) return;
    // The account is gone and nobody is signed in, so a second sign-in may create one. If the
    // device id was what failed, handleFailedLogin has replaced it by now. The caller's request
    // still ends with the first error; a success of the second is told by onLoginSuccess.
    AuthenticationParameters creating = m_lastUsedAuthenticationParameters;
    creating.canCreateNewAccount = true;
    Login(creating);
    // Login has just remembered the permission to create; it is taken back, so that later retries
    // do not create accounts unasked.
    m_lastUsedAuthenticationParameters.canCreateNewAccount = false;
  });
  return request;
}

ServiceError Backend_AuthenticationService::translate(const BackendError& error) const {
  struct Translation {
    int32_t code;
    FrameworkError frameworkError;
    const char* message;
  };
  static constexpr Translation translations[] = {
      {BackendError::AccountNotFound,
       FrameworkError::Authentication_AccountNotFound,
       "Account Not Found, you must have a linked Backend account. Start by registering a new account or "
       "using "
       "your device id"},
      {BackendError::InvalidUsernameOrPassword, FrameworkError::Unknown, "Invalid Username or Password"},
      {BackendError::InvalidUsername, FrameworkError::Unknown, "Invalid Username"},
      {BackendError::AccountAlreadyLinked,
       FrameworkError::IdentityLink_AccountAlreadyLinked,
       "This account is already linked to an account.  Call correct third party login using that account "
       "instead"},
      {BackendError::LinkedAccountAlreadyClaimed,
       FrameworkError::IdentityLink_IdentityAlreadyClaimed,
       "This account is linked to a different master account."},
      {BackendError::InvalidSocialNetworkToken,
       FrameworkError::IdentityLink_InvalidToken,
       "Invalid SocialNetwork Token"},
      {BackendError::AccountNotLinked,
       FrameworkError::IdentityLink_AccountNotLinked,
       "Account was already unlinked"},
      {BackendError::LinkedDeviceAlreadyClaimed,
       FrameworkError::IdentityLink_DeviceLinkedToADifferentAccount,
       "This device was previously linked to another player account, please confirm you'd like to force the "
       "linkage"},
      {BackendError::SocialNetworkApiError, FrameworkError::IdentityLink_ApiError, "SocialNetwork API Error"},
      {BackendError::LinkedIdentifierAlreadyClaimed,
       FrameworkError::IdentityLink_IdentifierAlreadyClaimed,
       "That ID is already linked to a different player account.  Sign into it rather than link this id"},
      {BackendError::AccountDeleted,
       FrameworkError::Authentication_PendingAccountDeletion,
       "Account is pending deletion.  Can't create a new account on this device yet"},
  };
  // Codes with a meaning for accounts are looked up here first; the backend's own code travels
  // along in the result.
  for (const Translation& translation : translations) {
    if (translation.code == error.code) {
      return {translation.frameworkError, translation.message, error.code, {}};
    }
  }
  // The details name the fields that were refused. If both are there, the password is the one
  // reported.
  if (error.code == BackendError::InvalidParams) {
    for (const char* field : {"Password", "Username"}) {
      if (error.details.has(field)) {
        return {FrameworkError::Unknown, std::string("Invalid ") + field, error.code, {}};
      }
    }
  }
  return HandleBackendError(error);
}

// ---- Identities and the account itself

bool Backend_AuthenticationService::refuse(IServiceRequest& request) const {
  // Busy is asked first: while a sign-in is running, the caller should wait rather than be told to
  // sign in.
  if (m_isBusy) {
    request.RaiseError(FrameworkError::Busy);
  } else if (!IsLoggedIn()) {
    request.RaiseError(FrameworkError::Authentication_NotLoggedIn);
  }
  return request.isError();
}

Request<bool> Backend_AuthenticationService::LinkIdentity(IdentityProviderType toLink, bool forceLink) {
  const Request<bool> request = CreateServiceRequest<bool>();
  if (refuse(*request)) return request;
  Identity identity;
  if (toLink == IdentityProviderType::DeviceId) {
    identity = {AuthenticationMethod::DeviceId, deviceKind, GetDeviceId()};
  } else if (toLink == IdentityProviderType::SocialNetwork) {
    // The social network's sign-in leaves one of two tokens, and this flag tells which of them
    // counts. Kind and token must match.
    const bool isLimited = socialStorage().GetBool(StorageKeys::IsSocialNetworkLoginLimited);
    identity = isLimited
                   ? Identity{AuthenticationMethod::SocialNetworkLimited,
                              limitedKind,
                              socialStorage().GetString(StorageKeys::SocialNetworkLimitedAuthenticationToken)}
                   : Identity{AuthenticationMethod::SocialNetworkClassic,
                              classicKind,
                              socialStorage().GetString(StorageKeys::SocialNetworkAccessToken)};
    // Here it is the social network that nobody is signed in to; without a token the backend is
    // not asked.
    if (identity.value.empty()) {
      request->RaiseError(FrameworkError::Authentication_NotLoggedIn);
      return request;
    }
  } else {
    request->RaiseError(FrameworkError::NotSupported);
    return request;
  }
  (void)change("LinkIdentity", std::move(identity), forceLink, request);
  return request;
}

Request<bool> Backend_AuthenticationService::UnlinkIdentity(IdentityProviderType toUnlink) {
  const Request<bool> request = CreateServiceRequest<bool>();
  if (refuse(*request)) return request;
  std::string kind;
  if (toUnlink == IdentityProviderType::SocialNetwork) {
    // As the account was tied, on whatever device.
    const AuthenticationMethod method = m_provider.loggedInUser()->outsideSignIn;
    // What the backend said of the account goes before this device's flag, which may stem from a
    // different kind of sign-in. The flag decides only when no outside sign-in is known.
    const bool isLimited = method == AuthenticationMethod::None
                               ? socialStorage().GetBool(StorageKeys::IsSocialNetworkLoginLimited)
                               : method == AuthenticationMethod::SocialNetworkLimited;
    kind = isLimited ? limitedKind : classicKind;
  } else if (toUnlink == IdentityProviderType::SignInWithPhonePlatform) {
    kind = "PhonePlatform";
  } else {
    request->RaiseError(FrameworkError::NotSupported);
    return request;
  }
  (void)change("UnlinkIdentity", {AuthenticationMethod::DeviceId, kind, {}}, false, request);
  return request;
}

Async<> Backend_AuthenticationService::change(std::string operation,
                                              Identity identity,
                                              bool forceLink,
                                              Request<bool> request) {
  // refuse() only reads the flag, so it is raised here for the time of the call.
  m_isBusy = true;
  Json call = Json::object();
  call.set("Kind", identity.kind);
  call.set("Identity", identity.value);
  call.set("Force", forceLink);
  const BackendResult result = co_await client().Call(operation, std::move(call));
  m_isBusy = false;
  if (result.error) {
    const ServiceError error = translate(*result.error);
    Log::MessageRelease(operation + " failed: " + error.ToString());
    // The backend knows of no such tie, so the user's record is put right even though the request
    // fails.
    if (result.error->code == BackendError::AccountNotLinked)
      m_provider.setOutsideSignIn(AuthenticationMethod::None);
    request->RaiseError(error);
    co_return;
  }
  if (identity.kind != deviceKind) {
    // LinkIdentity passes the method it has linked, so the next default sign-in uses that token.
    // UnlinkIdentity passes DeviceId beside the kind it removes, so the next one does without it.
    m_provider.storage().Set(StorageKeys::AuthenticationMethod, identity.method);
    m_provider.storage().Save();
    // The answer names the outside sign-in the account has now; an empty text means none.
    m_provider.setOutsideSignIn(methodOf(result.data.text()));
  }
  m_provider.OnSuccessfulResponse(result);
  request->RaiseSuccess(true);
}

Request<bool> Backend_AuthenticationService::DeleteAccount() {
  const Request<bool> request = CreateServiceRequest<bool>();
  if (refuse(*request)) return request;
  Log::MessageRelease("Deleting the player's account");
  (void)runFunction("DeletePlayerAccount", request);
  return request;
}

Request<std::string> Backend_AuthenticationService::GenerateGameAccountToken() {
  const Request<std::string> request = CreateServiceRequest<std::string>();
  if (!refuse(*request)) (void)runFunction("GenerateGameAccountToken", request);
  return request;
}

// T decides what a success does: a bool request stands for the deletion and clears the provider's
// storage, any other gets the answer's text. A further function with a bool result would therefore
// need a branch of its own.
template <class T>
Async<> Backend_AuthenticationService::runFunction(std::string name, Request<T> request) {
  m_isBusy = true;
  Json call = Json::object();
  call.set("Function", name);
  const BackendResult result = co_await client().Call("ExecuteFunction", std::move(call));
  m_isBusy = false;
  if (result.error) {
    const ServiceError error = translate(*result.error);
    Log::MessageRelease(name + " failed: " + error.ToString());
    request->RaiseError(error);
    co_return;
  }
  // The function can fail although the call went through; it then says so in its text, which must
  // not be handed out as a token or taken for a deletion.
  if (result.data.text() == "ERROR") {
    Log::Error(name + " failed");
    request->RaiseError(FrameworkError::Unknown);
    co_return;
  }
  m_provider.OnSuccessfulResponse(result);
  if constexpr (std::is_same_v<T, bool>) {
    Log::MessageRelease(name + ": " + result.data.text());
    // The device's own id leads there until the account is gone for good: no new one begins before that.
    m_provider.storage().Clear();
    m_provider.storage().Save();
    request->RaiseSuccess(true);
  } else {
    request->RaiseSuccess(result.data.text());
  }
}

}  // namespace mirrowen
